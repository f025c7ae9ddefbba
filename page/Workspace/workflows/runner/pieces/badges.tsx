/*
 * Draws the small marks that go with workflows and steps: strategy badges, the workflow's mode and
 * a step's profit impact. Strategy and profit marks share one quiet look, while the mode uses the
 * common Badge with its description as a tooltip. Texts and icons for mode and profit sit in two
 * tables, each with a fallback entry for values it does not hold.
 */
import { ArrowRight, PiggyBank, Shield, Split, TrendingUp, type LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import type { ProfitImpact } from '#page/solutions/records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { toneText, type Hue } from '#page/ui/look/tone.ts';
import type { StrategyBadge } from './strategy.ts';

/**
 * The step chain reads this table too, for the icon between two steps.
 */
export const WORKFLOW_MODES = {
  sequential: { label: '流水线', description: '步骤间传递结果，依次执行', icon: ArrowRight },
  parallel: { label: '并行合并', description: '多 Expert 同时执行，结果合并', icon: Split },
};

const PROFIT_IMPACT_DIMENSIONS = {
  revenue: { label: '增收', tone: 'good', icon: TrendingUp },
  cost_saving: { label: '降本', tone: 'info', icon: PiggyBank },
  loss_avoidance: { label: '避损', tone: 'warn', icon: Shield },
} as const;

/** Nearly every step has some of these, so only their icons take colour: the steps' names are what is read. */
function StepMark(props: { icon: LucideIcon; tone: Hue; children: ReactNode }) {
  return (
    <span className="inline-flex gap-1 text-caption text-muted">
      <props.icon aria-hidden className={`h-lh w-3 shrink-0 ${toneText[props.tone]}`} />
      {props.children}
    </span>
  );
}

/**
 * Takes badges from the front up to the limit; without one, slice returns the whole list. Keys
 * must be unique within a list.
 */
export function BadgeList({ badges, limit }: { badges: StrategyBadge[]; limit?: number }) {
  return badges.slice(0, limit).map(({ key, label, icon, tone }) => (
    <StepMark key={key} icon={icon} tone={tone}>
      {label}
    </StepMark>
  ));
}

export function WorkflowModeBadge({ mode }: { mode: string | undefined }) {
  // A missing or unknown mode shows as sequential.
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
  // An unknown dimension falls back to revenue, so it reads 增收 with the amount as given.
  const { label, tone, icon } =
    lookUp(PROFIT_IMPACT_DIMENSIONS, impact.dimension) ?? PROFIT_IMPACT_DIMENSIONS.revenue;
  return (
    <StepMark icon={icon} tone={tone}>
      {label}：{impact.amount}
    </StepMark>
  );
}
