import { isCalculator } from '#bridge/calculators/index.ts';
import type { IntentResult, MetaIntent } from '#bridge/records/inference.ts';
import { simplified } from '../../support/values/simplified.ts';
import { INTENT_RULES, type IntentRule } from './intents.ts';

/** Longer texts say what they are about within this length; more would only cost time. */
const READ_LENGTH = 4000;

export const beginningOf = (question: string): string => question.trim().slice(0, READ_LENGTH);

/** The program's own rules are in simplified characters, and say VAT where people say 增值税; 土地增值税 is another tax. */
export const asRulesSay = (question: string): string =>
  simplified(question).replaceAll(/(?<!土地)增值税/g, 'VAT');

const META_WORDS: readonly [MetaIntent, string][] = [
  ['greeting', '你好|您好|hi|hello|嗨|hey|早上好|下午好|晚上好'],
  ['farewell', '再见|拜拜|bye|goodbye|88(?=$)|886(?=$)'],
  ['thanks', '谢谢|感谢|thanks?|多谢|辛苦'],
  ['help', '帮助|help|怎么用|使用说明|功能|你能做什么'],
  ['status', '状态|网络|离线|在线|连接'],
];

// The word has to stand alone, at most with a particle: history is no "hi", 网络侵权 no question about the network.
const META_INTENTS = META_WORDS.map(
  ([intent, words]) =>
    [intent, new RegExp(`^(?:${words})[你您了啦啊呀哦吗呢]*(?=$|[\\s\\p{P}])`, 'iu')] as const,
);

/** A courtesy or a word to the program itself, and the text that follows it. */
export function metaIntent(text: string): { intent: MetaIntent; rest: string } | undefined {
  const plain = simplified(text);
  for (const [intent, pattern] of META_INTENTS) {
    const [found] = pattern.exec(plain) ?? [];
    if (found) return { intent, rest: text.slice(found.length).replace(/^[\s\p{P}]+/u, '') };
  }
  return undefined;
}

/** The sub-intent with the most words in the text, the first one in a tie. */
function bestSubIntent({ subIntents = {} }: IntentRule, text: string): string | undefined {
  const counts = Object.entries(subIntents).map(
    ([name, words]) => [name, words.filter((word) => text.includes(word)).length] as const,
  );
  const most = Math.max(...counts.map(([, count]) => count));
  return most > 0 ? counts.find(([, count]) => count === most)?.[0] : undefined;
}

/** Every trade has clients, and a trademark is applied for as well as a university. */
const SAYS_NOTHING_ALONE = ['申请', '客户'];

const weigh = (weights: readonly number[]): number => weights.reduce((sum, one) => sum + one, 0);

export function classifyIntent(question: string): IntentResult {
  const text = asRulesSay(beginningOf(question));
  const meta = metaIntent(text);
  if (meta) {
    return {
      intent: meta.intent,
      agentId: '__meta__',
      confidence: 0.95,
      localHandleable: true,
      matchedKeywords: [],
    };
  }

  const lower = text.toLowerCase();
  const [best] = INTENT_RULES.map((rule) => {
    const found = Object.entries(rule.keywords).filter(([word]) =>
      lower.includes(word.toLowerCase()),
    );
    return { rule, found, score: weigh(found.map(([, weight]) => weight)) };
  })
    .filter(({ found }) => found.some(([word]) => !SAYS_NOTHING_ALONE.includes(word)))
    .toSorted((a, b) => b.score - a.score);
  if (!best) {
    return {
      intent: 'unknown',
      agentId: '__unknown__',
      confidence: 0.1,
      localHandleable: false,
      matchedKeywords: [],
    };
  }

  const { rule, found, score } = best;
  const subIntent = bestSubIntent(rule, text);
  return {
    intent: rule.kind,
    agentId: rule.kind,
    confidence: Math.min(1, score / (0.15 * weigh(Object.values(rule.keywords)))),
    ...(subIntent && { subIntent }),
    localHandleable: isCalculator(subIntent),
    matchedKeywords: found.map(([word]) => word),
  };
}
