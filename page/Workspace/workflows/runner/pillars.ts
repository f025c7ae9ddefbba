import type { Scenario, SolutionDefinition } from '#page/solutions/records.ts';

/** The four questions of an investment decision, in the order in which they are asked. */
const PILLAR_ORDER = ['pillar_macro', 'pillar_hotspot', 'pillar_stock', 'pillar_operation'];

export const isPillar = ({ id }: Scenario): boolean => id.startsWith('pillar_');

export function nextPillar(solution: SolutionDefinition, scenario: Scenario): Scenario | undefined {
  const place = PILLAR_ORDER.indexOf(scenario.id);
  return place < 0
    ? undefined
    : solution.scenarios?.find(({ id }) => id === PILLAR_ORDER[place + 1]);
}
