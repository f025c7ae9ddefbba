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

/** 薪酬 300 万: the word before an amount says what it is, and names no matter. */
const AMOUNTS =
  /[^\s,，。;；、]{1,4}\s*\d[\d,.]{0,20}\s*[百千万萬亿億]*(?:[美港]?元|%)?(?=\s*(?:[,，。;；、\n]|$))/g;

/** 是否已离职？ */
const questionsIn = (text: string): string[] =>
  text.split(/(?<=[。！!？?\n])/).filter((sentence) => /[？?]$/.test(sentence));

/**
 * Whether a word of another expert's names another matter. After a scenario it doesn't where its expert handles that as
 * well, where the scenario or the expert has asked about it, or where it stands before an amount.
 */
export function otherMatters(
  question: string,
  saidBefore: string[],
  activeIndex: number,
  solution: SolutionDefinition,
): (word: string) => boolean {
  const scenario = saidBefore.findLast((text) => scenarioOf(text, solution));
  if (!scenario || namedAgent(scenario, solution) !== activeIndex) return () => true;
  const { role, handles } = solution.agents[activeIndex]!;
  const known = [role, handles, scenario, ...questionsIn(saidBefore.at(-1)!)].join('\n');
  const told = question.replaceAll(AMOUNTS, ' ');
  return (word) => told.includes(word) && !known.includes(word);
}
