import type { InputWords } from '#bridge/calculators/define.ts';
import { VAT_LEVY_RATE } from '../../../calc/rates/vat.ts';
import { surelyTold, unclearIn } from '../calculation/asked-back.ts';
import { isComplete, understand, understoodBy, type Understood } from '../calculation/calculate.ts';
import { SOLD } from '../calculation/ways/vat.ts';
import { TRADES } from '../calculation/ways/wages.ts';
import { hasWage } from '../calculation/ways/way.ts';
import { OTHERS } from '../reading/harmless.ts';
import { OF_MONTH, read, type Reading } from '../reading/read.ts';
import { PEOPLE, plain } from '../reading/vocabulary.ts';
import { replyIn, TAKES_BACK, type Question, type Reply } from './reply.ts';

/** Earlier questions lie too far back. */
export const LOOKS_BACK = 4;

/** In 会计月薪 9000 somebody else stands before the wage. */
const OWN_WAGE =
  /^(?:那么?|如果|要是|现在|目前|[今去]年|[上每一]个?|离职前|税前)*(?:[月年薪]|工资)/;

const SALES = [...SOLD, 'annual', 'contract'];

/** 年薪 30 万 takes the place of 月薪 2 万, 不对，收入 50 万 that of 销售额 40 万, and 小规模 that of 13%. */
function isReplacedBy(
  { kind, said, told: reply }: Reply,
  input: string,
  { told }: Question,
): boolean {
  if (hasWage(reply) && hasWage({ [input]: 0 })) return true;
  // 这个月 20 万 may be a month's return or a part of a quarter's, whatever the year's sales are.
  if (told['annual'] !== undefined && OF_MONTH.test(said) && /^(annual|year)$/.test(input))
    return true;
  if (kind !== 'adds' && SALES.includes(input))
    return SALES.some((one) => reply[one] !== undefined && told[one] === undefined);
  const { taxpayer } = reply;
  const isSmallRate = Number(told[input]) <= VAT_LEVY_RATE;
  return input === 'rate' && taxpayer !== undefined && isSmallRate !== (taxpayer === 'small');
}

/** Neither 我是会计 nor 会计说 speaks of somebody else. */
const PERSON = new RegExp(
  `(?<!我是)(?:${PEOPLE}|${TRADES}|${OTHERS}|^一[个名位](?![月季年]))(?!说)`,
  'g',
);

/** Years and amounts are one person's or firm's; but who else has repaid a part of a claim doesn't matter. */
const isOnes = ({ unit, options, adds, monthly }: InputWords): boolean =>
  unit === 'years' || (!unit && !options && (!adds || Boolean(monthly)));

/** What was told of one person or claim only, if the reply speaks of another one: 会计月薪 9000 呢, 欠 20 万呢. */
function othersOwn({ said, stated }: Reply, { way, told, text }: Question): string[] {
  const isOther = hasWage(stated)
    ? hasWage(told) && !OWN_WAGE.test(said)
    : stated['amount'] !== undefined;
  // 老王干了 10 年呢, unless 老王 was spoken of before.
  const isStranger =
    stated['amount'] === undefined &&
    Object.keys(stated).some((input) => isOnes(way.inputs[input]!)) &&
    (said.match(PERSON) ?? []).some((person) => !plain(text).includes(person));
  return Object.keys(told).filter((input) => {
    const words = way.inputs[input]!;
    const isOf = words.adds || words.unit === 'years' || input === 'bonus';
    return (isOther && isOf) || (isStranger && isOnes(words));
  });
}

const OF_QUARTER = /^(?:这?是)?(?:第?[一二三四]|一个|这个|本|上个?)?季度的?$/;
/** 今年收入 100 万 was 一个季度的. */
const asQuarter = ({ annual, ...told }: Reading['told']): Reading['told'] =>
  annual === undefined ? told : { ...told, turnover: annual };

const topicOf = ({ results }: Understood['way']): string => results.split('|')[0]!;

