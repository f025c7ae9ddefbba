/** Amounts as people write them: 50万, 1.5亿, 1亿2000万, 2万5, 20k, 10,000, 五十万, 三千五. */

const DIGITS = '零一二三四五六七八九';
const SCALES: Readonly<Record<string, number>> = {
  十: 10,
  百: 100,
  千: 1e3,
  k: 1e3,
  万: 1e4,
  w: 1e4,
  亿: 1e8,
};

/** The source of a regular expression. What it finds may still be no number: ask `valueOf`. */
export const NUMERAL = String.raw`(?:(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d+)?(?![\d.]*\d)|[零一二两三四五六七八九十百千万亿]|[kw](?![a-z]))+`;

const PIECE = /(\d[\d,]*(?:\.\d+)?|[零一二两三四五六七八九])|[十百千万亿kw]/g;

function digits(text: string): number {
  if (text === '两') return 2;
  return DIGITS.includes(text) ? DIGITS.indexOf(text) : Number(text.replaceAll(',', ''));
}

export function valueOf(text: string): number | undefined {
  // 1亿2000万 is told in steps of 万 and 亿, and each of these in steps of 十, 百 and 千.
  let [total, step, part, scale] = [0, Infinity, 0, 1];
  let number: number | undefined;
  for (const [piece, figure] of text.matchAll(PIECE)) {
    if (figure) {
      // 二〇二六 and 5六 are no amounts; a zero only holds a place.
      if (number) return undefined;
      number = digits(figure);
      if (figure === '零') scale = 1;
      continue;
    }
    scale = SCALES[piece]!;
    if (scale < 1e4) part += (number ?? 1) * scale;
    else {
      const group = part + (number ?? 0);
      // 一万亿 counts the ten thousand in hundreds of millions; 1万2万 is nothing.
      if (scale === step || group + total === 0) return undefined;
      total = scale < step ? total + group * scale : (total + group) * scale;
      [step, part] = [scale, 0];
    }
    number = undefined;
  }
  // 两万五 is 25,000: one digit behind a scale counts the next lower one.
  const rest = number && number < 10 && scale > 1 ? (number * scale) / 10 : (number ?? 0);
  return Number((total + part + rest).toPrecision(15));
}
