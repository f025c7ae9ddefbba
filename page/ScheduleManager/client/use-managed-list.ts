import type { QueryKey, UseQueryOptions } from '@tanstack/react-query';
import { useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { queryClient, reload, useMutation, useQuery } from '#page/service/queries/query.ts';

/** A list of the service, and what tasks and pipelines have in common in changing it. */
export function useManagedList<Item, Key extends QueryKey>(
  options: UseQueryOptions<Item[], Error, Item[], Key>,
) {
  const { queryKey } = options;
  const query = useQuery(options);
  // Apart from the list's own failure, so that the load after a failed change doesn't wipe its message.
  const [error, setError] = useState<string>();
  // Outlasts the page: what is still being made must not be made twice.
  const [underWay, setUnderWay] = useKept<string[]>(`${queryKey.join('/')}/under-way`, []);
  const change = useMutation({
    mutationFn: (work: () => Promise<unknown>) => work(),
    onError: (failure) => setError(failureText(failure)),
    showsError: true,
    reloadsInDoubt: [queryKey],
  });

  /** Does the work under a name that `isBusy` knows meanwhile. Answers whether it succeeded. */
  async function attempt(name: string, work: () => Promise<unknown>): Promise<boolean> {
    setError(undefined);
    setUnderWay((names) => [...names, name]);
    const succeeded = await change.mutateAsync(work).then(
      () => true,
      () => false,
    );
    setUnderWay((names) => names.filter((other) => other !== name));
    return succeeded;
  }

  function edit(update: (items: Item[]) => Item[]): void {
    queryClient.setQueryData<Item[]>(queryKey, (items) => items && update(items));
    // A load that began before the change would undo it on the screen.
    if (queryClient.isFetching({ queryKey })) void reload(queryKey);
  }

  const create = (make: () => Promise<Item | undefined>) =>
    attempt('create', async () => {
      const item = await make();
      if (item) queryClient.setQueryData<Item[]>(queryKey, (items) => items && [...items, item]);
      await reload(queryKey);
    });

  return {
    query,
    error,
    clearError: () => setError(undefined),
    loading: query.isFetching || underWay.length > 0,
    isBusy: (name: string) => underWay.includes(name),
    attempt,
    edit,
    create,
  };
}
