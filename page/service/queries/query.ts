import {
  QueryClient,
  useMutation as useLibraryMutation,
  useQuery as useLibraryQuery,
  type QueryKey,
  type UseMutationOptions,
  type UseQueryOptions,
} from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { currentAccount } from '../sign-in/account.ts';
import { useAuthStore } from '../sign-in/auth-store.ts';
import { failureText, isAbortError, isUncertain } from '../errors.ts';

export { keepPreviousData, queryOptions, type UseQueryResult } from '@tanstack/react-query';

/** Sends nothing that nobody asked for, keeps nothing that nobody shows, and never waits for the network. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { retry: false, gcTime: 0, networkMode: 'always', refetchOnWindowFocus: false },
    mutations: { gcTime: 0, networkMode: 'always' },
  },
});

// The hooks are bound to the client here: a provider would put the library into the first screen's script.

/** Loads while the component is shown. The newest key wins, and a request nobody waits for is cancelled. */
export const useQuery = <Loaded, Data = Loaded, Key extends QueryKey = QueryKey>(
  options: UseQueryOptions<Loaded, Error, Data, Key>,
) => useLibraryQuery(options, queryClient);

/** Loads again what is shown under these keys, and under keys that begin like them. */
export async function reload(...keys: QueryKey[]): Promise<void> {
  // The library would settle for a first load under way, whose answer predates the change.
  await Promise.all(keys.map((queryKey) => queryClient.cancelQueries({ queryKey })));
  await Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })));
}

export interface MutationOptions<Result, Input> extends UseMutationOptions<Result, Error, Input> {
  /** The queries that the change makes stale. It stays pending until they are loaded again, also when no answer came. */
  reloads?: QueryKey[];
  /** For a change that puts its result on the screen itself: what shows whether it was made, when no answer came. */
  reloadsInDoubt?: QueryKey[];
  /** The component shows `error` itself, while it is there. Without this or `onError`, a failure is a toast. */
  showsError?: boolean;
}

/** `what` did not happen, where the reason alone doesn't say so. */
export function toastFailure(error: Error, what = ''): void {
  if (isAbortError(error)) return;
  addToast(`${what && `${what}：`}${failureText(error)}`, 'error');
}

const SWITCHED = new DOMException('账号已切换', 'AbortError');

/** What comes of some work once another user has signed in is not for them. */
const forSameUser =
  <Given extends unknown[], Result>(work: (...given: Given) => Promise<Result>) =>
  async (...given: Given): Promise<Result> => {
    const account = currentAccount();
    const [outcome] = await Promise.allSettled([work(...given)]);
    if (account !== currentAccount()) throw SWITCHED;
    if (outcome.status === 'rejected') throw outcome.reason;
    return outcome.value;
  };

/** A change, or any request that a button starts. */
export function useMutation<Result, Input = void>({
  reloads = [],
  reloadsInDoubt = [],
  showsError = false,
  ...options
}: MutationOptions<Result, Input>) {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return useLibraryMutation<Result, Error, Input>(
    {
      ...options,
      ...(options.mutationFn && { mutationFn: forSameUser(options.mutationFn) }),
      onError: async (error, ...rest) => {
        if (error === SWITCHED) return undefined;
        // It may have been made all the same: that is seen before anyone repeats it.
        if (isUncertain(error)) await reload(...reloads, ...reloadsInDoubt);
        if (showsError ? !isShown.current : !options.onError) toastFailure(error);
        return options.onError?.(error, ...rest);
      },
      onSuccess: async (...outcome) => {
        await options.onSuccess?.(...outcome);
        await reload(...reloads);
      },
    },
    queryClient,
  );
}

/** Drops all that was loaded and cancels what is under way: it belongs to another user or solution. */
export function resetQueries(): void {
  for (const query of queryClient.getQueryCache().getAll()) query.reset();
  // By then the screens of before have gone; what is still shown loads anew.
  setTimeout(() => {
    if (!useAuthStore.getState().isAuthenticated()) return;
    void queryClient.refetchQueries({ type: 'active' }, { cancelRefetch: false });
  });
}
