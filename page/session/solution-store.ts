import { create } from 'zustand';
import { useAuthStore } from '../service/sign-in/auth-store.ts';
import { requestJson } from '../service/requests/request.ts';
import { record, text } from '../service/requests/schema.ts';
import { getSolution, SOLUTIONS } from '../solutions/catalogue.ts';
import type { SolutionDefinition } from '../solutions/records.ts';
import { isSelectableSolution } from '../solutions/lookups/status.ts';
import { INTRODUCED } from './introduced.ts';
import {
  forgetLastSolutionId,
  lastSolutionIdHere,
  persistLastSolutionId,
  readLastSolutionId,
} from './last-solution.ts';

/** In whose name an agent request or a workflow run is made; empty texts are not sent. */
export interface BillingContext {
  solutionId: string;
  solutionRole: string;
  subAccountId: string;
}

interface SolutionState {
  solutionId: string | null;
  /** Always equal to `solutionId`. */
  currentSolutionId: string | null;
  hasPickedSolution: boolean;
  sidebarExpanded: boolean;
  /** Position in the current solution's `agents`. */
  currentAgentIndex: number;
  billingContext: BillingContext | null;
  /** User and solution that `billingContext` was built for. */
  _billingCacheKey: string;
  hasCompletedOnboarding: boolean;

  setSolution: (id: string) => void;
  clearSolution: () => void;
  switchAgent: (index: number) => void;
  toggleSidebar: () => void;
  currentSolution: () => SolutionDefinition | undefined;
  getBillingContext: () => BillingContext | null;
  fetchBillingContext: (solutionId: string) => Promise<void>;
  markOnboardingDone: () => void;
  initFromStorage: (lastSolution?: Promise<string | null>) => Promise<void>;
}

const billingKey = (solutionId: string): string =>
  `${useAuthStore.getState().user?.userId ?? ''}:${solutionId}`;

const roleAnswer = record({ solution_role: text, sub_account_id: text });

/** It could not be loaded, and is asked for again when it is next needed. */
let roleIsMissing = false;

async function fetchRole(solutionId: string): Promise<BillingContext & { failed?: true }> {
  const { user, token } = useAuthStore.getState();
  const own = {
    solutionId,
    solutionRole: user?.solutionRole ?? '',
    subAccountId: user?.subAccountId ?? '',
  };
  if (!user?.userId || !token) return own;
  try {
    const answer = await requestJson('/api/v1/users/me/solution-role', roleAnswer, {
      query: { solution_id: solutionId },
    });
    return { solutionId, solutionRole: answer.solution_role, subAccountId: answer.sub_account_id };
  } catch {
    return { ...own, failed: true };
  }
}

const chosen = (id: string | null) => ({
  solutionId: id,
  currentSolutionId: id,
  hasPickedSolution: id !== null,
});

/** The billing context asked for last: an answer that comes after a newer question is dropped. */
let wantedBilling = '';

export const useSolutionStore = create<SolutionState>()((set, get) => {
  /** The definitions aren't part of the first screen; whoever already looks at one is told when they arrive. */
  function loadDefinitions(): void {
    if (SOLUTIONS.length > 0) return;
    import('../solutions/index.ts').then(
      () => set({}),
      (error: unknown) => console.error('[App]', error),
    );
  }

  return {
    ...chosen(lastSolutionIdHere()),
    sidebarExpanded: true,
    currentAgentIndex: 0,
    billingContext: null,
    _billingCacheKey: '',
    hasCompletedOnboarding: Boolean(localStorage.getItem(INTRODUCED)),

    setSolution: (id) => {
      set({ ...chosen(id), currentAgentIndex: 0 });
      persistLastSolutionId(id);
      loadDefinitions();
      void get().fetchBillingContext(id);
    },
    clearSolution: () => {
      wantedBilling = '';
      set({ ...chosen(null), currentAgentIndex: 0, billingContext: null, _billingCacheKey: '' });
      forgetLastSolutionId();
    },
    switchAgent: (currentAgentIndex) => set({ currentAgentIndex }),
    toggleSidebar: () => set({ sidebarExpanded: !get().sidebarExpanded }),
    currentSolution: () => {
      const { solutionId } = get();
      return solutionId ? getSolution(solutionId) : undefined;
    },

    getBillingContext: () => {
      const { solutionId, billingContext, _billingCacheKey } = get();
      if (!solutionId) return null;
      if (roleIsMissing) void get().fetchBillingContext(solutionId);
      // Right after a switch the stored context still names the solution, role and account of before.
      return billingContext && _billingCacheKey === billingKey(solutionId)
        ? billingContext
        : { solutionId, solutionRole: '', subAccountId: '' };
    },
    fetchBillingContext: async (solutionId) => {
      const key = billingKey(solutionId);
      wantedBilling = key;
      if (get()._billingCacheKey === key && get().billingContext && !roleIsMissing) return;
      roleIsMissing = false;
      const { failed = false, ...billingContext } = await fetchRole(solutionId);
      if (wantedBilling !== key) return;
      roleIsMissing = failed;
      set({ billingContext, _billingCacheKey: key });
    },

    markOnboardingDone: () => {
      localStorage.setItem(INTRODUCED, '1');
      set({ hasCompletedOnboarding: true });
    },
    initFromStorage: async (lastSolution = readLastSolutionId()) => {
      const id = await lastSolution;
      if (!id) return;
      // Another user of this computer may have left a solution that this account has no access to.
      if (!isSelectableSolution(id)) {
        set(chosen(null));
        return;
      }
      set(chosen(id));
      loadDefinitions();
      void get().fetchBillingContext(id);
    },
  };
});
