import { useState, type ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useAuthStore } from '../service/auth-store.ts';

const useSignedIn = (): boolean => useAuthStore(({ token }) => Boolean(token));

export function RequireAuth({ children }: { children: ReactNode }) {
  return useSignedIn() ? children : <Navigate to="/auth" replace />;
}

/** For the service's own people. */
export const isStaff = (role: string | undefined): boolean =>
  role === 'admin' || role === 'kiv_staff';

export function RequireStaff({ children }: { children: ReactNode }) {
  const role = useAuthStore(({ user }) => user?.role);
  if (!useSignedIn()) return <Navigate to="/auth" replace />;
  return isStaff(role) ? children : <Navigate to="/" replace />;
}

/** Decides once: after a sign-in the screen itself knows better where the user goes next. */
export function SignedOutOnly({ children }: { children: ReactNode }) {
  const [signedIn] = useState(() => useAuthStore.getState().isAuthenticated());
  return signedIn ? <Navigate to="/pick" replace /> : children;
}

/** Where an unknown address leads. */
export function Elsewhere() {
  return <Navigate to={useSignedIn() ? '/' : '/auth'} replace />;
}
