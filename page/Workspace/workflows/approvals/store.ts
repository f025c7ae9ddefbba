import { create } from 'zustand';
import { onFreshStart } from '#page/session/fresh-start.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { hasZideverBridge } from '#page/service/bridge.ts';
import { failureText, isUncertain } from '#page/service/errors.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { parseTime } from '#page/ui/format/index.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  fetchPendingApprovals,
  sendDecision,
  type ApprovalDecision,
  type GovernanceApproval,
} from './api.ts';

interface ApprovalsState {
  /** Newest first. */
  items: GovernanceApproval[];
  pendingCount: number;
  loading: boolean;
  /** How many of the agents' lists the last refresh could not get. */
  missing: 'none' | 'some' | 'all';
  /** Why, for the user. */
  reason: string;
  /** 0 until the first refresh has ended. */
  lastRefreshed: number;
  wsConnected: boolean;
  refresh: () => Promise<void>;
  /** True when the service took the decision; a refusal is told to the user. */
  decide: (id: string, decision: ApprovalDecision) => Promise<boolean>;
}

const EMPTY = {
  items: [],
  pendingCount: 0,
  loading: false,
  missing: 'none' as const,
  reason: '',
  lastRefreshed: 0,
};

/** Several agents of a solution may be of one kind, and so share a list. */
export const agentKinds = (): string[] => [
  ...new Set(
    useSolutionStore
      .getState()
      .currentSolution()
      ?.agents.map(({ id }) => id),
  ),
];

const createdAt = (item: GovernanceApproval): number => parseTime(item.created_at) || 0;

async function loadAll(): Promise<
  Pick<ApprovalsState, 'items' | 'pendingCount' | 'missing' | 'reason'>
> {
  const asked = await Promise.allSettled(agentKinds().map(fetchPendingApprovals));
  const lists = asked.flatMap((one) => (one.status === 'fulfilled' ? [one.value] : []));
  const failed = asked.find((one) => one.status === 'rejected');
  const byId = new Map(lists.flat().map((item) => [item.id, item]));
  const items = [...byId.values()].toSorted((a, b) => createdAt(b) - createdAt(a));
  const incomplete = lists.length > 0 ? 'some' : 'all';
  return {
    items,
    pendingCount: items.filter(({ status }) => status === 'pending').length,
    missing: lists.length === asked.length ? 'none' : incomplete,
    reason: failed ? failureText(failed.reason) : '',
  };
}

/** Only the refresh that was started last may set the list. */
let latest: Promise<void> | undefined;

export const ApprovalsStore = create<ApprovalsState>()((set, get) => ({
  ...EMPTY,
  wsConnected: false,

  refresh: async () => {
    if (!hasZideverBridge()) return;
    set({ loading: true });
    const own: Promise<void> = loadAll().then(async (loaded) => {
      if (latest === own) set({ ...loaded, loading: false, lastRefreshed: Date.now() });
      // Whoever waits for this one wants a list that is up to date.
      else await latest;
    });
    latest = own;
    await own;
  },

  decide: async (id, decision) => {
    if (agentKinds().length === 0) return false;
    const account = currentAccount();
    try {
      await sendDecision(id, decision);
    } catch (error) {
      // Another user has signed in meanwhile.
      if (account !== currentAccount()) return false;
      if (isUncertain(error)) await get().refresh();
      addToast(`审批提交失败：${failureText(error)}`, 'error');
      return false;
    }
    await get().refresh();
    return true;
  },
}));

onFreshStart(() => {
  latest = undefined;
  ApprovalsStore.setState(EMPTY);
});
