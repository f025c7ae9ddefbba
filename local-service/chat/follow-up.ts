import { withDigits } from './facts.ts';

/** Reads "那如果是三年半呢？" as the question before it, with three and a half years. */

const GOES_ON = /^(那|要是|如果|假如|换成|改成|换作|再加|还有)|呢[？?。！]?$/;
const LONGEST = 40;
/** "月薪 7000": the figure that the answer before asked for. */
const COMPLETES = /^[^?？吗呢么怎多少几能要算]{1,16}$/;

/** What a figure measures: one of a kind takes the place of the earlier one. */
const FIGURES = new RegExp(
  [
    String.raw`(?<time>(?:[\d.]+|[一二两三四五六七八九十]+)\s*(?:年半?|个半?月)(?:零?\s*(?:\d+|[一二两三四五六七八九十]+)\s*个月)?)`,
    String.raw`(?<share>[\d.]+\s*%)`,
    String.raw`(?<area>[\d,.]+\s*[万萬]?\s*(?:平方米?|平米|㎡|平(?!均)))`,
    String.raw`(?<hours>[\d.]+\s*(?:小时|小時))`,
    String.raw`(?<days>[\d.]+\s*(?:天|日))`,
    String.raw`(?<heads>\d+\s*(?:个人|人|名|位))`,
    // Neither the number of a clause nor the rest of a longer number.
    String.raw`(?<money>(?<!第\s*|[\d.,])\d[\d,.]*\s*(?:[亿億万萬千]|[wk](?![a-z]))?(?:元|块)?)`,
  ].join('|'),
  'gi',
);

/** With what stands in front of a figure, which may be its name: "退货率降到". */
const figuresIn = (text: string) =>
  [...text.matchAll(FIGURES)].map(({ 0: figure, index, groups = {} }) => ({
    figure,
    measures: Object.keys(groups).find((name) => groups[name] !== undefined)!,
    name: /[一-龥]*\s*$/.exec(text.slice(0, index))![0].trim(),
  }));

type Figure = ReturnType<typeof figuresIn>[number];

const shareWords = (one: string, other: string) =>
  Array.from(one).some((_, i) => i > 0 && other.includes(one.slice(i - 1, i + 1)));

/** The figure that a new one replaces: the one of the same name, or else the first of its kind. */
const replacedBy = ({ measures, name }: Figure, earlier: Figure[]) => {
  const alike = earlier.filter((figure) => figure.measures === measures);
  return alike.find((figure) => shareWords(name, figure.name)) ?? alike[0];
};

/**
 * The question in full, its numbers in digits. On the same subject as before, it needs no "那" to go on from there, only
 * no amount of its own.
 */
export function inContext(text: string, before?: string, isSameSubject = false): string {
  const asked = withDigits(text.trim());
  if (!before || asked.length > LONGEST) return asked;
  const figures = figuresIn(asked);
  const leans = isSameSubject && !figures.some(({ measures }) => measures === 'money');
  const completes = figures.length > 0 && COMPLETES.test(asked);
  if (!leans && !completes && !GOES_ON.test(asked)) return asked;
  // Asked again, by another way.
  if (before.startsWith(`${asked}\n`)) return before;
  const earlier = figuresIn(before);
  const changed = new Map(figures.map((figure) => [replacedBy(figure, earlier), figure.figure]));
  let place = 0;
  const kept = before.replace(FIGURES, (figure) => changed.get(earlier[place++]) ?? figure);
  return `${asked}\n${kept}`;
}
