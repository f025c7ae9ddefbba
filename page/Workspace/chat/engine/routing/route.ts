import type { AgentKind } from '#bridge/records/agents.ts';
import type { AgentDescriptor } from '#page/service/agents.ts';
import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { INTERVIEW_GRAPH_INSTRUCTION, isInterviewGraphQuery } from './interviews.ts';
import { DOMAIN_KEYWORD_WEIGHTS } from './keywords.ts';
import { namedAgent, scenarioMatters, withoutFacts } from './scenarios.ts';

export interface RoutingDecision {
  /** Absent when the solution has no agent at this position. */
  agent?: AgentDescriptor;
  /** Position in the solution's agents. */
  agentIndex: number;
  /** Another agent than the active one was chosen. */
  autoRouted: boolean;
  domainIntent?: 'interview-graph';
  /** Goes before the question. */
  domainInstruction?: string;
}

interface ConflictRule {
  triggers: string[];
  prefer: AgentKind;
  over: AgentKind;
}

/** Where two trades share their words. */
const ROUTING_CONFLICT_RULES: ConflictRule[] = [
  { triggers: ['劳动', '补偿', '辞退', '仲裁'], prefer: 'legal', over: 'hr' },
  { triggers: ['社保', '公积金', '缴纳比例'], prefer: 'hr', over: 'finance' },
  { triggers: ['利润', '营收', '税'], prefer: 'finance', over: 'invest' },
];

const CONFIDENCE_NEEDED = 0.3;
/** So much of a trade's words in one question is certainty. */
const CERTAIN_SHARE = 0.12;

const sum = (weights: number[]) => weights.reduce((total, weight) => total + weight, 0);

/** Every trade speaks of its clients: alone, the word doesn't tell who should answer. */
const SAYS_NOTHING_ALONE = '客户';

const wordsOf = (kind: AgentKind) => Object.entries(DOMAIN_KEYWORD_WEIGHTS[kind] ?? {});

const scoreOf = (kind: AgentKind, question: string): number =>
  sum(wordsOf(kind).map(([word, weight]) => (question.includes(word) ? weight : 0)));

const confidenceOf = (kind: AgentKind, score: number): number =>
  Math.min(1, score / (CERTAIN_SHARE * sum(wordsOf(kind).map(([, weight]) => weight))));

const CUSTOMER_SAYS =
  /(?:客户|顾客|买家|客人|业主|消费者|用户)(?:说|问|要|想|嫌|催|骂|抱怨|不满|威胁)/;
const HOW_TO_REPLY = /(?:怎么|怎样|如何)(?:回|答|安抚|解释)/;

/** 客户说瓶子碎了，怎么回复. Not one pattern, which a long record of a customer's messages would keep busy. */
const asksWhatToReply = (question: string): boolean => {
  const said = question.search(CUSTOMER_SAYS);
  return said !== -1 && HOW_TO_REPLY.test(question.slice(said));
};

/** The characters of the table's lawyers and accountants, each after the one that Hong Kong writes. */
const TRADITIONAL =
  '稅税財财務务報报潤润營营會会計计資资產产負负債债審审個个業业發发記记賬账帳账納纳舊旧險险訴诉訟讼規规師师賠赔償偿違违約约權权勞劳動动經经濟济補补辭辞離离繼继傷伤僱雇現现錄录';

const simplified = (character: string): string => {
  const at = TRADITIONAL.indexOf(character);
  return at % 2 === 0 ? TRADITIONAL[at + 1]! : character;
};

/** It knows 增值税 as VAT only. */
const inTheTablesWords = (text: string): string =>
  text.replaceAll(/\p{Script=Han}/gu, simplified).replaceAll('增值税', '增值税 VAT');

/**
 * Chooses who answers: whom a scenario names, or the active agent, unless another one fits the question clearly better.
 * `saidBefore` is the conversation so far.
 */
export function routeQueryToAgent(
  typed: string,
  solution: SolutionDefinition,
  activeIndex: number,
  saidBefore: string[] = [],
): RoutingDecision {
  const question = inTheTablesWords(asksWhatToReply(typed) ? `${typed}\n客服` : typed);
  const { agents } = solution;
  const choose = (agentIndex: number): RoutingDecision => ({
    agent: agents[agentIndex],
    agentIndex,
    autoRouted: agentIndex !== activeIndex,
  });
  const stay = choose(activeIndex);
  if (!question || agents.length < 2) return stay;

  const named = namedAgent(typed, solution);
  if (named >= 0) return choose(named);

  if (hasTab(solution, 'interview-graph') && isInterviewGraphQuery(question)) {
    const investor = agents.findIndex(({ id }) => id === 'invest');
    return {
      ...choose(investor < 0 ? activeIndex : investor),
      domainIntent: 'interview-graph',
      domainInstruction: INTERVIEW_GRAPH_INSTRUCTION,
    };
  }

  // After a scenario, a word that belongs to it names no other matter, nor does one among the facts.
  const matters = inTheTablesWords(scenarioMatters(saidBefore, activeIndex, solution));
  const isMeant = (kind: AgentKind, index: number): boolean => {
    const isOther = matters !== '' && index !== activeIndex;
    const text = isOther ? withoutFacts(question) : question;
    return wordsOf(kind).some(
      ([word]) =>
        word !== SAYS_NOTHING_ALONE && text.includes(word) && !(isOther && matters.includes(word)),
    );
  };
  const candidates = agents
    .map(({ id }, index) => ({ kind: id, index, score: scoreOf(id, question) }))
    .filter(({ kind, index }) => isMeant(kind, index));
  for (const { triggers, prefer, over } of ROUTING_CONFLICT_RULES) {
    if (triggers.filter((word) => question.includes(word)).length < 2) continue;
    if (!candidates.some(({ kind }) => kind === prefer)) continue;
    const rival = candidates.find(({ kind }) => kind === over);
    if (rival) rival.score /= 2;
  }

  const [best] = candidates.toSorted((a, b) => b.score - a.score);
  return best && confidenceOf(best.kind, best.score) >= CONFIDENCE_NEEDED
    ? choose(best.index)
    : stay;
}
