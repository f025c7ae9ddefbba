import { useEffect, useLayoutEffect } from 'react';
import { useNavigate } from 'react-router';
import { startConnectivityMonitor } from '#page/session/connectivity.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { requestJson } from '#page/service/requests/request.ts';
import { anything, list } from '#page/service/requests/schema.ts';
import { fetchSolutionStatuses, isSelectableSolution } from '#page/solutions/lookups/status.ts';
import { applySolutionTheme } from '#page/solutions/theme.ts';
import { today } from '#page/ui/format/index.ts';
import { useAdaptiveUIStore } from '../shared/learning/adaptive-store.ts';
import { ConfigSnapshotStore } from '../shared/learning/config-snapshot.ts';
import { startFeedbackSync, useLocalFeedbackStore } from '../shared/learning/feedback-store.ts';
import { useSmartCacheStore } from '../shared/learning/smart-cache.ts';
import { startApprovalsLive } from '../workflows/approvals/live.ts';

const CACHED_ANSWERS_AT_MOST = 500;

/** The monitor goes on when the user leaves the work screen, so it is started once per page. */
let monitorStarted = false;

/**
 * What the service has learned of a solution, over what this machine has: `local` has to be there first. The screen is
 * usable without any of it.
 */
async function loadSnapshot(solutionId: string, local: Promise<unknown>): Promise<void> {
  const { loadCachedSnapshot, applySnapshot, pullSnapshot } = ConfigSnapshotStore.getState();
  const apply = (): void => {
    // The user may have gone on to another solution, which must not get this one's tabs.
    if (useSolutionStore.getState().solutionId === solutionId) applySnapshot(solutionId);
  };
  await local;
  await loadCachedSnapshot(solutionId);
  apply();
  if (await pullSnapshot(solutionId)) apply();
}

function startStores(solutionId: string): () => void {
  const local = [
    useAdaptiveUIStore.getState().loadPreferences(solutionId),
    useLocalFeedbackStore.getState().computeScores(solutionId),
  ];
  void useSmartCacheStore.getState().prune(CACHED_ANSWERS_AT_MOST);
  void loadSnapshot(solutionId, Promise.all(local));
  return startFeedbackSync(solutionId);
}

/** The service knows which tasks of the desktop one of its workflows could take over. */
const registerPatterns = (): Promise<void> =>
  askBackEnd(async ({ pattern }) => {
    const path = '/api/v1/solutions/miner/patterns';
    const patterns = await requestJson(path, list(anything, 'patterns'));
    if (patterns.length > 0) await pattern.registerSolutionPatterns(patterns);
  });

/** Time enough for the first paint, which needs no word of the service. A hidden window paints nothing, yet it asks too. */
const PAINTED_MS = 100;

/** `leave` is for a solution that can't be chosen any more. */
function askService(solutionId: string | undefined, leave: () => void): () => void {
  if (!monitorStarted) startConnectivityMonitor();
  monitorStarted = true;
  // The rules are the same for all solutions; a change of solution is the occasion to fetch new ones.
  void registerPatterns();
  if (!solutionId) return () => {};
  let left = false;
  void fetchSolutionStatuses().then(() => {
    if (!left && !isSelectableSolution(solutionId)) leave();
  });
  const stopApprovals = startApprovalsLive();
  return () => {
    left = true;
    stopApprovals();
  };
}

/** Brings up what belongs to a solution and takes it down again; nothing here waits for the next. */
export function useStartUp(solutionId: string | undefined): void {
  const navigate = useNavigate();
  const day = today();

  // Before the first paint, so that the screen never shows in another solution's colours.
  useLayoutEffect(() => (solutionId ? applySolutionTheme(solutionId) : undefined), [solutionId]);

  useEffect(() => (solutionId ? startStores(solutionId) : undefined), [solutionId]);

  useEffect(() => {
    let stop: (() => void) | undefined;
    const timer = setTimeout(() => {
      stop = askService(solutionId, () => void navigate('/pick', { replace: true }));
    }, PAINTED_MS);
    return () => {
      clearTimeout(timer);
      stop?.();
    };
    // oxlint-disable-next-line react/exhaustive-effect-dependencies -- left open for weeks, it is to ask every day
  }, [solutionId, navigate, day]);
}
