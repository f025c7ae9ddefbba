import type { InputWords } from '#bridge/calculators/define.ts';
import { NUMERAL } from '#bridge/rules/numerals.ts';
import { isComplete, understand, understoodBy, type Understood } from '../calculation/calculate.ts';
import { hasWage } from '../calculation/ways/way.ts';
import { wageOf } from '../reading/amounts.ts';
import { figuresAt, isFor, type Figure } from '../reading/figures.ts';
import { isPastYear, read, type Reading } from '../reading/read.ts';
import { plain } from '../reading/vocabulary.ts';

/** A question in all the words that were said of it. */
export interface Question extends Understood {
  text: string;
}

export interface Reply extends Pick<Reading, 'told' | 'open'> {
  /** 不对，月薪 9000 puts something right, 月薪 9000 呢 asks the same of something else. */
  kind: 'corrects' | 'compares' | 'adds';
  /** 加上货款 5 万呢 */
  goesOn: boolean;
  said: string;
  /** What it tells by name. */
  stated: Reading['told'];
  /** The words of the question before, if one of its figures is put right. */
  righted: string | undefined;
}

const LONGEST = 30;
const LONGEST_LIFE = 60;
export const TAKES_BACK =
  /^[哦噢啊呃]?[,.]?(?:不对|不是|(?:我|刚才|刚刚)*[说写打搞弄记算]?错了?|更正(?:一下)?|改成|改为|换成)[,.:]?(?:应该|应当)?(?:是|为)?/;
/** 不是 40 万，是 50 万 */
const INSTEAD = /^[哦噢啊呃不对,.]*不是([^,是]+),?(?:而|应该)?是/;
const GOES_ON = /^(?:那么?|如果|要是)?(?:还有|还欠|另外|再?加上|再加)/;

/** 应该交 500 and 2N 是 5 万 tell what came out, as 个税是 500 does. */
const OUTCOME = '[应该要][交缴扣给付]|n(?:\\+1)?[是为]';

/** Beside a wage it may be that of the place, by which severance is capped. */
const AVERAGE = /(?<!当地[^,\d]*)(?:职工)?月?平均月?工资/;

const ASKS = /[多几吗]/;

/** 公积金 in 公积金是 1400 */
const NAME = new RegExp(`^\\p{Script=Han}+?(?=[是为]?${NUMERAL}[元块]?$)`, 'u');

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
    const isClear = !words.monthly || wageOf(figure.value, isPastYear(told['year']));
    if (!fits(words, figure) || !isClear) return false;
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

/** Asked for a total, people answer 一共 3000, or 没有. */
const asTotal = (said: string): string =>
  said.replace(/(?:一共|总共|合计|总数)是?/, '').replace(/^[都也还]?没有?[交还]?$/, '0');

/** The words of a question with one of its figures put right: 公积金 beside 社保. */
function rightedText(said: string, old: string, question: Question): string | undefined {
  const text = plain(question.text);
  const [name] = NAME.exec(said) ?? [];
  const parts = (name && text.match(new RegExp(`${name}[^\\d,]*${NUMERAL}`, 'g'))) || [];
  const part = old.match(NUMERAL)?.[0] ?? parts.at(-1);
  const righted = part && text.replace(new RegExp(`(?<!\\d)${part}(?!\\d)`), said);
  return righted === text ? undefined : righted;
}

/** What a reply says without its beginning, and what it takes back: 40 万 in 不是 40 万，是 50 万. */
function contentOf(text: string, kind: Reply['kind'], { told, empty }: Question): string[] {
  const beginning = kind === 'corrects' ? TAKES_BACK : GOES_ON;
  const [begun = '', old = ''] = INSTEAD.exec(text) ?? beginning.exec(text) ?? [];
  const rest = text.slice(begun.length);
  const own = kind !== 'corrects' && hasWage(told) ? rest.replace(AVERAGE, '') : rest;
  return [empty.length > 0 ? asTotal(own) : own, old];
}

/** 300 对吗 speaks of the result, and 明天给张三转 3000 of something else. */
function isMeant(reply: Reading, text: string, kind: Reply['kind'], before: Question): boolean {
  const { told, unknown, open, empty } = reply;
  if (unknown.length + empty.length > 0) return false;
  if (open.length === 0) return Object.keys(told).length > 0;
  if (kind !== 'adds' || !isComplete(before)) return true;
  const untold = untoldIn(before).map((input) => before.way.inputs[input]!);
  return !ASKS.test(text) && untold.some((words) => open.some((figure) => fits(words, figure)));
}

/** What a short message tells for the question before it; nothing if it's about something else. */
export function replyIn(message: string, before: Question, isLast: boolean): Reply | undefined {
  if (message.length > LONGEST * 2) return undefined;
  const text = plain(message);
  const isCorrection = TAKES_BACK.test(text);
  const kind = isCorrection ? 'corrects' : /呢\??$/.test(text) ? 'compares' : 'adds';
  if (text.length > LONGEST || !(isCorrection || isLast)) return undefined;
  // 那标的 50 万诉讼费多少 needs no question before it.
  const own = isCorrection ? undefined : understand(message);
  const isNext = isComplete(before) && kind === 'adds';
  if (own && isComplete(own) && (isNext || ASKS.test(text))) return undefined;

  const { way, told: known } = before;
  const [said = '', old = ''] = contentOf(text, kind, before);
  const stated = read(said, { ...way, alone: undefined, known });
  const reply = named(before, stated, isCorrection ? old : undefined);
  // 交了 500 is what was paid, such as 社保 1600, and no wage.
  const wasPaid = Object.keys(reply.told).some((input) => way.inputs[input]!.adds);
  const outcome = `(?:${way.results})[应该是为了]*\\d|${OUTCOME}${wasPaid ? '' : '|(?<!抵)[交缴扣]'}`;
  if (isCorrection && stated.open.length > 0 && new RegExp(outcome).test(text)) return undefined;
  if (!isMeant(reply, text, kind, before)) return undefined;

  const righted = isCorrection ? rightedText(said, old, before) : undefined;
  const sums = righted ? read(righted, way).told : {};
  const told = Object.entries(reply.told).map(([input, value]) => [
    input,
    (way.inputs[input]!.adds && sums[input]) ?? value,
  ]);
  const { open } = reply;
  // 另外，如果月薪 9000 呢 adds nothing.
  const goesOn = GOES_ON.test(text) && !/^,?(?:如果|要是)/.test(said);
  return { kind, goesOn, said, stated: stated.told, told: Object.fromEntries(told), open, righted };
}
