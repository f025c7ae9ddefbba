import { CircleCheck, WandSparkles } from 'lucide-react';
import type { DetectedPattern } from '#bridge/records/behavior.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { savedMinutes } from './figures.ts';

/** Nothing of it runs by itself. */
export function AutomatedList({ patterns }: { patterns: DetectedPattern[] }) {
  if (patterns.length === 0) {
    return (
      <EmptyState
        icon={WandSparkles}
        title="尚未启用任何自动化流程"
        text='在"发现"标签中查看可自动化的工作流'
      />
    );
  }
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        {patterns.map((pattern) => (
          <li key={pattern.id} className="flex items-center gap-3 px-4 py-3">
            <CircleCheck aria-hidden className="shrink-0 text-good" />
            <div className="min-w-0 flex-1 wrap-anywhere">
              <p>{pattern.label}</p>
              <p className="text-caption text-muted">
                {pattern.apps.join(' → ')} · 每次省 {savedMinutes(pattern)} 分钟
              </p>
            </div>
            <Badge>已标记</Badge>
          </li>
        ))}
      </ul>
    </Card>
  );
}
