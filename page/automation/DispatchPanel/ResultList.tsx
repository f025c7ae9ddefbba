import { CircleCheck, CircleX, Send } from 'lucide-react';
import type { DispatchResult } from '#bridge/automation/dispatch.ts';
import { formatDateTime } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';

function ResultRow({ requestId, status, summary, error, executedAt }: DispatchResult) {
  return (
    <li className="flex gap-2 px-4 py-3">
      {status === 'completed' ? (
        <CircleCheck role="img" aria-label="完成" className="mt-0.5 text-good" />
      ) : (
        <CircleX role="img" aria-label="失败" className="mt-0.5 text-bad" />
      )}
      <div className="min-w-0 flex-1 space-y-1 wrap-anywhere">
        <p title={summary} className="line-clamp-3">
          {summary || (status === 'completed' ? '已完成' : '执行失败')}
        </p>
        {error && (
          <p title={error} className="line-clamp-2 text-caption text-muted">
            {error}
          </p>
        )}
        <p className="flex gap-3 text-caption text-faint">
          {executedAt && <time className="tabular-nums">{formatDateTime(executedAt)}</time>}
          <span className="font-mono">{requestId.slice(0, 8)}</span>
        </p>
      </div>
    </li>
  );
}

export function ResultList({ results }: { results: DispatchResult[] }) {
  return (
    <Section title="执行记录" note={`（共 ${results.length} 条）`}>
      <Card flush>
        {results.length === 0 ? (
          <EmptyState
            icon={Send}
            title="暂无远程派遣记录"
            text="从左侧面板发送任务，或通过手机/PWA 远程触发"
          />
        ) : (
          <ul className="divide-y divide-line">
            {results.map((result) => (
              <ResultRow key={result.requestId + result.executedAt} {...result} />
            ))}
          </ul>
        )}
      </Card>
    </Section>
  );
}
