import type { ZideverBridge } from '#bridge/index.ts';
import '#bridge/page-global.ts';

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
