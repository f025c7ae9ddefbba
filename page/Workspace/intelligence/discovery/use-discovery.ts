import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { queryClient, reload, useMutation, useQuery } from '#page/service/queries/query.ts';
import { path } from '#page/service/requests/request.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  analyzeNow,
  decide,
  DISCOVERY,
  observingQuery,
  patternsQuery,
  setObserving,
  usageQuery,
} from './api.ts';

/** What the observer saw and the recognizer found, and all that the user can do about it. */
export function useDiscovery() {
  const navigate = useNavigate();
  const patterns = useQuery(patternsQuery);
  const usage = useQuery(usageQuery);
  const observing = useQuery(observingQuery);

  useEffect(
    () => globalThis.zideverBridge?.pattern.onNewDiscovery(() => void reload(DISCOVERY)),
    [],
  );

  const analysis = useMutation({ mutationFn: analyzeNow, reloads: [DISCOVERY] });

  const switching = useMutation({
    mutationFn: setObserving,
    onSuccess: (answer) => queryClient.setQueryData(observingQuery.queryKey, answer?.enabled),
  });

  const decision = useMutation({
    mutationFn: decide,
    onSuccess: (_, { pattern, status }) => {
      queryClient.setQueryData(patternsQuery.queryKey, (all) =>
        all
          ?.map((one) => (one.id === pattern.id ? { ...one, status } : one))
          .filter((one) => one.status !== 'dismissed'),
      );
      if (status === 'automated' && pattern.suggestedSolution) {
        addToast(`已标记「${pattern.label}」，可用推荐方案中的流程来做`, 'success');
        void navigate(path`/solution/${pattern.suggestedSolution}`);
      }
    },
  });

  return {
    patterns,
    usage,
    observing: observing.data ?? true,
    loading: patterns.isFetching || usage.isFetching || observing.isFetching,
    analyzing: analysis.isPending,
    analyze: analysis.mutate,
    setObserving: switching.mutate,
    decide: decision.mutate,
  };
}
