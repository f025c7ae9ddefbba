import { ArrowRight, Clock, EyeOff, Repeat, ScanSearch } from 'lucide-react';
import { Fragment } from 'react';
import type { DetectedPattern } from '#bridge/records/behavior.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { formatPercent, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { Decision } from './api.ts';
import { savedMinutes, speedUp } from './figures.ts';

const TYPE_NAMES = { frequent_sequence: '频繁操作', time_routine: '定时任务' };

const arrow = <ArrowRight aria-hidden className="size-3 text-faint" />;

type OnDecide = (decision: Decision) => void;

function PatternCard({ pattern, onDecide }: { pattern: DetectedPattern; onDecide: OnDecide }) {
  const Icon = pattern.type === 'time_routine' ? Clock : Repeat;
  const deciding = (status: Decision['status']) => () => onDecide({ pattern, status });
  return (
    <li className="flex items-start gap-3 px-4 py-3">
      <Icon aria-hidden className="mt-1 shrink-0 text-muted" />
      <div className="min-w-0 flex-1 space-y-1.5">
        <div className="flex flex-wrap items-center gap-x-2">
          <h2 className="font-strong wrap-anywhere">{pattern.label}</h2>
          <Badge>{lookUp(TYPE_NAMES, pattern.type) ?? '数据搬运'}</Badge>
          <Badge>{formatPercent(pattern.confidence)} 置信</Badge>
        </div>
        <p className="text-muted">{pattern.description}</p>
        <p className="flex flex-wrap items-center gap-1">
          {pattern.apps.map((app, place) => (
            <Fragment key={place}>
              {place > 0 && arrow}
              <Badge tone="info">{app}</Badge>
            </Fragment>
          ))}
        </p>
        <p className="flex flex-wrap items-center gap-x-1.5 text-caption text-muted tabular-nums">
          <span>手动 {pattern.estimatedManualMinutes}分钟</span>
          {arrow}
          <span>AI {pattern.estimatedAiMinutes}分钟</span>
          {savedMinutes(pattern) > 0 && (
            <span className="ml-2 text-good">
              快 {speedUp(pattern)}x · 省 {savedMinutes(pattern)}分钟/次
            </span>
          )}
        </p>
      </div>
      <div className="flex gap-1">
        {pattern.suggestedSolution && (
          <Button size="small" onClick={deciding('automated')}>
            一键自动化
          </Button>
        )}
        <Button size="small" look="quiet" onClick={deciding('accepted')}>
          记住
        </Button>
        <Button size="small" look="quiet" onClick={deciding('dismissed')}>
          忽略
        </Button>
      </div>
    </li>
  );
}

const DiscoveryEmptyState = ({ observing }: { observing: boolean }) =>
  observing ? (
    <EmptyState
      icon={ScanSearch}
      title="还未发现可自动化的模式"
      text="系统正在后台学习您的工作习惯。使用各类应用一段时间后，AI 会自动识别可以提效的重复性工作。"
    />
  ) : (
    <EmptyState
      icon={EyeOff}
      title="行为观察已暂停"
      text="开启行为观察后，AI 将在后台静默学习您的工作模式，发现可以自动化的流程。数据仅存本地。"
    />
  );

interface SuggestionsProps {
  patterns: DetectedPattern[];
  observing: boolean;
  onDecide: OnDecide;
}

export function Suggestions({ patterns, observing, onDecide }: SuggestionsProps) {
  if (patterns.length === 0) return <DiscoveryEmptyState observing={observing} />;
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        {patterns.map((pattern) => (
          <PatternCard key={pattern.id} pattern={pattern} onDecide={onDecide} />
        ))}
      </ul>
    </Card>
  );
}
