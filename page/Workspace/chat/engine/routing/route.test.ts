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

test('a scenario is answered by the expert it names', () => {
  const solution = getSolution('insurance-operations')!;
  const question = `${solution.scenarios![0]!.prompt}\n\n📎 定损单.pdf`;
  expect(routeQueryToAgent(question, solution, 6).agent?.role).toBe('理赔顾问');
});

test.each<[solution: string, scenario: string, text: string, role: string]>([
  // What names another matter goes where that belongs, however it is said.
  ['oem-manufacturing', '研发费用', '审查这份租赁合同的违约条款', '企业法务'],
  ['oem-manufacturing', '研发费用', '给供应商发律师函，追讨违约金', '企业法务'],
  ['oem-manufacturing', '研发费用', '解读民法典第 585 条', '企业法务'],
  ['hk-finance-tax', '我公司今年的利得稅', '審查這份租約的違約條款', '香港法律顧問'],
  ['law-firm', '这个案子起诉', '计算月薪 3 万的个税和社保', '律所财务专家'],
  ['law-firm', '这个案子起诉', '做一笔电脑折旧的分录', '律所财务专家'],
  ['law-firm', '这个案子起诉', '算个税 30000', '律所财务专家'],
  ['hk-finance-tax', '請替新客戶', '做下季的現金流預測', '香港稅務顧問'],
  ['finance-tax-service', '重要性水平', '计算月薪 3 万的个税', '记账报税专家'],
  // What the scenario itself speaks of is no other matter.
  ['oem-manufacturing', '研发费用', '继续', '企业财务'],
  ['finance-tax-service', '重要性水平', '审计报告下个月要出', '审计分析专家'],
  ['oem-manufacturing', '工人受了工伤', '九级，没交社保', '企业法务'],
  ['labor-dispatch', '想和一名', '2021 年 3 月入职，月工资 8000', '劳动法专家'],
  // An answer goes on with facts, whatever they name.
  ['labor-dispatch', '想和一名', '2021年3月入职，月工资8000，绩效不合格', '劳动法专家'],
  ['labor-dispatch', '想和一名', '工资 6000，再加绩效 2000，已经申请了公积金补缴', '劳动法专家'],
  ['labor-dispatch', '想和一名', '税前 8000，入职三年，时不时旷工，绩效被扣过好几次', '劳动法专家'],
  ['finance-tax-service', '报表里有个指标', '毛利率从 28% 降到 19%，没换供应商', '审计分析专家'],
  ['labor-dispatch', '想和一名', '没有书面警告，绩效考核表有他签字', '劳动法专家'],
  ['labor-dispatch', '派遣员工的加班费', '加班 36 小时，工资 6000，绩效另发', '劳动法专家'],
  ['labor-dispatch', '想和一名', '月薪八千，来了两年半，绩效连续垫底', '劳动法专家'],
  ['law-firm', '这个案子起诉', '货款15万，有合同，有发票', '诉讼分析专家'],
  ['law-firm', '这个案子起诉', '有合同、发票和对账单', '诉讼分析专家'],
  ['law-firm', '这个案子起诉', '整理所有发票、合同', '律所财务专家'],
  // Behind 好的 begins what it is about; behind facts, what asks for something does.
  ['oem-manufacturing', '研发费用', '好的，谢谢！审查这份租赁合同的违约条款', '企业法务'],
  ['oem-manufacturing', '研发费用', '供应商晚了半个月，帮我起草一份违约金的律师函', '企业法务'],
  ['oem-manufacturing', '研发费用', '客户不付尾款，想发律师函起诉他', '企业法务'],
  ['oem-manufacturing', '研发费用', '供应商晚交货，违约金怎么算', '企业法务'],
  ['oem-manufacturing', '研发费用', '研发费 200 万，审查租赁合同的违约条款', '企业法务'],
  ['ecommerce-brand-service', '这场大促', '成交 40 万，给客服写几条话术', '电商客服专家'],
  ['ecommerce-brand-service', '这场大促', '成交 40 万，给客服写了几条话术', '增长营销专家'],
  ['finance-tax-service', '重要性水平', '生成本月的记账凭证，附件是发票', '记账报税专家'],
  ['law-firm', '这个案子起诉', '月薪30,000元的个税', '律所财务专家'],
  // One fact makes no answer of an order, whatever its verb is, nor do the facts that an order goes on with.
  ['smb-operations', '客户要求降价', '价格谈好了，开一张13%的发票', '企业财务专家'],
  ['labor-dispatch', '有一批', '客户退回了两个人，核算他们的经济补偿', '劳动法专家'],
  ['law-firm', '这个案子从立案', '客户同意收费方案了，准备起诉状', '诉讼分析专家'],
  ['investment-research', '现在该加仓', '茅台年报出来了，分析它的财报', '财务审计专家'],
  ['smb-operations', '客户要求降价', '谢谢老师，解读民法典的违约条款', '企业法务专家'],
  ['smb-operations', '客户要求降价', '好的，列一下没开的发票', '企业财务专家'],
  ['smb-operations', '想辞退', '太好了，开张发票，金额 3 万', '企业财务专家'],
  ['oem-manufacturing', '研发费用', '收到，供应商违约了', '企业法务'],
  ['labor-dispatch', '想和一名', '月薪 8000，来了三年，再核对他的个税', '薪酬财税专家'],
  ['labor-dispatch', '想和一名', '请按月薪 8000 算，来了三年，绩效不计', '劳动法专家'],
  ['smb-operations', '客户要求降价', '客户付款了，开个发票，6 万', '企业财务专家'],
  ['smb-operations', '客户要求降价', '毛利三成，回款准时，开了发票', '销售顾问'],
  // An order may be as short as 好的.
  ['labor-dispatch', '想和一名', '算个税，月薪3万，社保2000', '薪酬财税专家'],
  ['smb-operations', '想辞退一名', '好的，报价，100件，单价50', '销售顾问'],
])('in %s, after 「%s…」, 「%s」 goes to %s', (id, scenario, text, role) => {
  const solution = getSolution(id)!;
  const { prompt } = solution.scenarios!.find((one) => one.prompt.startsWith(scenario))!;
  const { agentIndex } = routeQueryToAgent(prompt, solution, 0);
  expect(routeQueryToAgent(text, solution, agentIndex, [prompt]).agent?.role).toBe(role);
});

test('what the expert has just asked for is no other matter either', () => {
  const solution = getSolution('oem-manufacturing')!;
  const { prompt } = solution.scenarios!.find((one) => one.prompt.startsWith('工人受了工伤'))!;
  const role = (text: string, answer: string) =>
    routeQueryToAgent(text, solution, 0, [prompt, answer]).agent?.role;
  const question = '开过发票的药费可以报销。\n\n他是否已经离职？';
  expect(role('九级，上个月离职了', question)).toBe('企业法务');
  expect(role('把发票整理成表', question)).toBe('企业财务');
  const list =
    '开过发票的药费可以报销。\n\n请告诉我：\n\n1. 伤残等级\n2. 薪酬和入职时间\n\n先不算绩效。';
  expect(role('薪酬 8000，入职三年', list)).toBe('企业法务');
  expect(role('做一张绩效表', list)).toBe('人力资源');
});

test('no word of the table was lost', () => {
  const weights = Object.values(DOMAIN_KEYWORD_WEIGHTS).flatMap((words) => Object.values(words));
  expect([weights.length, weights.reduce((sum, weight) => sum + weight)]).toEqual([155, 378.5]);
});
