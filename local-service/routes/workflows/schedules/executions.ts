/*
 * Invents the outcome of a recurring task's run and derives from past runs what the task
 * remembers. execute changes the given task in place, its history and counters together, and
 * doesn't save; the clock does that after its batch. memoryOf only reads the history, so its
 * answer is rebuilt on each call.
 */
import { hoursAgo, newId } from '#local-service/core/records.ts';
import type { Execution, Outcome, Task } from './records.ts';

/** Adds a made-up execution to the task's history, and counts it. */
export function execute(
  task: Task,
  source: string,
  status: Outcome = 'completed',
  hours = 0,
): Execution {
  const healed = status === 'self_healed';
  // Read before total_runs goes up: the first run gives 1400, the second 1770, the fourth 1400 +
  // 1110 % 900 = 1610. For 1770 tokens the cost rounds to 0.18.
  const tokens = 1400 + ((task.total_runs * 370) % 900);
  const execution = {
    execution_id: newId('exec'),
    status,
    triggered_at: hoursAgo(hours),
    trigger_source: source,
    attempt_number: healed ? 2 : 1,
    heal_chain: healed
      ? [{ attempt: 1, strategy: '缩小范围', action: '只读取最近 30 天的记录' }]
      : [],
    tokens_in: tokens,
    tokens_out: 600,
    cost_rmb: Math.round(tokens / 100) / 100,
    ...(status === 'failed'
      ? { error: '数据源暂时无法访问（演示）', deliverables: [] }
      : {
          result_summary: `「${task.name}」已完成（演示）。\n有 2 项需要跟进，其余正常。`,
          deliverables: ['摘要.md'],
        }),
  };
  task.history.unshift(execution);
  task.total_runs += 1;
  if (healed) task.self_healed_runs += 1;
  task.last_run_at = execution.triggered_at;
  return execution;
}

/** What the task has learned: one more snapshot with each execution that succeeded. */
export function memoryOf({ history }: Task) {
  // The history is latest first; the reversed copy is oldest first and leaves the history
  // untouched. Self-healed runs count as successes.
  const done = history.filter(({ status }) => status !== 'failed').toReversed();
  const last = done.at(-1);
  if (!last) return { accumulated_context: {}, snapshots: [], pending_actions: [] };
  // Index 0 gives 186000 and 6, index 1 gives 186000 + 12400 - 9000 = 189400 and 5.
  const snapshots = done.map(({ triggered_at }, index) => ({
    ts: triggered_at,
    m: { 本月回款: 186_000 + index * 12_400 - (index % 2) * 9000, 逾期客户数: 6 - (index % 4) },
  }));
  return {
    accumulated_context: {
      ...snapshots.at(-1)?.m,
      申报截止日: hoursAgo(-5 * 24),
      合同到期日: hoursAgo(-40 * 24),
      对账完成率: 85,
      重点客户: ['青禾食品', '北辰户外'],
      备注: '以上均为演示数据',
    },
    snapshots,
    pending_actions: [
      { status: 'pending', description: '向青禾食品发送对账函', created_at: last.triggered_at },
      { status: 'done', description: '核对上月银行流水' },
    ],
    last_result_summary: last.result_summary,
  };
}
