import type { AgentKind } from '#bridge/records/agents.ts';
import { expect, test } from 'vitest';
import { makeAgent, type AgentDescriptor } from '#page/service/agents.ts';
import { getSolution, type SolutionDefinition } from '#page/solutions/index.ts';
import { DOMAIN_KEYWORD_WEIGHTS } from './keywords.ts';
import { routeQueryToAgent } from './route.ts';

const route = (question: string, kinds: AgentKind[], active = 0, hasInterviews = false) => {
  const agents = kinds.map((kind) => makeAgent(kind, 0, kind, '')) as [AgentDescriptor];
  return routeQueryToAgent(
    question,
    {
      agents,
      enabledTabs: hasInterviews ? ['interview-graph'] : [],
    } as Partial<SolutionDefinition> as SolutionDefinition,
    active,
  );
};

test.each<[question: string, kinds: AgentKind[], active: number, chosen: number]>([
  ['劳动仲裁怎么申请', ['finance', 'legal'], 0, 1],
  // Too little to take a question away from the active agent.
  ['利润', ['finance', 'legal'], 1, 1],
  // Both trades know the word; the rule gives it to the one that mostly deals with it.
  ['公司社保和公积金缴纳比例', ['finance', 'hr'], 0, 1],
  ['利润和营收的税', ['invest', 'finance'], 0, 1],
  ['保费收入的增值税', ['insurance_cs', 'finance'], 0, 1],
  // The preferred trade says nothing here, so nobody is held back.
  ['辞退补偿和加班', ['hr', 'sales'], 1, 0],
  // Of two equals the first one answers, of two of a kind as well.
  ['合同违约', ['legal', 'finance', 'legal'], 2, 0],
  ['今天天气怎么样', ['finance', 'legal'], 1, 1],
  ['', ['finance', 'legal'], 1, 1],
  ['合同违约', ['finance'], 0, 0],
  ['录音转写', ['finance', 'transcribe'], 0, 0],
  // Everybody has clients: the word alone takes no question away, though it counts with others.
  ['客户追尾全责，能赔多少', ['insurance_cs', 'sales'], 0, 0],
  ['客户要报价', ['insurance_cs', 'sales'], 0, 1],
  ['客户说瓶子碎了划破手，要退一赔三，怎么回复？', ['finance', 'cs'], 0, 1],
  ['客户问诉讼费多少，怎么回复', ['finance', 'cs', 'legal'], 0, 2],
  ['业主嫌楼上漏水没人管，该怎么回', ['finance', 'cs'], 0, 1],
  ['税务局问我们的客户是谁，怎么回复', ['finance', 'cs'], 0, 0],
])('%s among %j with %i active goes to %i', (question, kinds, active, chosen) => {
  expect(route(question, kinds, active)).toMatchObject({
    agentIndex: chosen,
    agent: { id: kinds[chosen] },
    autoRouted: chosen !== active,
  });
});

test('a rule holds back only the first agent of a trade', () => {
  const question = '社保和公积金缴纳比例，税';
  expect(route(question, ['finance', 'finance', 'hr'], 0).agentIndex).toBe(1);
});

test.each([
  ['这期播客访谈了哪些嘉宾', true],
  ['YouTube Episode 主题', true],
  ['you tube 嘉宾', true],
  ['播客怎么剪辑', false],
])('who speaks of what in interviews is the investor’s business: %s', (question, isInterview) => {
  const decision = route(question, ['finance', 'invest'], 0, true);
  expect(decision.domainIntent === 'interview-graph').toBe(isInterview);
  expect(decision.agentIndex).toBe(isInterview ? 1 : 0);
  expect(route(question, ['finance', 'invest'], 0).domainIntent).toBeUndefined();
  // Already there: nothing is switched, the instruction goes along all the same.
  const there = route(question, ['finance', 'invest'], 1, true);
  expect([there.autoRouted, Boolean(there.domainInstruction)]).toEqual([false, isInterview]);
});

test('the facts that a scenario asks for go to its expert, the next question to whom it concerns', () => {
  const solution = getSolution('insurance-operations')!;
  const [claim] = solution.scenarios!;
  const role = (text: string, before: string[], active = 0) =>
    routeQueryToAgent(text, solution, active, before).agent?.role;
  expect(role(`${claim!.prompt}\n\n📎 定损单.pdf`, [], 6)).toBe('理赔顾问');
  const facts = '修理厂报价 4200 元，合同上写的是三者险';
  expect(role(facts, [claim!.prompt])).toBe('理赔顾问');
  expect(role('对方报价 3500 元', [claim!.prompt, facts])).toBe('理赔顾问');
  expect(role('佣金要交多少税', [claim!.prompt, facts])).toBe('保费财税专家');
  expect(role('计算佣金的个税', [claim!.prompt, facts])).toBe('保费财税专家');
  expect(role('佣金 3 万，个税单独列出', [claim!.prompt, facts])).toBe('保费财税专家');
  expect(role('算上施救费 300 元，税额另计', [claim!.prompt, facts])).toBe('理赔顾问');
  expect(role(facts, ['团险怎么报价', claim!.prompt, '佣金要交多少税'])).toBe('团险销售顾问');
});

test('a task in another trade ends a scenario', () => {
  const solution = getSolution('law-firm')!;
  const { prompt } = solution.scenarios![0]!;
  const role = (text: string) => routeQueryToAgent(text, solution, 0, [prompt]).agent?.role;
  expect(role('计算月薪 3 万的个税和社保')).toBe('律所财务专家');
  expect(role('办公电脑折旧几年')).toBe('律所财务专家');
  expect(role('合同签了好几年，几天前对方开了发票')).toBe('诉讼分析专家');
  expect(role('月薪 8000，工作 3 年，公司没交社保')).toBe('诉讼分析专家');
});

test('no word of the table was lost', () => {
  const weights = Object.values(DOMAIN_KEYWORD_WEIGHTS).flatMap((words) => Object.values(words));
  expect([weights.length, weights.reduce((sum, weight) => sum + weight)]).toEqual([155, 378.5]);
});
