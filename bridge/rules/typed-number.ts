import { NUMERAL, valueOf } from './numerals.ts';

const SAME: Readonly<Record<string, string>> = {
  '。': '.',
  '￥': '¥',
  萬: '万',
  億: '亿',
  圓: '圆',
  幣: '币',
  塊: '块',
  負: '负',
};

/** A Chinese keyboard writes in full width, and copied texts have marks that nobody sees. */
const plain = (text: string): string =>
  text
    .replace(/\p{Cf}/gu, '')
    .replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    // Hyphens and dashes of all lengths, and the minus sign itself
    .replace(/[\u2010-\u2015\u2212\u2796\uFE58\uFE63]/g, '-')
    .replace(/[。￥萬億圓幣塊負]/g, (sign) => SAME[sign]!)
    .trim()
    .toLowerCase();

/** Without the traces of binary fractions: 1.13 × 10,000 is 11,300. */
const exact = (value: number): number => Number(value.toPrecision(15));

/** Commas count only between groups of three: "1,5" may have meant one and a half. */
const DIGITS = /^(?:(?:\d+|\d{1,3}(?:,\d{3})+)(?:\.\d*)?|\.\d+)(?:e[-+]?\d+)?$/;
const WHOLE_NUMERAL = new RegExp(`^${NUMERAL}$`);

function amountOf(text: string): number | undefined {
  if (DIGITS.test(text)) return Number(text.replaceAll(',', ''));
  return WHOLE_NUMERAL.test(text) ? valueOf(text) : undefined;
}

/** Accountants put a loss in brackets, and some programs write the minus behind it. */
const SIGNS: Readonly<Record<string, 1 | -1>> = {
  '0': 1,
  '+0': 1,
  '-0': -1,
  '0-': -1,
  '(0)': -1,
  '(-0)': -1,
  '-(0)': -1,
};

/** What stands before the amount, the amount, and what stands behind it. */
const PARTS =
  /^([^\d.零一二两三四五六七八九十百千万亿]*)((?:[\d.,\s零一二两三四五六七八九十百千万亿]|e[-+]?\d|[kw](?![a-z]))+)(.*)$/;

const YUAN = /^(?:¥|元整?|圆整?|块钱?|rmb|cny|人民币)?$/;
const HK_DOLLARS = /^(?:hk\$|\$|hkd|元|港[元币])?$/;

/**
 * The number that somebody typed, pasted or has in a file, for a field that counts in `unit`: "（700）" is -700, "105万"
 * 1050000, and "3万" is 3 where the field counts in 万元. What is not certain is undefined, never a part of it.
 */
export function readTypedNumber(text: string, unit = ''): number | undefined {
  // Most cells of a long table hold just this.
  if (/^\d{1,15}(?:\.\d{1,8})?$/.test(text)) return Number(text);
  const found = PARTS.exec(plain(text).replace(/^负/, '-'));
  if (!found) return undefined;
  const [, before = '', written = '', after = ''] = found;
  // 3 万 is one amount; what a blank parts in digits may be two.
  const amount = amountOf(written.trim().replaceAll(/\s*([^\d.,\s])\s*/g, '$1'));
  const sign = SIGNS[`${before}0${after}`.replaceAll(/[^-+()\d]/g, '')];
  if (!sign || amount === undefined) return undefined;

  const [, scale = '', counted = ''] = /^([十百千万亿]*)(.*)$/.exec(plain(unit)) ?? [];
  const [ahead, behind] = [before, after].map((part) => part.replaceAll(/[-+()\s]/g, ''));
  const money = counted.startsWith('hk') ? HK_DOLLARS : YUAN;
  const known = (word = '') =>
    word === '' || word === counted || (/^(?:元|hk|$)/.test(counted) && money.test(word));

  let value = sign * amount;
  if (behind === '%' && counted === '' && known(ahead)) value = exact(value / 100);
  else if (!known(ahead) || !known(behind)) return undefined;
  if (scale) {
    const size = valueOf(`1${scale}`)!;
    const said = Math.max(0, ...Array.from(written, (one) => valueOf(`1${one}`) ?? 0));
    // "3万" and "30000元" say what they count; a bare "3" or "十五" counts what the field does. "5千" may be either.
    if (behind || said >= Math.min(size, 1e4)) value = exact(value / size);
    else if (said >= 1000) return undefined;
  }
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER ? value || 0 : undefined;
}

/** What a field counts in by its label: 净利润（万元）, 固定服务费（元/月）, 止损 %. */
export const unitIn = (label: string): string =>
  /[%％]/.test(label)
    ? '%'
    : (/[（(]([^（）()，、/\d]+)[^（）()]*[）)]\s*$/.exec(label)?.[1] ?? '');
