/*
 * Stores each account's tasks and moves them through their states. `newDispatch` makes a pending
 * task, `handOut` marks it dispatched, and `takeResult` closes it as completed or failed. No timer
 * runs: `dispatchesOf` turns overdue tasks into timeouts whenever the list is read, so callers
 * should get tasks through it.
 */
import { randomUUID } from 'node:crypto';
import { accountData, hoursAgo, type Owner } from '#local-service/core/records.ts';
import { textOf } from '#local-service/http/routes.ts';

export const REQUEST_TIMEOUT_S = 300;

export interface Dispatch {
  request_id: string;
  status: 'pending' | 'dispatched' | 'completed' | 'failed' | 'timeout';
  agent_name: string;
  expert_id: string;
  source: string;
  created_at: string;
  dispatched_at?: string;
  prompt: string;
  result_summary: string;
  token_cost: number;
}

export const newDispatch = (fields: Partial<Dispatch>): Dispatch => ({
  request_id: randomUUID(),
  status: 'pending',
  agent_name: '',
  expert_id: '',
  source: 'api',
  created_at: hoursAgo(0),
  prompt: '',
  result_summary: '',
  token_cost: 0,
  ...fields,
});

/** One task is waiting, so that linking a desktop shows the whole way at once. */
const stored = accountData<Dispatch[]>('dispatches', () => [
  newDispatch({
    agent_name: 'legal',
    source: 'pwa',
    created_at: hoursAgo(0.1),
    prompt: '公司违法解除劳动合同，员工可以要求多少赔偿金？',
  }),
  newDispatch({
    status: 'completed',
    agent_name: 'finance',
    expert_id: 'tax_consultant',
    source: 'mobile',
    created_at: hoursAgo(5),
    prompt: '汇总本月待申报的税种和截止日',
    result_summary: '演示数据：本月待申报增值税、附加税和个人所得税，申报表均已备妥。',
    token_cost: 1260,
  }),
  newDispatch({
    status: 'timeout',
    agent_name: 'cost',
    created_at: hoursAgo(27),
    prompt: '核对三号楼土建工程量清单',
  }),
]);

/** The account's tasks, latest first. */
export function dispatchesOf(owner: Owner): Dispatch[] {
  const all = stored(owner);
  // 300 seconds become 1/12 of an hour. The comparison below is between strings, so it relies on
  // `hoursAgo` giving text that sorts by time.
  const overdue = hoursAgo(REQUEST_TIMEOUT_S / 3600);
  for (const task of all) {
    if (task.status === 'dispatched' && (task.dispatched_at ?? '') < overdue)
      task.status = 'timeout';
  }
  return all;
}

export const isOpen = ({ status }: Dispatch): boolean =>
  status === 'pending' || status === 'dispatched';

/** Marks it as under way, and gives it as a desktop reads it. */
export function handOut(task: Dispatch, { account }: Owner) {
  task.status = 'dispatched';
  // Keeps the first time, so handing a task out again does not extend its 300 seconds.
  task.dispatched_at ??= hoursAgo(0);
  return {
    requestId: task.request_id,
    userId: account.id,
    source: task.source,
    agentName: task.agent_name,
    ...(task.expert_id && { expertId: task.expert_id }),
    prompt: task.prompt,
    notifyChannels: ['in_app'],
    createdAt: task.created_at,
  };
}

/** False without an id. Of a task that was started on the desktop, the hub learns only the result. */
export function takeResult(owner: Owner, result: Record<string, unknown>): boolean {
  const id = textOf(result.requestId);
  if (!id) return false;
  const all = dispatchesOf(owner);
  // The search covers closed tasks too: a late result replaces a timeout, and a repeated one
  // overwrites the earlier result.
  let task = all.find(({ request_id }) => request_id === id);
  if (!task) {
    task = newDispatch({ request_id: id, source: 'zidever' });
    all.unshift(task);
  }
  // Whatever is not exactly `completed` counts as failed. The summary then falls back to the error
  // text, and a cost that is no number becomes 0.
  task.status = result.status === 'completed' ? 'completed' : 'failed';
  task.result_summary = textOf(result.summary) || textOf(result.error);
  task.token_cost = Number(result.tokenCost) || 0;
  return true;
}
