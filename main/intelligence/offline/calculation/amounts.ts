/** Reads the numbers of a question together with what they count. */

export interface Quantity {
  value: number;
  /** Amounts of money are often written without a unit. */
  kind: 'money' | 'years' | 'area' | 'percent' | 'other';
  /** The words between the number before and this one. */
  before: string;
}

const SCALES: Readonly<Record<string, number>> = {
  十: 10,
  百: 100,
  千: 1e3,
  k: 1e3,
  万: 1e4,
  w: 1e4,
  亿: 1e8,
};

/** N+1 and 2N are ways to count a compensation; their digits are no amounts. */
const FORMULAS = /N\s*\+\s*1|2\s*N/gi;

const NUMBER = new RegExp(
  [
    /(?<name>[a-z][-+]?)?/,
    /(?<digits>\d{1,3}(?:,\d{3})+(?!\d)|\d+)(?<fraction>\.\d+)?\s*/,
    /(?<scale>[十百千万亿]+|[wk](?![a-z0-9]))?\s*/,
    /(?<unit>%|％|个?百分点|个点|个半?月|年半?|平方米|平米|平方|平(?!均)|㎡|m²|m2|元|块|圆|rmb|人民币|个(?!税|人所得)|小时|[月日号天人名位次岁套台件份条层期周季倍]|(?!vat)[a-z])?/,
  ]
    .map(({ source }) => source)
    .join(''),
  'gi',
);

/** 两万5, 1万五, 50多万, 50万美元: more or something else is meant than the digits say. */
const STARTED_BEFORE = /[两二三四五六七八九十百千万亿几]$/;
const GOES_ON =
  /^(?:多(?!少)|余|来|美[元金]|[欧日]元|港[元币]|英镑|[两二三四五六七八九十百千万亿半几])/;
const RANGE = /^\s*[-~～—–至到]\s*$/;

/** What a unit makes of a number, and how many of it there are. */
function measure(value: number, unit: string): Pick<Quantity, 'kind' | 'value'> {
  // 20万年薪 and 2万月薪 are no 200,000 years and no month.
  const isTime = unit.startsWith('年') ? value <= 2100 : value <= 31;
  if (/^(?:元|块|圆|rmb|人民币)?$/.test(unit) || (/^[年月]/.test(unit) && !isTime)) {
    return { kind: 'money', value };
  }
  if (/%|％|点$/.test(unit)) return { kind: 'percent', value };
  if (unit.startsWith('平') || /^(?:㎡|m²|m2)$/.test(unit)) return { kind: 'area', value };
  if (unit === '个月') return { kind: 'years', value: value / 12 };
  // Above a working life it is a date: 2026年.
  if (unit.startsWith('年') && value < 100) {
    return { kind: 'years', value: unit === '年半' ? value + 0.5 : value };
  }
  return { kind: 'other', value };
}

/** All quantities of a question; none at all when one of them can't be read for certain. */
export function readQuantities(question: string): Quantity[] {
  const text = question.replace(FORMULAS, ' ').toLowerCase();
  const found: (Quantity & { scale: number })[] = [];
  let end = 0;
  for (const match of text.matchAll(NUMBER)) {
    const { name, digits = '', fraction = '', scale: scales = '', unit = '' } = match.groups ?? {};
    // CURB-65 and GB50500 are names.
    if (name && !scales) continue;

    const number = Number(digits.replaceAll(',', '') + fraction);
    const scale = Array.from(scales).reduce((product, one) => product * (SCALES[one] ?? 1), 1);
    const quantity = measure(Number((number * scale).toPrecision(15)), unit);
    const before = text.slice(end, match.index);
    end = match.index + match[0].length;
    if (GOES_ON.test(text.slice(end)) || STARTED_BEFORE.test(before)) return [];

    const previous = found.at(-1);
    if (previous && RANGE.test(before)) return [];
    if (previous?.kind === 'money' && !before && /money|area/.test(quantity.kind)) {
      // 1亿2000万 is one amount. What 1万5 or 1万2万 stand for is not certain.
      if (scale >= previous.scale || (scale === 1 && number < 10)) return [];
      Object.assign(previous, quantity, { value: previous.value + quantity.value, scale });
    } else found.push({ ...quantity, before, scale });
  }
  return found;
}
