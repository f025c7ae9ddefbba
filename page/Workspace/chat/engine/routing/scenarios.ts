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

const ASKS = new RegExp(
  [
    '[?？吗嗎呢]|怎么|怎麼|怎樣|如何|多少|幾多|什么|甚麼|哪|是否|能不能|要不要|帮我|幫我|^[请請]',
    // 折旧几年 asks; 十几天, 好几年 and 几天前 tell.
    '(?<![十好这這近过過])[几幾](?:年|天|号|號|钱|錢|倍|成|个点|個點|个月|個月)(?![前来來后後])',
    // A task at the beginning: 计算月薪 3 万的个税. 算上利息 and 查勘员说 tell something.
    '^(?:先|再|麻烦|麻煩|给我|給我)?(?:计算|計算|算(?:一?下|出|算)|起草|草拟|草擬|拟一|擬一|写[一份封]|寫[一份封]|查(?:一?下|询|詢|找)|列(?:出|一下)|整理|生成|分析|比较|比較|对比|對比|翻译|翻譯|总结|總結|导出|導出|制作|製作)',
  ].join('|'),
);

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
