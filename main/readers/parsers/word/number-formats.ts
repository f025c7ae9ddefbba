/*
 * Writes a paragraph's count in the numbering style that a level names. `formatNumber` picks a
 * function from a table by the format's name, and a name that isn't there gives plain decimal
 * digits. The functions are mostly built by small helpers that are given their signs, so formats
 * that differ only in signs share one way of counting.
 */
import { twoDigits } from '#bridge/rules/local-day.ts';

/** A number up to 9999 as it is spoken in Chinese: 十二, 一百零三. */
function spoken(number: number, digits: string, scales: string, short: boolean): string {
  if (number <= 0 || number > 9999) return String(number);
  // Goes from the highest figure down, writing one zero for a run of them: 1003 gives 一千, 零,
  // nothing, 三.
  const figures = Array.from(String(number), Number);
  let text = '';
  for (const [at, figure] of figures.entries()) {
    // Scales are indexed by the figures still to come. The space holds the place of the units and
    // is trimmed away.
    const scale = scales[figures.length - at - 1] ?? '';
    if (figure > 0) text += digits[figure]! + scale.trim();
    else if (!text.endsWith(digits[0]!)) text += digits[0]!;
  }
  // Zeros at the end aren't spoken: 120 is 一百二十. The short form also drops the first 一 from 10 to
  // 19, so 12 is 十二.
  while (text.endsWith(digits[0]!)) text = text.slice(0, -1);
  return short && number > 9 && number < 20 ? text.slice(1) : text;
}

const [PLAIN, SCALES] = ['零一二三四五六七八九', ' 十百千'];
const plain = (number: number): string => spoken(number, PLAIN, SCALES, true);
/**
 * Has no scales: 12 becomes 一二, not 十二.
 */
const digitByDigit = (digits: string) => (number: number) =>
  Array.from(String(number), (digit) => digits[Number(digit)] ?? digit).join('');

/**
 * The order matters: `roman` takes the largest value that fits, and pairs such as `iv` must come
 * before the smaller signs. 14 takes `x`, then `iv`.
 */
const ROMAN = Object.entries({
  m: 1000,
  cm: 900,
  d: 500,
  cd: 400,
  c: 100,
  xc: 90,
  l: 50,
  xl: 40,
  x: 10,
  ix: 9,
  v: 5,
  iv: 4,
  i: 1,
});

function roman(number: number): string {
  let [text, rest] = ['', number];
  for (const [sign, value] of ROMAN) {
    while (rest >= value) [text, rest] = [text + sign, rest - value];
  }
  return text;
}

/** After z comes aa, then bb. */
const letter = (number: number): string =>
  number > 0
    ? String.fromCharCode(97 + ((number - 1) % 26)).repeat(Math.ceil(number / 26))
    : String(number);

/** Signs that stand in a row, such as ① to ⑳. */
const from = (first: string, count: number) => (number: number) =>
  number > 0 && number <= count
    ? String.fromCodePoint(first.codePointAt(0)! + number - 1)
    : String(number);

/**
 * Zero and numbers past the last sign find nothing and stay digits.
 */
const of = (signs: string) => (number: number) => signs[number - 1] ?? String(number);

const circled = (number: number): string =>
  number > 20 ? from('㉑', 15)(number - 20) : from('①', 20)(number);

const FORMATS: Record<string, (number: number) => string> = {
  // Empty text isn't nullish, so `formatNumber` keeps it and doesn't fall back to digits.
  none: () => '',
  decimalZero: twoDigits,
  upperRoman: (number) => roman(number).toUpperCase(),
  lowerRoman: roman,
  upperLetter: (number) => letter(number).toUpperCase(),
  lowerLetter: letter,
  chineseCounting: plain,
  chineseCountingThousand: plain,
  japaneseCounting: plain,
  taiwaneseCounting: plain,
  taiwaneseCountingThousand: plain,
  ideographDigital: digitByDigit('〇一二三四五六七八九'),
  japaneseDigitalTenThousand: digitByDigit('〇一二三四五六七八九'),
  taiwaneseDigital: digitByDigit('○一二三四五六七八九'),
  // Formal figures keep the leading one: 12 is 壹拾贰.
  chineseLegalSimplified: (number) => spoken(number, '零壹贰叁肆伍陆柒捌玖', ' 拾佰仟', false),
  ideographLegalTraditional: (number) => spoken(number, '零壹貳參肆伍陸柒捌玖', ' 拾佰仟', false),
  ideographTraditional: of('甲乙丙丁戊己庚辛壬癸'),
  ideographZodiac: of('子丑寅卯辰巳午未申酉戌亥'),
  ideographEnclosedCircle: from('㊀', 10),
  decimalEnclosedCircle: circled,
  decimalEnclosedCircleChinese: circled,
  decimalEnclosedParen: from('⑴', 20),
  decimalEnclosedFullstop: from('⒈', 20),
  decimalFullWidth: digitByDigit('０１２３４５６７８９'),
  decimalFullWidth2: digitByDigit('０１２３４５６７８９'),
};

/** A number as Word writes it in a format, by the format's name in the file. */
export const formatNumber = (number: number, format: string): string =>
  FORMATS[format]?.(number) ?? String(number);
