import { History } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { sourceName } from '#page/solutions/lookups/source-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import { formatRunTime, formatYuanCents, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { toneFill } from '#page/ui/look/tone.ts';
import { historyQuery } from '../client/api.ts';
import type { ScheduleExecution } from '../client/records.ts';
import { Footnotes } from '../shared/layout.tsx';
import { HistorySummary } from './HistorySummary.tsx';

const executionStatusMeta: StateLooks<
  'completed' | 'self_healed' | 'failed' | 'awaiting_user' | 'pending'
> = {
  completed: { label: '成功', tone: 'good' },
  self_healed: { label: '自修复', tone: 'info' },
  failed: { label: '失败', tone: 'bad' },
  awaiting_user: { label: '待补充', tone: 'warn' },
  pending: { label: '排队中', tone: 'neutral' },
};

function Execution({ execution }: { execution: ScheduleExecution }) {
  const {
    trigger_source: source,
    attempt_number: attempts,
    heal_chain,
    cost_rmb,
    deliverables,
  } = execution;
  const { label, tone } =
    lookUp(executionStatusMeta, execution.status) ?? executionStatusMeta.pending;
  return (
    <li className="flex gap-3 px-4 py-3">
      <span className={`mt-1.5 size-2 shrink-0 rounded-full ${toneFill[tone]}`} />
      <div className="min-w-0 flex-1 space-y-1.5 wrap-anywhere">
        <div className="flex flex-wrap items-center gap-2">
          <Badge tone={tone}>{label}</Badge>
          <span className="text-muted tabular-nums">{formatRunTime(execution.triggered_at)}</span>
          {source && source !== 'schedule' && <Badge>{sourceName(source)}</Badge>}
          {attempts > 1 && <Badge>{attempts} 次尝试</Badge>}
        </div>
        {execution.result_summary && (
          <p className="whitespace-pre-wrap">{execution.result_summary}</p>
        )}
        {execution.error && <p className="text-bad">{execution.error}</p>}
        {heal_chain.length > 0 && (
          <div className="space-y-0.5 border-l-2 border-info pl-3 text-caption text-muted">
            <p className="text-info">自纠错链路</p>
            {heal_chain.map(({ attempt, strategy, action }, index) => (
              <p
                key={index}
              >{`第 ${attempt || index + 1} 次: ${strategy || '—'} → ${action || '—'}`}</p>
            ))}
          </div>
        )}
        <Footnotes>
          <span>Token: {execution.tokens_in + execution.tokens_out}</span>
          {cost_rmb > 0 && <span>费用: {formatYuanCents(cost_rmb)}</span>}
          {deliverables.length > 0 && <span>{deliverables.length} 个交付物</span>}
        </Footnotes>
      </div>
    </li>
  );
}

export function ExecutionHistory({ agent, id }: { agent: string; id: string }) {
  const query = useQuery(historyQuery(agent, id));
  return (
    <Section title="执行历史">
      <QueryView query={query} errorTitle="执行历史加载失败">
        {(history) => (
          <>
            {history.length >= 2 && <HistorySummary history={history} />}
            <RowList
              label="执行记录"
              items={history}
              empty={<EmptyState icon={History} title="暂无执行记录" />}
            >
              {(execution, index) => <Execution key={index} execution={execution} />}
            </RowList>
          </>
        )}
      </QueryView>
    </Section>
  );
}
