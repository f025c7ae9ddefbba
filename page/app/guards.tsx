import { useState, type ReactNode } from 'react';
import { Navigate } from 'react-router';
import { isStaff, useAuthStore } from '../service/sign-in/auth-store.ts';
import { StartupSplash } from './StartupSplash.tsx';

/** The router keeps what is there until the next screen's code has come: let that not be an empty window. */
export function Redirect({ to, state }: { to: string; state?: unknown }) {
  return (
    <>
      <Navigate to={to} state={state} replace />
      <StartupSplash />
    </>
  );
}

const useSignedIn = (): boolean => useAuthStore(({ token }) => Boolean(token));

export function RequireAuth({ children }: { children: ReactNode }) {
  return useSignedIn() ? children : <Redirect to="/auth" />;
}

export function RequireStaff({ children }: { children: ReactNode }) {
  const role = useAuthStore(({ user }) => user?.role);
  if (!useSignedIn()) return <Redirect to="/auth" />;
  return isStaff(role) ? children : <Redirect to="/" />;
}

/** Decides once: after a sign-in the screen itself knows better where the user goes next. */
export function SignedOutOnly({ children }: { children: ReactNode }) {
  const [signedIn] = useState(() => useAuthStore.getState().isAuthenticated());
  return signedIn ? <Redirect to="/pick" /> : children;
}

/** Where an unknown address leads. */
export function Elsewhere() {
  return <Redirect to={useSignedIn() ? '/' : '/auth'} />;
}
