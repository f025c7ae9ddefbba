import { useSolutionStore } from '#page/session/solution-store.ts';

/** Where a sign-in leads: to the solutions, or first to the introduction. */
export const usePostSignInRoute = (): '/pick' | '/welcome' =>
  useSolutionStore(({ hasCompletedOnboarding }) => hasCompletedOnboarding) ? '/pick' : '/welcome';
