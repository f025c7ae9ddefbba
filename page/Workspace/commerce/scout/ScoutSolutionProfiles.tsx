/*
 * Lists the ideal targets as a grid of cards sorted by rollup priority, each with a button that
 * starts an intake for its solution. The profiles come as a record keyed by solution id. That key
 * is what `onPick` reports, and it is displayed when a profile has no name. Without profiles an
 * empty state replaces the whole section.
 */
import { ArrowRight, Radar } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ScoutSolutionProfile } from './api.ts';
import { GRADE_BADGE_STYLES } from './tables.ts';

/** An unknown priority comes first. */
const placeOf = ({ rollup_priority }: ScoutSolutionProfile) =>
  ['S', 'A', 'B', 'C'].indexOf(rollup_priority);

interface ScoutSolutionProfilesProps {
  profiles: Record<string, ScoutSolutionProfile>;
  onPick: (solution: string) => void;
}

/**
 * Assets are keyed by index because nothing rules out the same text twice in a profile.
 */
export function ScoutSolutionProfiles({ profiles, onPick }: ScoutSolutionProfilesProps) {
  // Priorities B, S, an unknown one and B again have the places 2, 0, -1 and 2, which sorts them
  // as unknown, S, B, B. The sort is stable, so profiles of equal priority keep the record's
  // order.
  const sorted = Object.entries(profiles).toSorted(([, a], [, b]) => placeOf(a) - placeOf(b));
  if (sorted.length === 0) return <EmptyState icon={Radar} title="暂无标的画像" />;
  return (
    <Section title="11 个行业方案理想收购标的">
      <div className="grid grid-cols-[repeat(auto-fill,minmax(20rem,1fr))] gap-4">
        {sorted.map(([id, profile]) => (
          <Card key={id}>
            <div className="flex items-center gap-2">
              <StateBadge looks={GRADE_BADGE_STYLES} state={profile.rollup_priority} />
              <h3 className="flex-1 truncate font-strong">{profile.solution_name || id}</h3>
              <Button size="small" look="quiet" onClick={() => onPick(id)}>
                录入标的 <ArrowRight aria-hidden className="size-3.5" />
              </Button>
            </div>
            <p className="mt-1 wrap-anywhere">{profile.ideal_target}</p>
            <p className="mt-1 text-caption text-muted">
              客户 {profile.client_range} · 估值 {profile.valuation_range_wan} 万 ·{' '}
              {profile.valuation_multiple}
            </p>
            <p className="mt-2 flex flex-wrap gap-1">
              {profile.key_assets.map((asset, index) => (
                <Badge key={index}>{asset}</Badge>
              ))}
            </p>
          </Card>
        ))}
      </div>
    </Section>
  );
}
