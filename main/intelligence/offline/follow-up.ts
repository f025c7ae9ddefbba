import { NUMERAL } from '#bridge/rules/numerals.ts';
import { isComplete, understand, understoodBy, type Understood } from './calculation/calculate.ts';
import { hasWage } from './calculation/ways/way.ts';
import { read, SURELY_MONTHLY, type Reading } from './reading/read.ts';
import { plain } from './reading/vocabulary.ts';

const LONGEST = 30;
const LONGEST_LIFE = 60;
/** Earlier questions lie too far back. */
const LOOKS_BACK = 4;
const TAKES_BACK =
  /^[哦噢啊呃]?[,.]?(?:不对|不是|(?:我|刚才|刚刚)*[说写打搞弄记算]错了?|更正(?:一下)?|改成|改为|换成)[,.:]?(?:应该|应当)?(?:是|为)?/;
const GOES_ON = /^(?:还有|还欠|另外|再加上?)/;

const FIGURE = new RegExp(`^${NUMERAL}[元块]?$`);

/** Figures without a name are what is still to be told, or the one that is put right. */
function named(
  { way, told, open, empty }: Understood,
  reply: Reading,
  isCorrection: boolean,
): Reading {
  const found = { ...reply.told };
  // 年薪 behind 工资 30 万
  const [label, ...labels] = reply.empty;
  const [unnamed, ...others] = open;
  if (label && unnamed && labels.length + others.length + reply.open.length === 0)
    return { ...reply, told: { ...found, [label]: unnamed.value }, empty: [] };
  const rest = reply.open.filter((figure) => {
    const same = Object.keys(isCorrection ? told : {}).filter(
      (input) => (way.inputs[input]!.unit ?? 'yuan') === figure.unit,
    );
    const wanted = [...empty, ...(way.bare ?? [way.alone ?? ''])].filter(
      (input) => told[input] === undefined,
    );
    const input = isCorrection
      ? same.at(-1)
      : wanted.find((one) => {
          const { unit = 'yuan', monthly } = way.inputs[one] ?? {};
          const fits = figure.unit
            ? unit === figure.unit
            : unit === 'years' && figure.value < LONGEST_LIFE;
          return fits && found[one] === undefined && !(monthly && figure.value > SURELY_MONTHLY);
        });
    if (!input) return true;
    found[input] = figure.value;
    return false;
  });
  return { ...reply, told: found, open: rest };
}

/** The question before, with what a short message adds to it or puts right. */
function completedBy(before: Understood, message: string, isLast: boolean): Understood | undefined {
  const text = message.length > LONGEST * 2 ? message : plain(message);
  const isCorrection = TAKES_BACK.test(text);
  if (text.length > LONGEST || before.unknown.length > 0 || (!isCorrection && !isLast))
    return undefined;
  const own = understand(message);
  if (own && isComplete(own) && !isCorrection) return undefined;
  const said = text.replace(isCorrection ? TAKES_BACK : GOES_ON, '');
  const { way, told } = before;
  const reply = named(before, read(said, { ...way, alone: undefined }), isCorrection);
  const entries = Object.entries(reply.told);
  if (reply.unknown.length + reply.empty.length > 0) return undefined;
  // A figure alone is asked once more what it stands for.
  if (entries.length === 0 && !FIGURE.test(said)) return undefined;
  // 35 万 behind 欠 15 万 is another claim, unless it's said to put the first one right.
  const isOther = entries.some(
    ([input, value]) => told[input] !== undefined && told[input] !== value && !isCorrection,
  );
  if (isOther || (reply.open.length > 0 && isComplete(before))) return undefined;
  // 年薪 30 万 takes the place of 月薪 2 万.
  const kept = Object.entries(told).filter(
    ([input]) => !hasWage(reply.told) || !hasWage({ [input]: 0 }),
  );
  return understoodBy(way, {
    told: { ...Object.fromEntries(kept), ...reply.told },
    unknown: [],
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
