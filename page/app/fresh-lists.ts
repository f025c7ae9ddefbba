import { useEffect, useRef } from 'react';
import { useConnectivityStore } from '../session/connectivity.ts';
import { today } from '../ui/format/index.ts';
import { useHour } from '../ui/states/use-hour.ts';

/** Fetched when it is needed: the first screen has no use for it. */
const loadClient = async () => (await import('../service/queries/query.ts')).queryClient;

async function fetchAnew(): Promise<void> {
  // A machine that has just woken may have no network yet. Noticed now, it is followed by `fetchMissing`.
  await useConnectivityStore.getState().checkConnectivity();
  await (await loadClient()).invalidateQueries();
}

async function fetchMissing(): Promise<void> {
  const client = await loadClient();
  await client.refetchQueries({
    type: 'active',
    predicate: ({ state }) => state.error !== null || state.isInvalidated,
  });
}

/**
 * All screens follow the clock: left open overnight, they would speak of yesterday. With the day their lists are
 * fetched anew, and those that failed once the service answers again.
 */
export function useFreshLists(): void {
  useHour();
  const day = today();
  const online = useConnectivityStore(({ mode }) => mode === 'online');
  const last = useRef({ day, online: true });

  useEffect(() => {
    const before = last.current;
    last.current = { day, online };
    if (day !== before.day) void fetchAnew();
    else if (online && !before.online) void fetchMissing();
  }, [day, online]);
}
