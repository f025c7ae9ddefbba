/*
 * Runs the two learning stores against a stubbed back end and checks what they make of usage and
 * feedback. The session is a map that survives between calls within a test, so saved inputs can be
 * read back as they were written. Tests put their figures into the shared variables before they
 * load or compute, and then look at the resulting state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { FeedbackStats, UsageEventInput, UsageStats } from '#bridge/storage.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { useAdaptiveUIStore } from './adaptive-store.ts';
import { useLocalFeedbackStore } from './feedback-store.ts';

/** A back end with some use behind it, and a session file that remembers. */
const session = new Map<string, string>();
let usage: Partial<UsageStats> = {};
let feedback: Partial<FeedbackStats> = {};
const tracked: UsageEventInput[] = [];

beforeEach(() => {
  session.clear();
  tracked.length = 0;
  // The second argument replaces the state instead of merging, so nothing loaded by an earlier
  // test remains.
  useAdaptiveUIStore.setState(useAdaptiveUIStore.getInitialState(), true);
  stubBridge({
    session: {
      get: async (key: string) => session.get(key) ?? null,
      set: async (key: string, value) => void session.set(key, value as string),
    },
    db: {
      usage: {
        // Reads the variable at the time of the call, which lets a test assign new figures between
        // two loads.
        stats: () => usage,
        track: async (event: UsageEventInput) => void tracked.push(event),
      },
      feedback: { stats: () => feedback },
    },
  });
});

const adaptive = () => useAdaptiveUIStore.getState();

test('a month of use becomes an order of tabs, an expert and pinned tools', async () => {
  // Of the seven tools, the one used twice misses the threshold of 3; the one used 4 times passes
  // it but comes sixth, after the limit of five.
  const tools = [9, 8, 7, 6, 5, 4, 2];
  usage = {
    tabStats: [
      { tab_id: 'tools', count: 2 },
      { tab_id: 'cases', count: 7 },
    ],
    agentStats: [{ agent_role: '2', count: 4 }],
    toolStats: tools.map((count) => ({ tool_id: `t${count}`, count })),
  };
  await adaptive().loadPreferences('law-firm');
  expect(adaptive()).toMatchObject({
    tabOrder: ['cases', 'tools'],
    defaultExpert: 2,
    pinnedTools: ['t9', 't8', 't7', 't6', 't5'],
    usageLoaded: true,
  });

  // No tab counts bring the order back to null, a role that isn't a number brings the expert back
  // to 0, and exactly 3 uses are enough to pin a tool.
  usage = {
    agentStats: [{ agent_role: 'legal', count: 4 }],
    toolStats: [{ tool_id: 'a', count: 3 }],
  };
  await adaptive().loadPreferences('law-firm');
  expect(adaptive()).toMatchObject({ tabOrder: null, defaultExpert: 0, pinnedTools: ['a'] });
});

test('a tool remembers its inputs, each solution its own', async () => {
  const saved = (solution: string) =>
    JSON.parse(session.get(`adaptive_params_${solution}`) ?? '{}') as unknown;

  await adaptive().loadPreferences('law-firm');
  await adaptive().trackToolUse('law-firm', 'severance', { salary: '12000', years: '3' });
  // The blank salary must not wipe out the 12000 entered before.
  await adaptive().trackToolUse('law-firm', 'severance', { salary: '  ', years: '4' });
  expect(saved('law-firm')).toEqual({ severance: { salary: '12000', years: '4' } });

  // The next solution's preferences are still on their way.
  session.set('adaptive_params_smb-operations', '{"vat":{"amount":"100"}}');
  // The store still holds the law firm's inputs here, so the saved ones of this solution have to
  // be read first. Otherwise vat would be lost, or severance would end up under the wrong
  // solution.
  await adaptive().trackToolUse('smb-operations', 'iit', { salary: '8000' });
  expect(saved('smb-operations')).toEqual({ vat: { amount: '100' }, iit: { salary: '8000' } });
  expect(saved('law-firm')).toEqual({ severance: { salary: '12000', years: '4' } });
  expect(tracked.map((event) => event.toolId)).toEqual(['severance', 'severance', 'iit']);
});

test('of two loads the later one counts, whichever ends first', async () => {
  // Collects the resolver of each request, so the test decides which load is answered first.
  const answers: ((stats: Partial<UsageStats>) => void)[] = [];
  vi.spyOn(globalThis.zideverBridge!.db.usage, 'stats').mockImplementation(
    () => new Promise((resolve) => answers.push(resolve)),
  );
  const first = adaptive().loadPreferences('law-firm');
  const second = adaptive().loadPreferences('smb-operations');
  answers[1]?.({ tabStats: [{ tab_id: 'costs', count: 1 }] });
  await second;
  // The overtaken load gets its answer last and must leave the state as it is.
  answers[0]?.({ tabStats: [{ tab_id: 'cases', count: 1 }] });
  await first;
  expect(adaptive()).toMatchObject({ tabOrder: ['costs'], paramsOf: 'smb-operations' });
});

test('judged answers make a score, which counts once there are enough of them', async () => {
  const row = { avg_response_ms: null, switches: 0, negative: 0 };
  // "new" scores 5 / 5 = 1, but its confidence is only 5 / 20 = 0.25. "known" scores 7 / 15 with a
  // confidence of 0.75. The row without a role belongs to no agent and is dropped.
  feedback = {
    perAgent: [
      { ...row, agent_role: 'new', positive: 5, total: 5 },
      { ...row, agent_role: 'known', positive: 10, negative: 1, switches: 2, total: 15 },
      { ...row, agent_role: '', positive: 9, total: 9 },
    ],
  };
  const scores = useLocalFeedbackStore.getState();
  await scores.computeScores('law-firm');
  // The ranking goes by score alone, so the little-tried agent may lead it.
  expect(scores.getLocalRanking('law-firm').map((score) => score.agentRole)).toEqual([
    'new',
    'known',
  ]);
  // 1 + 0.3 × 7 / 15 = 1.14, while "new" stays at 1 because 0.25 is below the 0.3 needed.
  expect(scores.getBoostFactor('law-firm', 'known')).toBeCloseTo(1.14);
  expect(scores.getBoostFactor('law-firm', 'new')).toBe(1);
});
