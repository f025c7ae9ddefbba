import { useAuthStore } from '#page/service/sign-in/auth-store.ts';

const unsent = new Set<() => string[]>();

/** Has texts that are typed and kept nowhere but in this window named before the program or the sign-in ends. */
export const nameUnsent = (texts: () => string[]): void => void unsent.add(texts);

/** Whoever has signed out leaves no words on the screen. */
export const unsentTexts = (): string[] =>
  useAuthStore.getState().user ? [...unsent].flatMap((texts) => texts()) : [];
