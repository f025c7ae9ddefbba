import { useEffect, useState } from 'react';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { fetchSolutionStatuses, resetSolutionStatuses } from '#page/solutions/lookups/status.ts';

/** Asks the service what this user may have; whoever shows solutions is drawn again when the answer is there. */
export function useFreshStatuses(): void {
  const user = useAuthStore((state) => state.user?.userId || state.user?.email);
  const [, setLoadedFor] = useState<{ user: typeof user }>();
  useEffect(() => {
    resetSolutionStatuses();
    void fetchSolutionStatuses().then(() => setLoadedFor({ user }));
  }, [user]);
}
