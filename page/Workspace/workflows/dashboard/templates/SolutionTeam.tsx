/*
 * Draws the part of the overview that rests on the solution's own definition: its profit metrics,
 * its experts and up to six shortcut scenarios. The data comes in as one prop and no request is
 * made. Each section but the experts is left out when its list is empty. A scenario tile only
 * switches the workspace to the workflows tab; it doesn't pass on which scenario was clicked.
 */
import { Coins, Shield, Timer, Zap } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { TileButton } from '#page/ui/actions/TileButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row, SideBySide } from '../layout.tsx';

/**
 * Matched to the metrics by position, not by meaning: the first gets Coins, the second Zap, and
 * from the third on the Shield fallback applies.
 */
const METRIC_ICONS = [Coins, Zap];

function ProfitMetrics({ solution }: { solution: SolutionDefinition }) {
  // The comparison of human hours with machine minutes is optional and stands as the last row,
  // below the metrics.
  const { profitMetrics, valueEquivalent } = solution;
  return (
    <Section title="利润指标">
      <Rows>
        {profitMetrics.map((metric, index) => {
          // The metric text is also the row's key, so the texts have to differ within one
          // solution.
          const Icon = METRIC_ICONS[index] ?? Shield;
          return (
            <li key={metric} className="flex gap-3 px-3 py-2">
              <Icon aria-hidden className="mt-0.5 text-muted" />
              {metric}
            </li>
          );
        })}
        {valueEquivalent && (
          <li className="flex items-center gap-3 px-3 py-2">
            <Timer aria-hidden className="text-muted" />
            <span className="flex-1">
              人工 <span className="font-strong">{valueEquivalent.humanHours}h</span> → KIV{' '}
              <span className="font-strong">{valueEquivalent.kivMinutes}min</span>
            </span>
            <Badge tone="good">{valueEquivalent.acceleration}</Badge>
          </li>
        )}
      </Rows>
    </Section>
  );
}

/** What the solution says of itself: it needs no engine. */
export function SolutionTeam({ solution }: { solution: SolutionDefinition }) {
  // Scenarios may be missing from a definition; the empty default lets the length check below work
  // without a special case.
  const { profitMetrics, agents, scenarios = [] } = solution;
  return (
    <>
      <SideBySide>
        {profitMetrics.length > 0 && <ProfitMetrics solution={solution} />}
        <Section title="AI 专家状态">
          <Rows>
            {agents.map(({ id, role, handles }) => (
              <Row key={`${id}/${role}`} title={role} note={handles} />
            ))}
          </Rows>
        </Section>
      </SideBySide>
      {scenarios.length > 0 && (
        <Section title="快捷场景">
          <div className="grid grid-cols-3 gap-2">
            {scenarios.slice(0, 6).map(({ id, icon, label }) => (
              <TileButton
                key={id}
                sign={icon}
                label={label}
                onClick={() => WorkspaceNavStore.getState().setActiveTab('workflows')}
              />
            ))}
          </div>
        </Section>
      )}
    </>
  );
}
