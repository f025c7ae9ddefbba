import { Clock } from 'lucide-react';
import { expertName } from '#page/solutions/lookups/agent-names.ts';
import { sourceName } from '#page/solutions/lookups/source-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import { formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { toneFill } from '#page/ui/look/tone.ts';
import type { HubDispatchRecord } from '../dispatch-api.ts';

const DISPATCH_STATUS_STYLES = {
  completed: { label: '完成', tone: 'good' },
  failed: { label: '失败', tone: 'bad' },
  pending: { label: '排队中', tone: 'warn' },
  dispatched: { label: '执行中', tone: 'info' },
  timeout: { label: '超时', tone: 'neutral' },
} satisfies StateLooks;

function Entry({ record }: { record: HubDispatchRecord }) {
  const { label, tone } =
    lookUp(DISPATCH_STATUS_STYLES, record.status) ?? DISPATCH_STATUS_STYLES.pending;
  const { prompt, source, result_summary: summary, token_cost: tokens } = record;
  return (
    <li className="relative space-y-1 border-l border-edge pb-5 pl-4 last:border-transparent last:pb-0">
      <span
        aria-hidden
        className={`absolute top-1.5 -left-[4.5px] size-2 rounded-full ${toneFill[tone]}`}
      />
      <p className="flex items-center gap-2">
        <Badge tone={tone}>{label}</Badge>
        <span className="truncate text-muted">
          {expertName(record.agent_name, record.expert_id) || '—'}
        </span>
        {source && <Badge>{sourceName(source)}</Badge>}
        <time className="ml-auto shrink-0 text-caption text-faint tabular-nums">
          {formatDateTime(record.created_at)}
        </time>
      </p>
      <p title={prompt} className="truncate">
        {prompt || '—'}
      </p>
      {summary && (
        <p title={summary} className="line-clamp-2 wrap-anywhere text-muted">
          {summary}
        </p>
      )}
      <p className="flex gap-3 text-caption text-faint">
        {tokens > 0 && <span className="tabular-nums">Token: {tokens}</span>}
        <span className="font-mono">{record.request_id.slice(0, 8)}</span>
      </p>
    </li>
  );
}

export function History({ records }: { records: HubDispatchRecord[] }) {
  return (
    <Section title={`请求历史（最近 ${records.length} 条）`}>
      <Card flush={records.length === 0}>
        {records.length === 0 ? (
          <EmptyState icon={Clock} title="暂无 Dispatch 请求" />
        ) : (
          <ol className="pl-1">
            <GrowingList items={records}>
              {(record, at) => <Entry key={record.request_id || at} record={record} />}
            </GrowingList>
          </ol>
        )}
      </Card>
    </Section>
  );
}
