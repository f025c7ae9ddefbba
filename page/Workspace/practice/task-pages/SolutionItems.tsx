/*
 * Picks from a solution the workflows, calculators and scenarios that a task names by id, and
 * renders a section for each kind that has matches. Workflows start through the navigation store,
 * while calculators and scenarios get their click handlers from `toTool` and `toQuestion`. The one
 * piece of local state is which workflow is open.
 */
import { useState } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { TileButton, TileGrid } from '#page/ui/actions/TileButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { shorten } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toQuestion, toTool } from '../../shared/navigation/targets.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { CalculatorChip } from '../today/parts/CalculatorChip.tsx';
import type { TaskPageDefinition } from './definitions/records.ts';
import { WorkflowStepsCard } from './WorkflowStepsCard.tsx';

/**
 * Filtering the items keeps their order, whatever the order of the ids: items a, b, c with ids c,
 * a give a, c. An id that the solution lacks is passed over without an error, so a misspelt one
 * just leaves its entry off the page.
 */
const named = <Item extends { id: string }>(items: Item[], ids: string[]) =>
  items.filter(({ id }) => ids.includes(id));

/** The cut is shown: it may fall inside a figure. */

interface SolutionItemsProps {
  solution: SolutionDefinition;
  task: TaskPageDefinition;
  /**
   * Absent means simplified Chinese; being set is what switches the titles.
   */
  locale?: 'hk';
}

/** The workflows, calculators and scenarios that the solution has for a task, in its own order. */
export function SolutionItems({ solution, task, locale }: SolutionItemsProps) {
  // Holding a single id means that opening one workflow closes another; undefined means none is
  // open.
  const [expanded, setExpanded] = useState<string>();
  const workflows = named(solution.workflows, task.workflowIds);
  const tools = named(solution.tools, task.toolIds);
  // A solution may have no scenarios at all, unlike workflows and tools, which are read directly.
  const scenarios = named(solution.scenarios ?? [], task.scenarioIds);
  // Toggling the open card sets undefined and so closes it. The profit badge is shortened to 20,
  // so the full amount stays available as the title around it.
  return (
    <>
      {workflows.length > 0 && (
        <Section title="完整流程">
          <Card flush>
            <div className="divide-y divide-line">
              {workflows.map((workflow) => (
                <WorkflowStepsCard
                  key={workflow.id}
                  workflow={workflow}
                  locale={locale}
                  expanded={workflow.id === expanded}
                  onToggle={() => setExpanded(workflow.id === expanded ? undefined : workflow.id)}
                  onStart={() => WorkspaceNavStore.getState().navigateToWorkflow(workflow.id)}
                />
              ))}
            </div>
          </Card>
        </Section>
      )}
      {tools.length > 0 && (
        <Section title={locale ? '計算器' : '计算器'}>
          <div className="flex flex-wrap gap-2">
            {tools.map(({ id, icon, name }) => (
              <CalculatorChip key={id} icon={icon} label={name} onClick={toTool(id)} />
            ))}
          </div>
        </Section>
      )}
      {scenarios.length > 0 && (
        <Section title={locale ? '常用場景' : '常用场景'}>
          <TileGrid columns={1}>
            {scenarios.map(({ id, icon, label, expectedOutcome, profitImpact, prompt }) => (
              <TileButton
                key={id}
                sign={icon}
                label={label}
                note={expectedOutcome}
                aside={
                  profitImpact && (
                    <span title={profitImpact.amount} className="flex">
                      <Badge tone="good">{shorten(profitImpact.amount, 20)}</Badge>
                    </span>
                  )
                }
                arrow
                onClick={toQuestion(prompt)}
              />
            ))}
          </TileGrid>
        </Section>
      )}
    </>
  );
}
