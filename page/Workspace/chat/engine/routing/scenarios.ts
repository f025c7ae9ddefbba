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

/** 违约金怎么算, 能不能抵扣; but 时不时旷工 and 没什么问题 tell something. */
const QUESTION =
  /[?？吗嗎谁誰哪怎]|如何|多[少久]|(?<![没沒])[什甚][么麼]|是否|([^时時动])[不没沒]\1|[没沒]$/;

/** 请审查, 写一份; but 申请仲裁, 再加绩效 and 写了话术 tell something. */
const ORDER = /(?:[帮幫]我|(?<!申)[请請]|起草|^(?:再(?!加)|计?算|[写寫审做把开開]))(?![了过過])/;

/** 3 万, 两年半; but 写一份 counts nothing. */
const FIGURE = /[\d二两兩三四五六七八九十百千万萬半]/;

/** 没签协议, 投诉过两次, 毛利率 35%; but 列出没开的发票 asks for something. */
const FACT = new RegExp(`[没沒不有了过過已是](?!.*的)|${FIGURE.source}\\s?\\D?$`);

/** 有合同、发票和对账单; but 有增值税、所得税要申报 asks for something. */
const LISTED = /^有[^要]*、[^要]*$/;

/**
 * Where a text may turn to another matter: anywhere, unless it lists figures or ends in a fact, as an answer to an expert
 * does. That one does so only in its first clause, behind 好的 and the like, and in each that asks for something.
 */
export function withoutFacts(text: string): string {
  const clauses = text.split(CLAUSE_ENDS).map((clause) => clause.trim());
  const begin = clauses.findIndex((clause) => clause.length > 3 || FIGURE.test(clause));
  const told = clauses.slice(begin).filter(Boolean);
  const figures = told.slice(0, -1).filter((clause) => FIGURE.test(clause));
  const last = told.at(-1) ?? '';
  const isAnswer =
    figures.length > 1 || (FACT.test(last) && (told.length > 1 || LISTED.test(last)));
  if (!isAnswer || QUESTION.test(text)) return text;
  const turns = (clause: string, at: number) =>
    ORDER.test(clause) || (at <= begin && !FACT.test(clause));
  return clauses.filter(turns).join('\n');
}
