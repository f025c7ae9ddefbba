import type { LocalAction } from '../stores/records.ts';

type StartActions = (actions: LocalAction[], messageId: string) => void;

let start: StartActions | undefined;

/** Hands in what runs the safe ones among the actions that an answer proposes. Until somebody does, none is run. */
export const startActionsWith = (run: StartActions): void => void (start = run);

/** Only the desktop program can do anything on this computer. */
export function startProposedActions(actions: LocalAction[] | undefined, messageId: string): void {
  if (actions && globalThis.zideverBridge) start?.(actions, messageId);
}
