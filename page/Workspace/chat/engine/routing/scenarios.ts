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

/** The comma in 30,000 ends none. */
const CLAUSE_ENDS = /[，；。！;!\n]|[,.](?!\d)|(?<!\d)[,.]/;

/** 好的, 谢谢你, 另外 */
const OPENING =
  /^(?:(?:[好行嗯对對]|OK|[谢謝]{2}|多[谢謝]|唔該|辛苦|麻[烦煩]|明白|收到|知道|可以|[没沒][问問][题題]|另外|[还還]有)[的了你您]*\s*)*$/i;

/**
 * 帮我算, 请审查, 再写一份, 改一下, 想起诉, 给客服写话术; but 申请仲裁, 再加 500, 问了一下, 给客服写过话术 and
 * 公司想辞退他 tell something.
 */
const ASKS_FOR_SOMETHING =
  /[帮幫替]我|(?<!申)[请請](?![了过過咗假])|^再(?![加过過有次])|起草|[写寫做發发拟擬](?:一(?!次)|[个個份封])|(?<![了过過])一下|(?:^|便)把(?!.*了)|(?:^|先|便|忙)(?:[给給].{1,5})?(?:[计計]?算|[写寫]|生成|整理|[审審]查)(?![上下工的在明了过過])|^我?[们們]?想[发發写寫起]/;

const QUESTION =
  /[?？吗嗎谁誰哪]|怎[么麼样樣]|如何|多[少久]|[几幾][多时時]|(?<![没沒])[什甚][么麼]|是否|([^时時动動来來])[不没沒]\1|[呢不没沒]$/;

/** An answer may begin with its first figure: 税前 8000, 毛利率从 28% 降到 19%. */
const FIGURE = /\d[%％\s万萬亿億元]*$/;

/**
 * Where a text may turn to another matter, for an answer to an expert goes on with facts: in its first clause, behind
 * 好的 and the like, and in each that asks for something; anywhere in a question.
 */
export function withoutFacts(text: string): string {
  if (QUESTION.test(text)) return text;
  const clauses = text
    .split(CLAUSE_ENDS)
    .map((clause) => clause.trim())
    .filter((clause) => !OPENING.test(clause));
  const first = clauses.length > 1 && FIGURE.test(clauses[0]!) ? -1 : 0;
  return clauses.filter((clause, at) => at === first || ASKS_FOR_SOMETHING.test(clause)).join('\n');
}
