/*
 * Shows one scored target as a card: grade and company name, the total out of 100, a grid with one
 * bar per dimension, the verdict and, if the record is marked ready, a push button. The component
 * fetches and stores nothing; it renders the scorecard it is given and reports closing and pushing
 * through callbacks, so its parent decides when the card goes away. A score may be a dash instead
 * of a number, so the grid prints it as it stands and converts it only for the bar.
 */
import {
  ArrowRight,
  Database,
  Merge,
  Puzzle,
  Sparkles,
  TrendingDown,
  Users,
  X,
} from 'lucide-react';
import { useEffect, useRef } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { toNumber } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import type { ScoutScorecard } from './api.ts';
import { GRADE_BADGE_STYLES } from './tables.ts';

/**
 * The maxima add up to 100, four of 20 and two of 10, matching the fixed "/ 100" beside the total.
 * A score of 15 out of 20 fills its bar to 100 * 15 / 20 = 75 percent. `as const` keeps each field
 * name literal, so that indexing the scorecard with it type-checks.
 */
const DIMENSIONS = [
  { label: '衰退度', field: 'd1_decline', most: 20, icon: TrendingDown },
  { label: '客户', field: 'd2_clients', most: 20, icon: Users },
  { label: 'AI潜力', field: 'd3_ai_potential', most: 20, icon: Sparkles },
  { label: '契合度', field: 'd4_solution_fit', most: 20, icon: Puzzle },
  { label: '数据', field: 'd5_data_assets', most: 10, icon: Database },
  { label: '整合', field: 'd6_integration', most: 10, icon: Merge },
] as const;

interface TargetScorecardProps {
  /**
   * The service's answer may lack a scorecard, so the parent has to rule that out before
   * rendering.
   */
  scorecard: NonNullable<ScoutScorecard['scorecard']>;
  pushing: boolean;
  onDismiss: () => void;
  onRollup: () => void;
}

export function TargetScorecard({ scorecard, pushing, onDismiss, onRollup }: TargetScorecardProps) {
  // The form's button stands far below it.
  const card = useRef<HTMLElement>(null);
  // The empty dependency list makes this run once per mount. A new scorecard handed to a card that
  // is already mounted does not scroll the page again.
  useEffect(() => {
    card.current?.scrollIntoView({ block: 'center' });
  }, []);
  return (
    <Card>
      <section ref={card} aria-label="评分卡" className="space-y-4">
        <div className="flex items-center gap-2">
          <StateBadge looks={GRADE_BADGE_STYLES} state={scorecard.grade} />
          <h2 className="flex-1 truncate font-strong">{scorecard.company_name}</h2>
          <p className="whitespace-nowrap text-muted tabular-nums">
            <span className="text-figure font-strong text-fg">{scorecard.total_score}</span> / 100
          </p>
          <IconButton size="small" icon={X} label="关闭" onClick={onDismiss} />
        </div>
        <div className="grid grid-cols-[repeat(auto-fit,minmax(5rem,1fr))] gap-4">
          {DIMENSIONS.map(({ label, field, most, icon: Icon }) => (
            <div key={field} className="space-y-1">
              <p className="flex items-center gap-1 text-caption text-muted">
                <Icon aria-hidden className="size-3.5" />
                {label}
              </p>
              <p className="tabular-nums">
                {scorecard[field]}
                <span className="text-caption text-muted">/{most}</span>
              </p>
              <Progress
                tone="info"
                label={label}
                percent={(100 * toNumber(scorecard[field])) / most}
              />
            </div>
          ))}
        </div>
        <p className="wrap-anywhere text-muted">{scorecard.verdict}</p>
        {scorecard.rollup_ready && (
          <Button look="primary" busy={pushing} onClick={onRollup}>
            推送到整合打包批量导入 <ArrowRight aria-hidden />
          </Button>
        )}
      </section>
    </Card>
  );
}
