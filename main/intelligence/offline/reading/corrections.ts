import { figuresIn, type Figure } from './figures.ts';

/** 不对，是 18 万, or 不是 15 万，是 18 万: only where a sentence begins with it, as 公司这样做不对 corrects nothing. */
const TAKES_BACK =
  /(?:^|[,。;!?\n])[哦噢啊呃唉诶]?,?(?:不对|不是(?=[,。:!])|不是[^,。;!?\n]{0,12}\d[^,。;!?\n]{0,12},?(?:而|应该|应当)?是(?![^,。;!?\n]*[吗么])|(?:我|刚才|刚刚)*[说写打搞弄记算]错了?|更正(?:一下)?|(?:改成|改为|换成)(?=\d)|纠正一下)(?![吗么呢吧])[,:。!]?/g;
const ADDS = /还有|另外|加上|[漏忘]/;
const CLAUSE_END = /[,。;!?\n]/;

/** The words that stand with a figure, without the ones that every sentence has. */
function wordsAround(text: string, { at, end }: Figure): string {
  const before = text.slice(0, at).split(CLAUSE_END).at(-1)!;
  const after = text.slice(end).split(CLAUSE_END)[0]!;
  return `${before}#${after}`.replace(/应该|应当|其实|才|是|为|的|我/g, '').replace(/\d+/g, '#');
}

const haveWordInCommon = (one: string, other: string): boolean =>
  [...one.matchAll(/(?=([^#]{2}))/g)].some(([, word = '']) => other.includes(word));

/** Whether a message begins with taking something back. */
export const takesBack = (text: string): boolean => text.search(TAKES_BACK) === 0;

/** A question as it is meant: what is said after 不对 takes the place of the figure that it corrects. */
export function corrected(text: string): string {
  const mark = [...text.matchAll(TAKES_BACK)].at(-1);
  if (!mark) return text;
  const told = corrected(text.slice(0, mark.index));
  const said = text.slice(mark.index + mark[0].length);
  const before = figuresIn(told);
  const changes: { old: Figure; words: string }[] = [];
  let rest = said;
  for (const [place, figure] of figuresIn(said).entries()) {
    const words = wordsAround(said, figure);
    const alike = before.filter(({ unit }) => unit === figure.unit);
    const old =
      alike.findLast((one) => haveWordInCommon(words, wordsAround(told, one))) ??
      // Only what follows at once corrects the last figure without naming it.
      (place === 0 && !ADDS.test(words) && (words === '#' || alike.length === 1)
        ? alike.at(-1)
        : undefined);
    if (!old || changes.some((one) => one.old === old)) continue;
    const isNamed = words !== '#' && !haveWordInCommon(words, wordsAround(told, old));
    changes.push({ old, words: isNamed ? '' : said.slice(figure.at, figure.end) });
    if (!isNamed) rest = rest.replace(said.slice(figure.at, figure.end), '');
  }
  if (changes.length === 0) return text;
  const meant = changes
    .toSorted((a, b) => b.old.at - a.old.at)
    .reduce((so, { old, words }) => so.slice(0, old.at) + words + so.slice(old.end), told);
  return `${meant},${rest}`;
}
