import { accountOf } from '#bridge/rules/account.ts';
import { useAuthStore } from './auth-store.ts';

let last: string | undefined;

/** Whose work this page keeps: who is signed in, or was last. Undefined as long as nobody has been. */
export const currentAccount = (): string | undefined =>
  (last = accountOf(useAuthStore.getState().user) ?? last);
