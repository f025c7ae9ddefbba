import type { InputWords } from '#bridge/calculators/define.ts';
import { NUMERAL } from '#bridge/rules/numerals.ts';
import { VAT_LEVY_RATE } from '../../calc/rates/vat.ts';
import { surelyTold, unclearIn } from './calculation/asked-back.ts';
import { isComplete, understand, understoodBy, type Understood } from './calculation/calculate.ts';
import { SOLD } from './calculation/ways/vat.ts';
import { hasWage } from './calculation/ways/way.ts';
import { wageOf } from './reading/amounts.ts';
import { figuresAt, isFor, type Figure } from './reading/figures.ts';
import { isPastYear, read, type Reading } from './reading/read.ts';
import { plain } from './reading/vocabulary.ts';

const LONGEST = 30;
const LONGEST_LIFE = 60;
/** Earlier questions lie too far back. */
export const LOOKS_BACK = 4;
const TAKES_BACK =
  /^[哦噢啊呃]?[,.]?(?:不对|不是|(?:我|刚才|刚刚)*[说写打搞弄记算]?错了?|更正(?:一下)?|改成|改为|换成)[,.:]?(?:应该|应当)?(?:是|为)?/;
/** 不是 40 万，是 50 万 */
const INSTEAD = /^[哦噢啊呃不对,.]*不是([^,是]+),?(?:而|应该)?是/;
const GOES_ON = /^(?:还有|还欠|另外|再加上?)/;

/** Beside a wage it may be that of the place, by which severance is capped. */
const AVERAGE = /(?<!当地[^,\d]*)(?:职工)?月?平均月?工资/;

const ASKS = /[多几吗]/;

/** 公积金 in 公积金是 1400 */
const NAME = new RegExp(`^\\p{Script=Han}+?(?=[是为]?${NUMERAL}[元块]?$)`, 'u');
/** In 会计月薪 9000 somebody else stands before the wage. */
const OWN_WAGE =
  /^(?:那么?|如果|要是|现在|目前|[今去]年|[上每一]个?|离职前|税前)*(?:[月年薪]|工资)/;

const fits = (words: InputWords, figure: Figure): boolean =>
  figure.unit ? isFor(words, figure) : words.unit === 'years' && figure.value < LONGEST_LIFE;

/** What short replies may tell without its name, and the question didn't. */
const untoldIn = ({ way, told, empty }: Understood): string[] =>
  [...empty, ...(way.bare ?? [way.alone ?? ''])].filter(
    (input) => way.inputs[input] && told[input] === undefined,
  );

/** The input that the question lacks and the figure fits. */
function lackingFor(figure: Figure, question: Understood): string | undefined {
  const { way, told, empty, missing } = question;
  return untoldIn(question).find((input) => {
    const words = way.inputs[input]!;
    const isPast = isPastYear(told['year']);
    if (!fits(words, figure) || (words.monthly && !wageOf(figure.value, { isPast }))) return false;
    const left = way.missing({ ...told, [input]: figure.value });
    return empty.includes(input) || missing.some((one) => !left.includes(one));
  });
}

/** The last amount is put right, unless another one is named by its old figure, or nearer to the new one. */
function correctedBy(figure: Figure, old: string, { way, told }: Understood): string | undefined {
  const same = Object.keys(told).filter((input) => fits(way.inputs[input]!, figure));
  const [before] = figuresAt(old, 0);
  const meant = same.find((input) => told[input] === before?.figure.value);
  if (meant) return meant;
  const changeOf = (input: string): number =>
    Math.abs(Math.log(figure.value / Number(told[input])));
  const last = same.at(-1);
  return last && same.every((input) => changeOf(last) <= changeOf(input)) ? last : undefined;
}

/** Figures without a name are what is still to be told, or the one that is put right: then `old` is what was taken back. */
function named(before: Understood, reply: Reading, old: string | undefined): Reading {
  const told = { ...reply.told };
  // 年薪 behind 工资 30 万
  const [label, ...labels] = reply.empty;
  const [unnamed, ...others] = before.open;
  if (label && unnamed && labels.length + others.length + reply.open.length === 0)
    return { ...reply, told: { ...told, [label]: unnamed.value }, empty: [] };
  const open = reply.open.filter((figure) => {
    const known = understoodBy(before.way, { ...before, told: { ...before.told, ...told } });
    const input = old === undefined ? lackingFor(figure, known) : correctedBy(figure, old, before);
    if (!input || told[input] !== undefined) return true;
    told[input] = figure.value;
    return false;
  });
  return { ...reply, told, open };
}

const SALES = [...SOLD, 'annual', 'contract'];

/** 年薪 30 万 takes the place of 月薪 2 万, 不对，收入 50 万 that of 销售额 40 万, and 小规模 that of 13%. */
function isReplacedBy(
  reply: Reading['told'],
  input: string,
  { told }: Understood,
  replaces: boolean,
): boolean {
  if (hasWage(reply) && hasWage({ [input]: 0 })) return true;
  if (replaces && SALES.includes(input))
    return SALES.some((one) => reply[one] !== undefined && told[one] === undefined);
  const { taxpayer } = reply;
  const isSmallRate = Number(told[input]) <= VAT_LEVY_RATE;
  return input === 'rate' && taxpayer !== undefined && isSmallRate !== (taxpayer === 'small');
}

