import { ArrowRight, PiggyBank, Shield, Split, TrendingUp } from 'lucide-react';
import type { ProfitImpact } from '#page/solutions/records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import type { StrategyBadge } from './strategy.ts';

export const WORKFLOW_MODES = {
  sequential: { label: '流水线', description: '步骤间传递结果，依次执行', icon: ArrowRight },
  parallel: { label: '并行合并', description: '多 Expert 同时执行，结果合并', icon: Split },
};

const PROFIT_IMPACT_DIMENSIONS = {
  revenue: { label: '增收', tone: 'good', icon: TrendingUp },
  cost_saving: { label: '降本', tone: 'info', icon: PiggyBank },
  loss_avoidance: { label: '避损', tone: 'warn', icon: Shield },
} as const;

export function BadgeList({ badges, limit }: { badges: StrategyBadge[]; limit?: number }) {
  return badges.slice(0, limit).map(({ key, label, icon: Icon, tone }) => (
    <Badge key={key} tone={tone}>
      <Icon aria-hidden className="size-3" />
      {label}
    </Badge>
  ));
}

export function WorkflowModeBadge({ mode }: { mode: string | undefined }) {
  const {
    label,
    description,
    icon: Icon,
  } = lookUp(WORKFLOW_MODES, mode) ?? WORKFLOW_MODES.sequential;
  return (
    <span title={description} className="inline-flex shrink-0">
      <Badge>
        <Icon aria-hidden className="size-3" />
        {label}
      </Badge>
    </span>
  );
}

export function ProfitImpactBadge({ impact }: { impact: ProfitImpact | undefined }) {
  if (!impact) return null;
  const {
    label,
    tone,
    icon: Icon,
  } = lookUp(PROFIT_IMPACT_DIMENSIONS, impact.dimension) ?? PROFIT_IMPACT_DIMENSIONS.revenue;
  return (
    <Badge tone={tone}>
      <Icon aria-hidden className="size-3" />
      <span className="truncate">
        {label}：{impact.amount}
      </span>
    </Badge>
  );
}
