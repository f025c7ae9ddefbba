import { expect, test } from 'vitest';
import { makeAgent, type AgentDescriptor, type AgentKind } from '#page/service/agents.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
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
  // The preferred trade says nothing here, so nobody is held back.
  ['辞退补偿和加班', ['hr', 'sales'], 1, 0],
  // Of two equals the first one answers, of two of a kind as well.
  ['合同违约', ['legal', 'finance', 'legal'], 2, 0],
  ['今天天气怎么样', ['finance', 'legal'], 1, 1],
  ['', ['finance', 'legal'], 1, 1],
  ['合同违约', ['finance'], 0, 0],
  ['录音转写', ['finance', 'transcribe'], 0, 0],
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

test('no word of the table was lost', () => {
  const weights = Object.values(DOMAIN_KEYWORD_WEIGHTS).flatMap((words) => Object.values(words));
  expect([weights.length, weights.reduce((sum, weight) => sum + weight)]).toEqual([155, 378.5]);
});