/** The question before, with what a short message adds to it or puts right. */
function completedBy(before: Question, message: string, isLast: boolean): Question | undefined {
  const reply = replyIn(message, before, isLast);
  if (!reply) return undefined;
  const { way, told } = before;
  const isCorrection = reply.kind === 'corrects';
  const mayBeOther = isComplete(before) && !isCorrection;
  const others = mayBeOther ? othersOwn(reply, before) : [];
  const kept = Object.entries(told).filter(
    ([input]) => !others.includes(input) && !isReplacedBy(reply, input, before),
  );
  // 加上货款 5 万呢 takes no amount's place, and 加上装修呢 that of no other work.
  const replaces = (input: string): boolean =>
    !others.includes(input) &&
    (isOnes(way.inputs[input]!) || Boolean(way.inputs[input]!.ranked)) &&
    ((mayBeOther && reply.stated[input] !== undefined) || isReplacedBy(reply, input, before));
  if (reply.goesOn && Object.keys(told).some(replaces)) return undefined;
  // 35 万 behind 欠 15 万 is another claim, unless it's said to put the first one right.
  const isOther = kept.some(([input, value]) => {
    const isCompared = reply.kind === 'compares' && !way.inputs[input]!.adds;
    return (reply.stated[input] ?? value) !== value && !isCompared;
  });
  if (mayBeOther && isOther) return undefined;

  // 违约金 5 万 behind 合同金额 50 万 is as unclear as in one sentence, 社保公司交 3000 by itself.
  const alone = `${topicOf(way)}，${message}`;
  const isApart = isCorrection || others.length > 0;
  const whole = reply.righted ?? (isApart ? alone : `${before.text}，${message}`);
  const unknown = way.not?.exec(plain(whole)) ?? [];
  const all = { ...Object.fromEntries(kept), ...reply.told };
  return {
    ...understoodBy(way, {
      told: OF_QUARTER.test(reply.said) || OF_MONTH.test(reply.said) ? asQuarter(all) : all,
      unknown: [...unknown],
      open: reply.open,
      empty: [...before.empty, ...others].filter(
        (input) => reply.told[input] === undefined && !isReplacedBy(reply, input, before),
      ),
    }),
    text: unknown.length > 0 && way.not?.test(plain(alone)) ? alone : whole,
  };
}

/** 2 万多, 其中 5 万: of what nobody knows, only this leaves the matter as it is. */
const INEXACT = /^(?:其中|还|[多几]万?|不?到|-)$/;

/** A question without its unclear figures, which a reply tells anew. */
function clearPart(question: Question): Question | undefined {
  const { way, unknown } = question;
  if (unknown.length === 0) return question;
  const text = plain(question.text);
  const words = read(text, way).unknown;
  const unclear = unclearIn(text, way);
  // 我主动辞职 stays true whatever figures are told anew.
  const isOther =
    way.stays?.test(text) ||
    words.some((word) => !INEXACT.test(word)) ||
    unclear.some((clause) => !/[\d两三四五六七八九十]/.test(clause) || clause.includes('多少'));
  if (isOther) return undefined;
  // 标的 100 万 isn't sure beside 20 万是利息.
  const told = way.inputs['interest'] ? {} : surelyTold(question, text, unclear);
  // Behind 税后月薪 15000 a figure without a name may be after tax, too.
  const known = words.length > 0 || way.alone ? way : { ...way, bare: [] };
  return {
    ...understoodBy(known, { told, unknown: [], open: [], empty: [] }),
    text: topicOf(way),
  };
}

/** 货款没付 behind 合同金额 50 万，违约金 5 万 tells no figure, but what both are. */
function clearedBy(question: Question, message: string): Question | undefined {
  const text = `${question.text}，${message}`;
  const whole = question.unknown.length > 0 ? understand(text) : undefined;
  return whole && isComplete(whole) ? { text, ...whole } : undefined;
}

/** What a message asks together with the questions before it; nothing when it stands for itself. */
export function completed(message: string, earlier: readonly string[]): Question | undefined {
  let question: Question | undefined;
  let isLast = false;
  let isReply = false;
  for (const said of [...earlier.slice(-LOOKS_BACK), message]) {
    const before: Question | undefined = question && clearPart(question);
    const own = understand(said);
    const whole: Question | undefined =
      (before && completedBy(before, said, isLast)) ??
      (question && isLast && !own ? clearedBy(question, said) : undefined);
    isReply = Boolean(whole);
    isLast = Boolean(whole ?? own);
    // 不对，诉讼费是 2000 leaves the question as it was.
    const isTakenBack =
      own &&
      Object.keys(own.told).length === 0 &&
      own.way === question?.way &&
      TAKES_BACK.test(plain(said));
    question = whole ?? (own && !isTakenBack ? { text: said, ...own } : question);
  }
  return isReply ? question : undefined;
}
