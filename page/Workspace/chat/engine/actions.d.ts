import type { LocalAction } from '../stores/records.ts';
type StartActions = (actions: LocalAction[], messageId: string) => void;
/** Hands in what runs the safe ones among the actions that an answer proposes. */
export declare const startActionsWith: (run: StartActions) => void;
/** Only the desktop program can do anything on this computer. */
export declare function startProposedActions(actions: LocalAction[] | undefined, messageId: string): void;
export {};
