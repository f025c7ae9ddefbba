import type { ZideverBridge } from '#bridge/index.ts';

declare global {
  /** Installed by the desktop layer before the page's scripts run; absent in an ordinary browser. */
  // oxlint-disable-next-line no-var -- only var declares a global
  var zideverBridge: ZideverBridge | undefined;
}

export const hasZideverBridge = (): boolean => globalThis.zideverBridge !== undefined;

/**
 * A question whose answer can be done without: in an ordinary browser, or when the back end fails,
 * the answer is undefined.
 */
export async function askBackEnd<Answer>(
  question: (bridge: ZideverBridge) => Promise<Answer>,
): Promise<Answer | undefined> {
  try {
    return globalThis.zideverBridge && (await question(globalThis.zideverBridge));
  } catch {
    return undefined;
  }
}
