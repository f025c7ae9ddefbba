import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { simplified } from '../../support/values/simplified.ts';
import { withRemark } from './calculation/result-text.ts';
import { builtIn, knownAnswer, withoutSlash } from './known.ts';
import { replyTo } from './matters/index.ts';
import type { Reply } from './matters/matter.ts';
import { takesBack } from './reading/corrections.ts';
import { read } from './reading/reading.ts';
import { calcCommandReply } from './replies.ts';

/** Whoever asks or orders something has begun another matter. */
const OWN_MATTER =
  /[?？]|多少|几[个天年点]|什么|怎么|如何|为何|哪|谁|[吗呢么]|[请帮]|给我|写|做个|生成|导出|打开|提醒|查|发送|谢|(?:另外?|换)一?(?:[位家]|个(?!孩|小|月))|(?:别的|其他)(?:客户|公司|人|案)/;
const LONGEST = 30;
/** Earlier questions lie too far back. */
const LOOKS_BACK = 4;

const isCounted = (reply: Reply): boolean =>
  reply.is === 'calculated' ||
  reply.is === 'figures' ||
  (reply.is === 'rule' && Boolean(reply.isCounted));

/** A question that was answered without its figure, for want of something. */
function isOpen(question: string, reply: Reply | undefined): boolean {
  if (reply) return !isCounted(reply);
  return Boolean(calcCommandReply(question) ?? builtIn(question));
}

/** 年薪 20 万个税 behind 诉讼费多少 is a question of its own. */
const isOther = (reply: Reply | undefined, open: Reply | undefined): boolean =>
  reply !== undefined && (isCounted(reply) || matterOf(reply) !== matterOf(open));

const matterOf = (reply?: Reply): string | undefined =>
  reply?.is === 'asked' ? reply.topic : reply?.name;

/** 8000 after 月薪或年薪 was asked for is 工资 8000, and 3 after 工作年限 is 工作 3 年. */
function named(text: string, bare = ''): string {
  const [before = '', behind = ''] = bare.split('…');
  if (!/^[\d一二两三四五六七八九十]/.test(text)) return text;
  return `${before}${text}${/^[\d.]+$/.test(text) ? behind : ''}`;
}

/** Question and reply as one, when the reply brings the answer further. */
function joined(question: string, text: string): string | undefined {
  if (text.length > LONGEST || OWN_MATTER.test(simplified(text))) return undefined;
  const open = replyTo(withoutSlash(question));
  if (!isOpen(question, open) || isOther(replyTo(text), open)) return undefined;
  const bare = open && 'bare' in open ? open.bare : undefined;
  const ways = [named(text, bare), text].map((said) => {
    const whole = `${withoutSlash(question)}，${said}`;
    return { whole, reply: replyTo(whole) };
  });
  const missing = open?.is === 'asked' ? open.missing.join('') : '';
  const asksLess = (reply?: Reply) => reply?.is === 'asked' && reply.missing.join('') !== missing;
  // A figure alone can't be anything else: it's asked once more what it stands for.
  const isFigure = /^[\d.,万千百一二两三四五六七八九十]+[元块]?$/.test(text);
  return (
    ways.find(({ reply }) => reply && isCounted(reply)) ??
    ways.find(({ reply }) => asksLess(reply) || (isFigure && reply?.is === 'asked'))
  )?.whole;
}

/** The last question that was calculated, with the figure that is put right: 不对，月薪是 9000 */
function putRight(questions: readonly string[], text: string): string | undefined {
  if (text.length > LONGEST || !takesBack(read(text).text)) return undefined;
  for (const question of questions.toReversed()) {
    const before = replyTo(question);
    if (!before || !isCounted(before)) continue;
    const whole = `${question.replace(/[?？。！!]+$/, '')}，${text}`;
    const reply = replyTo(whole);
    const isChanged = JSON.stringify(reply) !== JSON.stringify(before);
    return reply && isCounted(reply) && isChanged ? whole : undefined;
  }
  return undefined;
}

/** 35 万 or 李四欠 35 万 behind 欠 18 万 is another claim, and never added to it; 利息 2 万 and 还欠 2 万 are. */
function isAnotherClaim(question: string, text: string): boolean {
  if (/还[有欠]|另外|[再外]加|加上|以及/.test(text)) return false;
  const words = text.replace(/[\d.,\s万千百亿元块]+|如果|要是|假如|是/g, '');
  return question.includes(words) || /欠|借|(?<![存贷])款|本金|标的/.test(words);
}

/** The last question with one more figure, where its answer takes that into account: 专项附加扣除 3000 behind 个税多少 */
function withMore(question: string, text: string): string | undefined {
  const before = replyTo(withoutSlash(question));
  const isMore = /\d/.test(text) && text.length <= LONGEST && !OWN_MATTER.test(simplified(text));
  if (!isMore || isAnotherClaim(simplified(question), simplified(text))) return undefined;
  if (!before || !isCounted(before) || replyTo(text)) return undefined;
  const whole = `${question.replace(/[?？。！!]+$/, '')}，${text}`;
  const reply = replyTo(withoutSlash(whole));
  const isChanged = JSON.stringify(reply) !== JSON.stringify(before);
  return reply && isCounted(reply) && isChanged ? whole : undefined;
}

/** The answer to a message that gives just what the question before it lacked, or puts one of its figures right. */
export function completedAnswer(
  text: string,
  earlier: readonly string[],
): OfflineAnswer | undefined {
  const questions: string[] = [];
  let isJoined = false;
  for (const said of [...earlier.slice(-LOOKS_BACK), text].map((one) => one.trim())) {
    const last = questions.at(-1);
    const whole =
      putRight(questions, said) ?? (last && (joined(last, said) ?? withMore(last, said)));
    isJoined = Boolean(whole);
    questions.push(whole || said);
  }
  const question = questions.at(-1);
  const answer = isJoined && question ? knownAnswer(question) : undefined;
  if (!answer) return undefined;
  const remark = answer.text.includes('依據') ? '連同前面的問題一起回答' : '连同前面的问题一起回答';
  return { ...answer, text: withRemark(answer.text, `${remark}：${question}`) };
}
