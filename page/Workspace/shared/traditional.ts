/** The Hong Kong solution speaks Traditional Chinese, all others Simplified. */
export const isTraditional = (solutionId: string | null | undefined): boolean =>
  solutionId === 'hk-finance-tax';
