import type { AuthCallbackPayload } from '#bridge/shell.ts';
import { create } from 'zustand';
import { useAuthStore } from '../service/sign-in/auth-store.ts';

interface SignInLinks {
  /** The last return of a web sign-in that nobody has taken yet. */
  callback: AuthCallbackPayload | undefined;
  referralCode: string | undefined;
}

/** A link may come before the sign-in screen is there, above all the one that starts the program. */
export const useSignInLinks = create<SignInLinks>()(() => ({
  callback: undefined,
  referralCode: undefined,
}));

export const forgetSignInLinks = (): void =>
  useSignInLinks.setState({ callback: undefined, referralCode: undefined });

/** Only the sign-in screen makes use of links: for whoever is signed in they change nothing. */
const keep = (link: Partial<SignInLinks>): void => {
  if (!useAuthStore.getState().isAuthenticated()) useSignInLinks.setState(link);
};

export function listenForSignInLinks(): void {
  const bridge = globalThis.zideverBridge;
  bridge?.onAuthCallback((callback) => {
    if (callback.token) keep({ callback });
  });
  bridge?.onReferralCode(({ code }) => {
    if (code) keep({ referralCode: code });
  });
}
