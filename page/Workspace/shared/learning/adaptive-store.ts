/*
 * Learns from recorded use how to arrange the work screen for a solution, and remembers what was
 * typed into its tools. A load turns usage counts into tab order, preferred agent and pinned
 * tools, and reads the saved inputs from the session; the tracking methods write the events that
 * later loads count. Inputs are held for one solution at a time, and paramsOf says which, so every
 * write must check it first.
 */
import { create } from 'zustand';
import { askBackEnd } from '#page/service/bridge.ts';
import { onUserChange } from '#page/session/fresh-start.ts';
import type { UiHints } from './records.ts';
import { fetchUsageStats, trackUsageEvent } from './usage.ts';

/** Input name → text last entered. */
type ToolInputs = Record<string, string>;
type RememberedInputs = Record<string, ToolInputs>;

interface AdaptiveUI {
  /** Tab ids, most used first; null until something was used. */
  tabOrder: string[] | null;
  /** Index into the solution's agents. */
  defaultExpert: number;
  /** Tool id → its remembered inputs. */
  defaultParams: RememberedInputs;
  /** Whose inputs `defaultParams` holds: one solution's are never saved under another's name. */
  paramsOf: string | null;
  /**
   * Ids of tools used at least 3 times, most used first, 5 at most.
   */
  pinnedTools: string[];
  /**
   * Says that a load has ended, not that it found anything: it also turns true when no statistics
   * came.
   */
  usageLoaded: boolean;

  loadPreferences: (solutionId: string) => Promise<void>;
  learnPreferences: (solutionId: string) => Promise<void>;
  trackTabSwitch: (solutionId: string, tabId: string) => Promise<void>;
  trackAgentSwitch: (solutionId: string, agentIndex: number, agentRole?: string) => Promise<void>;
  trackToolUse: (solutionId: string, toolId: string, inputs?: ToolInputs) => Promise<void>;
  trackWorkflowTiming: (
    solutionId: string,
    workflowId: string,
    durationMs: number,
    assisted: boolean,
  ) => Promise<void>;
  getRecommendedTabOrder: () => string[] | null;
  getRecommendedAgent: () => number;
  getDefaultParams: (toolId: string) => ToolInputs;
  applyCloudHints: (solutionId: string, hints: UiHints) => void;
}

const PINNED_FROM = 3;
const PINNED_AT_MOST = 5;

const paramsKey = (solutionId: string) => `adaptive_params_${solutionId}`;

/**
 * Nothing saved, broken JSON or a value that isn't an object all give an empty record, so callers
 * never handle a failure to parse.
 */
async function readParams(solutionId: string): Promise<RememberedInputs> {
  const saved = await askBackEnd((bridge) => bridge.session.get(paramsKey(solutionId)));
  try {
    const params: unknown = typeof saved === 'string' ? JSON.parse(saved) : null;
    return params !== null && typeof params === 'object' ? (params as RememberedInputs) : {};
  } catch {
    return {};
  }
}

const writeParams = (solutionId: string, params: RememberedInputs): Promise<void> =>
  askBackEnd((bridge) => bridge.session.set(paramsKey(solutionId), JSON.stringify(params)));

/** The used ids, most used first. */
const byCount = <Row extends { count: number }>(rows: Row[] | undefined, atLeast: number) =>
  (rows ?? []).filter((row) => row.count >= atLeast).toSorted((a, b) => b.count - a.count);

