/*
 * Draws the page that stands in a conversation before its first question, wholly from one solution
 * definition and without state of its own. The scenarios are split by their ids into an ordered
 * chain and a group of quick ones, and both groups hand the prompt of the clicked chip to the
 * caller. Metrics and both scenario groups vanish when they are empty, while the team of agents is
 * drawn regardless. Widths follow the container and not the window, so the layout also fits a
 * narrow pane.
 */
import { ShieldCheck, TrendingUp, Wallet } from 'lucide-react';
import { useId, type ReactNode } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { cx } from '#page/ui/look/cx.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { holdClauses } from '#page/ui/format/index.ts';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { ScenarioChip } from './ScenarioChip.tsx';

/**
 * The generated id ties the section to its heading, so that it is announced by its title; being
 * generated, it stays unique with several parts on one page.
 */
function Part({ title, mark, children }: { title: string; mark?: ReactNode; children: ReactNode }) {
  const id = useId();
  return (
    <section aria-labelledby={id}>
      <h2 id={id} className="mb-2 flex items-center gap-2 font-strong">
        {title}
        {mark}
      </h2>
      {children}
    </section>
  );
}

/**
 * Matched to the metrics by position, not by meaning: reordering a solution's metrics moves the
 * texts but not the icons. From the fourth on, `TrendingUp` stands in.
 */
const metricIcons = [Wallet, TrendingUp, ShieldCheck];

/** So many characters stand in one line. */
const ONE_LINE = 60;

/**
 * The length of all texts together decides the layout: up to 60 characters they share three
 * columns, beyond that they wrap in two. Each text is also its key, so the metrics of one solution
 * have to differ.
 */
function Metrics({ metrics }: { metrics: string[] }) {
  return (
    <ul
      className={cx(
        'grid gap-x-6 gap-y-2 border-y border-line py-2.5 text-muted',
        metrics.join('').length > ONE_LINE
          ? '@xl:grid-cols-2'
          : '@xl:grid-cols-[repeat(3,auto)] @xl:justify-between',
      )}
    >
      {metrics.map((metric, index) => {
        const Icon = metricIcons[index] ?? TrendingUp;
        return (
          <li key={metric} className="flex gap-2">
            <Icon aria-hidden className="mt-0.5 text-faint" />
            {metric}
          </li>
        );
      })}
    </ul>
  );
}

interface SolutionWelcomeProps {
  solution: SolutionDefinition;
  /** Gets the question that the scenario stands for. */
  onScenarioClick: (prompt: string) => void;
}

/** Before the first question: whom the solution serves, what it is worth, and questions to begin with. */
export function SolutionWelcome({ solution, onScenarioClick }: SolutionWelcomeProps) {
  const { scenarios = [], profitMetrics, valueEquivalent, agents } = solution;
  // The prefix of the id is what puts a scenario into the chain, and the order in the solution is
  // the order of the arrows. Renaming such an id moves its chip to the quick ones.
  const chain = scenarios.filter(({ id }) => id.startsWith('pillar_'));
  // Taken as the remainder, so each scenario lands in exactly one of the two groups and none is
  // lost.
  const quick = scenarios.filter((scenario) => !chain.includes(scenario));
  return (
    <div className="@container m-auto w-full max-w-reading space-y-8 py-6">
      <header className="flex items-start gap-4">
        <span className="grid size-12 shrink-0 place-items-center rounded-panel bg-selected">
          <NamedIcon name={solution.icon} className="size-6 text-accent" />
        </span>
        <div className="min-w-0">
          <h1 className="text-figure font-strong">{solution.name}</h1>
          <p className="break-keep wrap-anywhere">{holdClauses(solution.tagline)}</p>
          {solution.entrepreneurPurpose && (
            <p className="text-caption text-muted">{solution.entrepreneurPurpose}</p>
          )}
        </div>
      </header>
      {profitMetrics.length > 0 && <Metrics metrics={profitMetrics} />}
      {chain.length > 0 && (
        <Part title="决策链">
          <div className="flex flex-wrap gap-2">
            {chain.map((scenario, index) => (
              <div
                key={scenario.id}
                className="grid basis-full grid-cols-[minmax(0,1fr)_1rem] items-center gap-2 @xl:basis-[calc(50%-0.25rem)]"
              >
                <ScenarioChip
                  scenario={scenario}
                  onClick={() => onScenarioClick(scenario.prompt)}
                />
                {index < chain.length - 1 && (
                  <span aria-hidden className="text-faint">
                    →
                  </span>
                )}
              </div>
            ))}
          </div>
        </Part>
      )}
      {quick.length > 0 && (
        <Part title="快捷场景">
          <div className="grid gap-2 @md:grid-cols-2">
            {quick.map((scenario) => (
              <ScenarioChip
                key={scenario.id}
                scenario={scenario}
                onClick={() => onScenarioClick(scenario.prompt)}
              />
            ))}
          </div>
        </Part>
      )}
      <Part
        title="AI 专家团队"
        mark={
          valueEquivalent && (
            <Badge>
              {valueEquivalent.humanHours}小时→{valueEquivalent.kivMinutes}分钟
            </Badge>
          )
        }
      >
        <ul className="grid grid-cols-[auto_1fr] gap-x-2 gap-y-1">
          {agents.map(({ role, handles }) => (
            <li key={role} className="col-span-2 grid grid-cols-subgrid items-baseline">
              {role}
              <span className="text-caption text-muted">· {handles}</span>
            </li>
          ))}
        </ul>
      </Part>
    </div>
  );
}
