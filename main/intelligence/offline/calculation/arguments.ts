import type { CalcArgs } from '#bridge/calc.ts';
import type { CalculatorName } from '#bridge/calculators/index.ts';
import { rowOf } from '../../../support/values/row-of.ts';
import { readQuantities, type Quantity } from './amounts.ts';

/**
 * What a question gives a calculator. A builder answers nothing when the question leaves open what its numbers mean:
 * a figure that looks exact and is wrong does more harm than none.
 */
interface Asked {
  text: string;
  money: Quantity[];
  /** The one amount of money, when there is just one. */
  amount: number | undefined;
  percents: number[];
  years: number[];
  areas: number[];
}

type Builder = (asked: Asked) => CalcArgs | undefined;

const YEARLY = /年薪|年收入|(?<![今去明本])年工资|全年|每年|一年|年入/;
const MONTHLY = /月薪|月工资|月收入|每个?月|一个月|月入|工资|薪水|薪资/;

/** Income a year. The words next to the amount say which time it is for: 月薪 2 万，一年个税多少. */
function yearlyIncome({ text, money, amount }: Asked): number | undefined {
  if (amount === undefined) return undefined;
  for (const words of [money[0]?.before ?? '', text]) {
    if (YEARLY.test(words)) return amount;
    if (MONTHLY.test(words)) return amount * 12;
  }
  return undefined;
}

/** What goes off a month's wage before tax, by the flag that the calculator knows it by. */
const DEDUCTIONS = [
  [/附加/, '--special-additional'],
  [/社保|公积金|[三五]险/, '--special-deduction'],
] as const;

const flagOf = ({ before }: Quantity) => DEDUCTIONS.find(([words]) => words.test(before))?.[1];

/** Pensions are free of tax; children, parents and homes go off by amounts of their own. */
const OPEN_INCOME = /退休|养老金|孩子|小孩|子女|赡养|房贷|租房|房租/;

const incomeTax: Builder = (asked) => {
  // What is left after tax or insurance is not what the tax is counted on.
  if (asked.money.some(({ before }) => /[税扣除保险金]后|到手|^\s*[之以]?后/.test(before)))
    return undefined;
  if (asked.text.includes('年终奖')) {
    return asked.amount === undefined ? undefined : ['--bonus', `${asked.amount}`];
  }
  if (OPEN_INCOME.test(asked.text) && !/附加\D*\d/.test(asked.text)) return undefined;
  const money = asked.money.filter((one) => !flagOf(one));
  const amount = money.length === 1 ? money[0]?.value : undefined;
  const income = yearlyIncome({ ...asked, money, amount });
  if (!income || !amount) return undefined;
  const deductions = asked.money.filter((one) => flagOf(one));
  // Beside a year's income it is open what time they are for.
  if (deductions.length > 0 && income === amount) return undefined;
  return [
    '--annual-income',
    `${income}`,
    ...deductions.flatMap((one) => [flagOf(one)!, `${one.value * 12}`]),
  ];
};

/** `--rate` for one of the known rates, nothing to add without any, undefined for everything else. */
function rateFlag(percents: number[], known: number[]): CalcArgs | undefined {
  const [rate, ...more] = percents;
  if (rate === undefined) return [];
  return known.includes(rate) && more.length === 0 ? ['--rate', `${rate / 100}`] : undefined;
}

const smallVat: Builder = ({ text, amount, percents }) => {
  const period = text.includes('季') ? 'quarterly' : text.includes('月') && 'monthly';
  const rate = rateFlag(percents, [1, 3, 5]);
  if (amount === undefined || !period || !rate || text.includes('不含税')) return undefined;
  return ['small', '--revenue', `${amount}`, '--period', period, ...rate];
};

/** Taxed at a rate of their own, which the question has to name. */
const OTHER_RATES = /服务|咨询|运输|物流|建筑|工程|装修|租|农产品|软件|技术/;

const generalVat: Builder = ({ text, money, percents }) => {
  if (percents.length === 0 && OTHER_RATES.test(text)) return undefined;
  const input = money.filter(({ before }) => before.includes('进项'));
  const output = money.filter((one) => !input.includes(one));
  const rate = rateFlag(percents, [6, 9, 13]);
  if (output.length !== 1 || input.length > 1 || !rate || /(?<!不)含税/.test(text))
    return undefined;
  const [sales, purchases] = [output[0]?.value, input[0]?.value ?? 0];
  return ['general', '--output-amount', `${sales}`, '--input-amount', `${purchases}`, ...rate];
};

