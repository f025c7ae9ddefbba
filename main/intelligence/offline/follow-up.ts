import type { InputWords } from '#bridge/calculators/define.ts';
import { NUMERAL } from '#bridge/rules/numerals.ts';
import { VAT_LEVY_RATE } from '../../calc/rates/vat.ts';
import { isComplete, understand, understoodBy, type Understood } from './calculation/calculate.ts';
import { hasWage } from './calculation/ways/way.ts';
import { figuresAt, type Figure } from './reading/figures.ts';
import { isFor, isPastYear, read, wageOf, type Reading } from './reading/read.ts';
import { PERSON, plain } from './reading/vocabulary.ts';

const LONGEST = 30;
const LONGEST_LIFE = 60;
/** Earlier questions lie too far back. */
const LOOKS_BACK = 4;
const TAKES_BACK =
  /^[哦噢啊呃]?[,.]?(?:不对|不是|(?:我|刚才|刚刚)*[说写打搞弄记算]?错了?|更正(?:一下)?|改成|改为|换成)[,.:]?(?:应该|应当)?(?:是|为)?/;
/** 不是 40 万，是 50 万 */
const INSTEAD = /^[哦噢啊呃不对,.]*不是([^,是]+),?(?:而|应该)?是/;
const GOES_ON = /^(?:还有|还欠|另外|再加上?)/;
/** 36001 呢 asks the same of another figure. */
const ASKS_ALIKE = /呢\??$/;

/** Beside a wage it may be that of the place, by which severance is capped. */
const AVERAGE = /(?<!当地[^,\d]*)(?:职工)?月?平均月?工资/;

const ASKS = /[多几吗]/;
/** 扣了 300 对吗 speaks of the result. */
const CHECKS = /对吗/;

const FIGURE = new RegExp(`^${NUMERAL}[元块]?$`);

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

const SALES = ['turnover', 'amount', 'sales', 'contract'];

/** 年薪 30 万 takes the place of 月薪 2 万, 不对，收入 50 万 that of 销售额 40 万, and 小规模 that of 13%. */
function isReplacedBy(
  reply: Reading['told'],
  [input, value]: [string, string | number],
  isPutRight: boolean,
): boolean {
  if (hasWage(reply) && hasWage({ [input]: 0 })) return true;
  if (isPutRight && SALES.includes(input)) return SALES.some((one) => reply[one] !== undefined);
  const { taxpayer } = reply;
  const isSmallRate = Number(value) <= VAT_LEVY_RATE;
  return input === 'rate' && taxpayer !== undefined && isSmallRate !== (taxpayer === 'small');
}

/** The question before, with what a short message adds to it or puts right. */
function completedBy(before: Understood, message: string, isLast: boolean): Understood | undefined {
  const text = message.length > LONGEST * 2 ? message : plain(message);
  const isCorrection = TAKES_BACK.test(text);
  if (
    CHECKS.test(text) ||
    text.length > LONGEST ||
    before.unknown.length > 0 ||
    (!isCorrection && !isLast)
  )
    return undefined;
  const { way, told } = before;
  const isAlike = ASKS_ALIKE.test(text);
  const own = understand(message);
  const isWhole = own && isComplete(own) && !isCorrection;
  // 增值税 1 万 may be what 附加税多少 lacked, and 增值税 2 万呢 asks for 附加税 again.
  const goesOn = !isComplete(before) || (isAlike && own?.way !== way);
  if (isWhole && (!goesOn || ASKS.test(text))) return undefined;
  const [instead, old = ''] = INSTEAD.exec(text) ?? [];
  const isUnclear = !isCorrection && way.inputs['average'] && hasWage(told);
  const said = text
    .replace(instead ?? (isCorrection ? TAKES_BACK : GOES_ON), '')
    .replace(isUnclear ? AVERAGE : '', '');
  const stated = read(said, { ...way, alone: undefined, known: told });
  // 小李月薪 9000 呢 asks for somebody else, whose insurance nobody told, and 标的 60 万呢 for a claim with other interest.
  const isNewMatter =
    !isCorrection && isComplete(before) && (PERSON.test(text) || told['interest'] !== undefined);
  if (isNewMatter && Object.keys(stated.told).some((input) => told[input] !== undefined))
    return undefined;
  const reply = named(before, stated, isCorrection ? old : undefined);
  if (reply.unknown.length + reply.empty.length > 0) return undefined;
  const isMeant = (figure: Figure): boolean =>
    isCorrection || isAlike || untoldIn(before).some((input) => fits(way.inputs[input]!, figure));
  const mayBelong = reply.open.some(isMeant);
  // A figure alone is asked once more what it stands for.
  if (Object.keys(reply.told).length === 0 && !mayBelong && !FIGURE.test(said)) return undefined;
  if (reply.open.length > 0 && !mayBelong && isComplete(before)) return undefined;
  const kept = Object.entries(told).filter(
    (entry) => !isReplacedBy(reply.told, entry, isCorrection || isAlike),
  );
  // 35 万 behind 欠 15 万 is another claim, unless it's said to put the first one right.
  const isOther = kept.some(([input, value]) => {
    const isReplaced = isCorrection || (isAlike && !way.inputs[input]!.adds);
    return (stated.told[input] ?? value) !== value && !isReplaced && isComplete(before);
  });
  if (isOther) return undefined;
  // 社保公司交 3000 isn't deducted here, either.
  const other = way.not?.exec(`${way.results.split('|')[0]},${text}`) ?? [];
  return understoodBy(way, {
    told: { ...Object.fromEntries(kept), ...(other.length === 0 && reply.told) },
    unknown: [...other],
    open: reply.open,
    empty: before.empty.filter((input) => reply.told[input] === undefined),
  });
}

/** What a message asks together with the questions before it; nothing when it stands for itself. */
export function completed(message: string, earlier: readonly string[]): Understood | undefined {
  let question: Understood | undefined;
  let isLast = false;
  let isReply = false;
  for (const said of [...earlier.slice(-LOOKS_BACK), message]) {
    const whole: Understood | undefined = question && completedBy(question, said, isLast);
    const own: Understood | undefined = whole ?? understand(said);
    isReply = Boolean(whole);
    isLast = Boolean(own);
    question = own ?? question;
  }
  return isReply ? question : undefined;
}
