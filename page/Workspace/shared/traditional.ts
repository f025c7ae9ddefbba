import { getSolution } from '#page/solutions/index.ts';

/** The Hong Kong solution speaks Traditional Chinese, all others Simplified. */
export const isTraditional = (solutionId: string | null | undefined): boolean =>
  getSolution(solutionId ?? '')?.traditional ?? false;