/** What was told of one person or claim only, if the reply speaks of another one: 会计月薪 9000 呢, 欠 20 万呢. */
function othersOwn({ said, stated }: Reply, { way, told }: Understood): string[] {
  const isOther = hasWage(stated)
    ? hasWage(told) && !OWN_WAGE.test(said)
    : stated['amount'] !== undefined;
  return Object.keys(told).filter((input) => {
    const { adds, unit } = way.inputs[input]!;
    return isOther && (adds || unit === 'years' || input === 'bonus');
  });
}

/** Asked for a total, people answer 一共 3000, or 没有. */
const asTotal = (said: string): string =>
  said.replace(/(?:一共|总共|合计|总数)是?/, '').replace(/^[都也还]?没有?[交还]?$/, '0');

const OF_QUARTER = /^(?:这?是)?(?:第?[一二三四]|一个|这个|本|上个?)?季度的?$/;
/** 今年收入 100 万 was 一个季度的. */
const asQuarter = ({ annual, ...told }: Reading['told']): Reading['told'] =>
  annual === undefined ? told : { ...told, turnover: annual };

const topicOf = ({ results }: Understood['way']): string => results.split('|')[0]!;

/** A question in all the words that were said of it. */
interface Question extends Understood {
  text: string;
}

/** The words of a question with one of its figures put right: 公积金 beside 社保. */
function rightedText(said: string, old: string, question: Question): string | undefined {
  const text = plain(question.text);
  const [name] = NAME.exec(said) ?? [];
  const parts = (name && text.match(new RegExp(`${name}[^\\d,]*${NUMERAL}`, 'g'))) || [];
  const part = old.match(NUMERAL)?.[0] ?? parts.at(-1);
  const righted = part && text.replace(new RegExp(`(?<!\\d)${part}(?!\\d)`), said);
  return righted === text ? undefined : righted;
}

/** 不对，月薪 9000 puts something right, 月薪 9000 呢 asks the same of something else. */
type Kind = 'corrects' | 'compares' | 'adds';

interface Reply extends Pick<Reading, 'told' | 'open'> {
  /** What it tells by name. */
  stated: Reading['told'];
  said: string;
  /** The words of the question before, if one of its figures is put right. */
  righted: string | undefined;
}

/** What a message tells for the question before it; nothing if it's about something else. */
function replyIn(text: string, kind: Kind, before: Question): Reply | undefined {
  const { way, told } = before;
  const isCorrection = kind === 'corrects';
  const [instead, old = ''] = INSTEAD.exec(text) ?? [];
  const rest = text
    .replace(instead ?? (isCorrection ? TAKES_BACK : GOES_ON), '')
    .replace(isCorrection || !hasWage(told) ? '' : AVERAGE, '');
  const said = before.empty.length > 0 ? asTotal(rest) : rest;
  const stated = read(said, { ...way, alone: undefined, known: told });
  const reply = named(before, stated, isCorrection ? old : undefined);
  const { unknown, empty, open } = reply;
  const isLacking = untoldIn(before).some((input) =>
    open.some((figure) => fits(way.inputs[input]!, figure)),
  );
  // 300 对吗 speaks of the result.
  const isMeant =
    open.length > 0
      ? kind !== 'adds' || !isComplete(before) || (isLacking && !ASKS.test(text))
      : Object.keys(reply.told).length > 0;
  if (!isMeant || unknown.length + empty.length > 0) return undefined;

  const righted = isCorrection ? rightedText(said, old, before) : undefined;
  const sums = righted ? read(righted, way).told : {};
  const entries = Object.entries(reply.told).map(([input, value]) => [
    input,
    (way.inputs[input]!.adds && sums[input]) ?? value,
  ]);
  return { said, stated: stated.told, told: Object.fromEntries(entries), open, righted };
}

/** The question before, with what a short message adds to it or puts right. */
function completedBy(before: Question, message: string, isLast: boolean): Question | undefined {
  const text = message.length > LONGEST * 2 ? message : plain(message);
  const kind = TAKES_BACK.test(text) ? 'corrects' : /呢\??$/.test(text) ? 'compares' : 'adds';
  const isCorrection = kind === 'corrects';
  if (text.length > LONGEST || !(isCorrection || isLast)) return undefined;
  const { way, told } = before;
  const isDone = isComplete(before);
  const own = isCorrection ? undefined : understand(message);
  if (own && isComplete(own) && (ASKS.test(text) || (isDone && kind === 'adds'))) return undefined;
  const reply = replyIn(text, kind, before);
  if (!reply) return undefined;

  const mayBeOther = isDone && !isCorrection;
  const others = mayBeOther ? othersOwn(reply, before) : [];
  const kept = Object.entries(told).filter(
    ([input]) =>
      !others.includes(input) && !isReplacedBy(reply.told, input, before, kind !== 'adds'),
  );
  // 35 万 behind 欠 15 万 is another claim, unless it's said to put the first one right.
  const isOther = kept.some(([input, value]) => {
    const isCompared = kind === 'compares' && !way.inputs[input]!.adds;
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
      told: OF_QUARTER.test(reply.said) ? asQuarter(all) : all,
      unknown: [...unknown],
      open: reply.open,
      empty: [...before.empty, ...others].filter((input) => reply.told[input] === undefined),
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
    question = whole ?? (own ? { text: said, ...own } : question);
  }
  return isReply ? question : undefined;
}