/** What the work screen has learned from the last 30 days of use. */
export const useAdaptiveUIStore = create<AdaptiveUI>()((set, get) => {
  // Number of the latest load, shared by all calls, so that a slower earlier one can tell it has
  // been overtaken.
  let newestLoad = 0;

  const load = async (solutionId: string) => {
    const thisLoad = ++newestLoad;
    const stats = await fetchUsageStats(solutionId);
    // Without statistics the saved inputs aren't read either, and what the store already holds
    // stays.
    const defaultParams = stats && (await readParams(solutionId));
    // Must come after both awaits: a solution change during either of them would otherwise let old
    // preferences overwrite the new ones.
    if (thisLoad !== newestLoad) return;
    if (!defaultParams) {
      set({ usageLoaded: true });
      return;
    }

    const tabs = byCount(stats.tabStats, 1).map((row) => row.tab_id);
    // Only the most used agent is looked at. Its role is an index when trackAgentSwitch got no
    // name: "2" gives 2, while "legal" gives NaN and falls back to agent 0.
    const favourite = Number.parseInt(byCount(stats.agentStats, 0)[0]?.agent_role ?? '', 10);
    set({
      tabOrder: tabs.length > 0 ? tabs : null,
      defaultExpert: Number.isNaN(favourite) ? 0 : favourite,
      pinnedTools: byCount(stats.toolStats, PINNED_FROM)
        .slice(0, PINNED_AT_MOST)
        .map((row) => row.tool_id),
      defaultParams,
      paramsOf: solutionId,
      usageLoaded: true,
    });
  };

  const rememberInputs = async (solutionId: string, toolId: string, inputs: ToolInputs) => {
    const saved = get().paramsOf === solutionId ? {} : await readParams(solutionId);
    // Asks again after the await, since a load may have brought in this solution's inputs
    // meanwhile; those are then preferred to the copy just read.
    const known = get().paramsOf === solutionId ? get().defaultParams : saved;
    // A blank field doesn't erase what was remembered: salary 12000 and years 3, followed by a
    // blank salary and years 4, leaves 12000 and 4.
    const filled = Object.entries(inputs).filter(([, text]) => text.trim() !== '');
    const defaultParams = {
      ...known,
      [toolId]: { ...known[toolId], ...Object.fromEntries(filled) },
    };
    // The store changes before the write is awaited, so the next use of a tool already builds on
    // these inputs.
    set({ defaultParams, paramsOf: solutionId });
    await writeParams(solutionId, defaultParams);
  };

  return {
    tabOrder: null,
    defaultExpert: 0,
    defaultParams: {},
    paramsOf: null,
    pinnedTools: [],
    usageLoaded: false,

    loadPreferences: load,
    learnPreferences: load,
    trackTabSwitch: (solutionId, tabId) =>
      trackUsageEvent({ eventType: 'tab_switch', solutionId, tabId }),
    // Without a role the index is stored as text, the form that a load can turn back into an
    // index.
    trackAgentSwitch: (solutionId, agentIndex, agentRole) =>
      trackUsageEvent({
        eventType: 'agent_switch',
        solutionId,
        agentRole: agentRole || String(agentIndex),
      }),
    trackToolUse: async (solutionId, toolId, inputs = {}) => {
      await trackUsageEvent({ eventType: 'tool_use', solutionId, toolId });
      if (Object.keys(inputs).length > 0) await rememberInputs(solutionId, toolId, inputs);
    },
    // The workflow's id travels in the event's toolId field.
    trackWorkflowTiming: (solutionId, workflowId, durationMs, assisted) =>
      trackUsageEvent({
        eventType: 'workflow_timing',
        solutionId,
        toolId: workflowId,
        metadata: { durationMs, assisted },
      }),
    getRecommendedTabOrder: () => get().tabOrder,
    getRecommendedAgent: () => get().defaultExpert,
    getDefaultParams: (toolId) => get().defaultParams[toolId] ?? {},
    // A hint replaces the learned value; one that is missing or of the wrong type leaves it alone.
    applyCloudHints: (_solutionId, hints) => {
      if (Array.isArray(hints.tabOrder)) set({ tabOrder: hints.tabOrder });
      if (typeof hints.defaultExpert === 'number') set({ defaultExpert: hints.defaultExpert });
    },
  };
});

// Clearing paramsOf together with the inputs matters: the next tool use then reads the saved
// record again instead of merging into an empty one and writing that back.
onUserChange(() => useAdaptiveUIStore.setState({ defaultParams: {}, paramsOf: null }));