const vat: Builder = (asked) => {
  // Other sums than sales: tax amounts, surcharges, credits, costs; and sales by other rules
  if (/进项税|销项税|附加|城建|留抵|退税|采购|进货|成本|利润|出口|免税|简易/.test(asked.text))
    return undefined;
  return asked.text.includes('小规模') ? smallVat(asked) : generalVat(asked);
};

/** The schedule is the one for property cases; others have fees of their own. */
const OTHER_CASES =
  /离婚|婚姻|抚养|劳动|工伤|仲裁|行政|刑事|商标|专利|著作|人格|破产|执行|保全|支付令/;
/** A sum that was paid as the fee is no claim. */
const PAID = /费(?:已经?)?[交缴付花]了/;

const litigationFee: Builder = ({ text, money, amount, percents }) => {
  // With a rate of interest the claim is more than the sum named.
  if (OTHER_CASES.test(text) || PAID.test(text) || percents.length > 0) return undefined;
  const claims = money.filter(({ before }) => before.includes('标的'));
  const value = claims.length === 1 ? claims[0]?.value : amount;
  return value === undefined ? undefined : ['--amount', `${value}`];
};

function terminationFlags(text: string): CalcArgs | undefined {
  const double = /2\s*N/i.test(text);
  const notice = /N\s*\+\s*1|代通知/i.test(text);
  // Who leaves of their own accord, or for a grave fault, gets none.
  if ((double && notice) || /主动|自愿|自己辞职|违纪|开除/.test(text)) return undefined;
  if (notice) return ['--type', 'no_fault', '--proxy-notice'];
  return ['--type', double || /赔偿金|违法/.test(text) ? 'illegal' : 'mutual'];
}

const laborCompensation: Builder = (asked) => {
  const income = yearlyIncome(asked);
  const [years, months = 0, ...more] = asked.years;
  const termination = terminationFlags(asked.text);
  // 3年6个月 is one time of service, 3年 and 5年 are two.
  if (!income || !years || months >= 1 || more.length > 0 || !termination) return undefined;
  return ['--salary', `${income / 12}`, '--years', `${years + months}`, ...termination];
};

const PROJECTS = [
  [/装修|装饰/, 'decoration'],
  [/安装/, 'installation'],
  [/市政/, 'municipal'],
  [/轨道|地铁/, 'rail'],
] as const;

const projectFlag = (text: string): CalcArgs => [
  '--project_type',
  PROJECTS.find(([words]) => words.test(text))?.[1] ?? 'building',
];

const costFee: Builder = ({ text, amount, percents }) =>
  amount === undefined || percents.length > 0
    ? undefined
    : ['--base_amount', `${amount}`, ...projectFlag(text)];

const costTax: Builder = ({ text, amount, percents }) => {
  const simple = /简易|小规模/.test(text) || percents[0] === 3;
  const known = percents.every((rate) => rate === (simple ? 3 : 9));
  if (amount === undefined || !known || /不含税|税前/.test(text)) return undefined;
  return ['--amount', `${amount}`, '--method', simple ? 'simple' : 'general'];
};

const costEstimate: Builder = ({ text, areas, money }) =>
  // With a price of its own the question is not about the reference price.
  areas.length !== 1 || money.length > 0
    ? undefined
    : ['--area', `${areas[0]}`, ...projectFlag(text)];

/** Null for those that need more than a sentence tells: findings, dates, measurements. */
const BUILDERS: Readonly<Record<CalculatorName, Builder | null>> = {
  calc_iit: incomeTax,
  calc_vat: vat,
  calc_litigation_fee: litigationFee,
  calc_labor_compensation: laborCompensation,
  calc_cost_fee: costFee,
  calc_cost_tax: costTax,
  calc_cost_estimate: costEstimate,
  calc_statute: null,
  calc_clinical_score: null,
  calc_pft: null,
  calc_ventilator: null,
};

/** The calculator's arguments, when the question gives them beyond doubt. */
export function calcArguments(scriptName: string, text: string): CalcArgs | undefined {
  const quantities = readQuantities(text);
  const values = (wanted: Quantity['kind']): number[] =>
    quantities.filter(({ kind }) => kind === wanted).map(({ value }) => value);
  const money = quantities.filter(({ kind }) => kind === 'money');
  return rowOf(
    BUILDERS,
    scriptName,
  )?.({
    text,
    money,
    amount: money.length === 1 ? money[0]?.value : undefined,
    percents: values('percent'),
    years: values('years'),
    areas: values('area'),
  });
}
