/*
 * Picks the calculators out of the solution's tools and offers each as a chip that leads to that
 * tool.
 */
import type { ReactNode } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { toTool } from '#page/Workspace/shared/navigation/targets.ts';
import { CalculatorChip } from './CalculatorChip.tsx';

interface CalculatorQuickActionsProps {
  solution: SolutionDefinition;
  /** For a solution without calculators. */
  fallback?: ReactNode;
}

export function CalculatorQuickActions({ solution, fallback }: CalculatorQuickActionsProps) {
  const chips = solution.tools
    .filter(({ type }) => type === 'calculator')
    .map(({ id, name, icon }) => (
      <CalculatorChip key={id} label={name} icon={icon} onClick={toTool(id)} />
    ));
  // The length has to be tested, because an empty array is truthy and would keep the fallback from
  // showing.
  return <div className="flex flex-wrap gap-2">{chips.length > 0 ? chips : fallback}</div>;
}
