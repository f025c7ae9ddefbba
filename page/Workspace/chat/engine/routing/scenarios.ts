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

const ASKS = /[?？吗嗎呢]|怎么|怎樣|如何|多少|什么|甚麼|哪|是否|能不能|要不要|帮我|幫我|^[请請]/;

/** A scenario has its expert ask for the facts: what is told then is no new question, whatever words it holds. */
export function isReplyToScenario(
  text: string,
  askedBefore: string[],
  solution: SolutionDefinition,
): boolean {
  const asks = (question: string) => ASKS.test(question) || Boolean(scenarioOf(question, solution));
  const last = askedBefore.findLast(asks);
  return !asks(text) && last !== undefined && scenarioOf(last, solution) !== undefined;
}
