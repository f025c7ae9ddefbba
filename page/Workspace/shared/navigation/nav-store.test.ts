/*
 * Checks what the navigation store keeps, replaces and drops when panels hand work to each other.
 * The table runs one or two navigation calls and compares part of the state afterwards. The later
 * tests cover taking an intent and the clearing that a change of solution or user sets off through
 * the session stores. The whole state is put back before a test, since the store is shared.
 */
import { beforeEach, expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
// Otherwise choosing a solution fetches it, which would outlast the tests.
import '#page/solutions/index.ts';
import { WorkspaceNavStore, type SelectedStock, type WorkspaceNav } from './nav-store.ts';

const initial = WorkspaceNavStore.getInitialState();
const nav = () => WorkspaceNavStore.getState();
const stock: SelectedStock = { ticker: '600519', name: '贵州茅台', market: 'A' };

beforeEach(() => WorkspaceNavStore.setState(initial, true));

/**
 * A workflow and a scenario exclude each other: whichever was asked for last sets the other to
 * null.
 */
const workflow = { pendingWorkflowId: 'w2', pendingScenarioId: null };
const scenario = { pendingWorkflowId: null, pendingScenarioId: 's1' };

test.each<[string, () => void, Partial<WorkspaceNav>]>([
  [
    'a workflow after a scenario',
    () => {
      nav().navigateToScenario('s1');
      nav().navigateToWorkflow('w2');
    },
    { ...workflow, activeTab: 'workflows' },
  ],
  [
    'a scenario after a workflow keeps the input',
    () => {
      // `navigateToScenario` doesn't touch the context, so the input given here is still there
      // afterwards.
      nav().navigateToWorkflow('w1', '材料');
      nav().navigateToScenario('s1');
    },
    { ...scenario, pendingWorkflowContext: '材料' },
  ],
  [
    'a workflow without input drops an earlier one',
    () => {
      nav().navigateToWorkflow('w1', '材料');
      nav().navigateToWorkflow('w2');
    },
    { ...workflow, pendingWorkflowContext: null },
  ],
  [
    'research on a stock',
    () => nav().selectStockAndResearch(stock),
    {
      selectedStock: stock,
      activeTab: 'workflows',
      pendingWorkflowId: 'stock_screening',
    },
  ],
])('%s', (_, act, expected) => {
  act();
  expect(nav()).toMatchObject(expected);
});

test('an intent is taken once', () => {
  nav().navigateToChat('算一下补偿金');
  expect(nav().consumePendingPrompt()).toBe('算一下补偿金');
  expect(nav().consumePendingPrompt()).toBeNull();
});

test('what waits for one user or solution never reaches the next', () => {
  useAuthStore.setState({ user: { name: '甲', email: 'a@example.com' } });
  useSolutionStore.getState().setSolution('law-firm');
  const waits = () => {
    nav().navigateToChat('只给甲看');
    nav().setSelectedStock(stock);
  };

  // Opens the chat as a side effect, which the checks of `activeTab` below build on.
  waits();
  useSolutionStore.getState().clearSolution();
  useSolutionStore.getState().setSolution('law-firm');
  expect(nav().pendingPrompt, 'back in the same solution').toBe('只给甲看');

  useSolutionStore.getState().setSolution('smb-operations');
  // Another solution drops the intents and the stock, but leaves the open tab alone.
  expect(nav()).toMatchObject({ pendingPrompt: null, activeTab: 'chat', selectedStock: null });

  waits();
  useAuthStore.getState().logout();
  expect(nav(), 'after signing out').toMatchObject({ pendingPrompt: null, selectedStock: null });
  useAuthStore.setState({ user: { name: '乙', email: 'b@example.com' } });
  // The tab was still `chat` from the second `waits()`; the change of user brings back the opening
  // tab.
  expect(nav().activeTab, 'for a colleague').toBe('workflows');
});
