import type { Scenario, SolutionDefinition } from '#page/solutions/records.ts';

/** The scenario whose ready question this is; names of files may follow it. */
const scenarioOf = (
  question: string,
  { scenarios = [] }: SolutionDefinition,
): Scenario | undefined => scenarios.find(({ prompt }) => question.startsWith(prompt));

/** The position of the agent who is named to answer a scenario's question, or -1. */
export function namedAgent(question: string, solution: SolutionDefinition): number {
  const scenario = scenarioOf(question, solution);
  if (!scenario) return -1;
  const { agentRole, expert } = scenario;
  const kind = expert?.split('.', 1)[0];
  return solution.agents.findIndex(({ id, role }) =>
    agentRole ? role === agentRole : id === kind,
  );
}

/** What an expert asks for: 是否已离职？, or 请告诉我： with the list below it. */
const REQUESTS = /^.*[?？请請].*(?:\n\s*(?:[-*] |\d).*)*/gm;

/**
 * What the expert of a scenario deals with there: what the expert handles anyway, and what the scenario and the last
 * answer ask for. Empty unless that expert is the active one.
 */
export function scenarioMatters(
  saidBefore: string[],
  activeIndex: number,
  solution: SolutionDefinition,
): string {
  const scenario = saidBefore.findLast((text) => scenarioOf(text, solution));
  if (!scenario || namedAgent(scenario, solution) !== activeIndex) return '';
  const { role, handles } = solution.agents[activeIndex]!;
  const requests = saidBefore.at(-1)!.match(REQUESTS) ?? [];
  return [role, handles, scenario, ...requests].join('\n');
}
