/*
 * Works out Chinese tax amounts, and straight-line depreciation, from the figures read in a
 * question, and words each result as a finished Chinese sentence. An exported function takes a
 * Reading, picks its amounts through amountIn, amountAYear or assign, checks the text, and returns
 * undefined when something it needs is absent, so callers must cope with no answer. Nothing is
 * kept between calls. Rates and brackets are constants, and several are quoted again in the answer
 * strings, so both have to change together.
 */
import { cents } from '../../../../calc/money.ts';
import { assign, type Labels, type Reading } from '../../reading/reading.ts';
import { percent, yuan } from '../matter.ts';
import { amountAYear, amountIn } from './rule.ts';

/** 个人所得税扣缴申报管理办法（试行）第8条 */
export function onServices(reading: Reading): string | undefined {
  const amount = amountIn(reading);
  const days = reading.figures.find(({ unit }) => unit === 'days')?.value;
  const isDaily = /一天|每天|日薪|日结/.test(reading.text);
  if (amount === undefined || (isDaily && days === undefined)) return undefined;
  const income = isDaily ? amount * days! : amount;
  // The two allowances meet at 4,000, where both leave 3,200. A payment under 800 is held at zero;
  // 30,000 leaves 24,000, which the next step taxes at 30% less 2,000, giving 5,200.
  const taxable = income <= 4000 ? Math.max(income - 800, 0) : income * 0.8;
  const [rate, quick] =
    taxable <= 20_000 ? [0.2, 0] : taxable <= 50_000 ? [0.3, 2000] : [0.4, 7000];
  const isText = /稿/.test(reading.text);
  const tax = cents(isText ? taxable * 0.7 * 0.2 : taxable * rate - quick);
  return `**付款时预扣个税：${yuan(tax)}**，到手 ${yuan(income - tax)}`;
}

/** 《个人所得税法》附表二, halved up to two million by 财政部 税务总局公告2023年第12号 */
export function onOwnBusiness(reading: Reading): string | undefined {
  const profit = amountAYear(reading);
  if (profit === undefined || !/利润|赚|净|所得额|成本/.test(reading.text)) return undefined;
  const isTaxable = /所得额/.test(reading.text);
  // Only a figure called 所得额 is taken as already reduced; other profit loses 60,000 first. 160,000
  // thus leaves 100,000, taxed at 20% less 10,500, and half of that 9,500 is 4,750.
  const taxable = isTaxable ? profit : Math.max(profit - 60_000, 0);
  if (taxable > 2_000_000) return undefined;
  const [rate, quick] =
    taxable <= 30_000
      ? [0.05, 0]
      : taxable <= 90_000
        ? [0.1, 1500]
        : taxable <= 300_000
          ? [0.2, 10_500]
          : taxable <= 500_000
            ? [0.3, 40_500]
            : [0.35, 65_500];
  return `**全年个税：${yuan(cents((taxable * rate - quick) / 2))}**（应纳税所得额 ${taxable} 元，查账征收，已减半${isTaxable ? '' : '；没有工资收入的，减除 60,000 元'}）`;
}

const SMALL_PROFIT = 3_000_000;

/** Before the amount; a company may also lose for three years and gain now. */
const LOSS = /(?:亏损?了?\(?|利润(?:总额)?(?:是|为|:)?(?:[-−–]|负))[¥元]?$/;

export function onProfit(reading: Reading): string | undefined {
  const profit = amountAYear(reading) ?? amountIn(reading);
  const { text, figures } = reading;
  const [only, ...others] = figures.filter(({ unit }) => unit === 'yuan');
  // The loss test sees only the text before the single yuan figure, because LOSS is anchored to
  // its end. It runs before the check on profit, so a loss is answered even when no profit could
  // be read.
  if (only && others.length === 0 && LOSS.test(text.slice(0, only.at)))
    return `**企业所得税：${yuan(0)}**（亏损，可以用以后五年的利润弥补）`;
  if (profit === undefined || !/利润|赚|盈利|所得额?(?!税)|净|挣|成本/.test(text)) return undefined;
  if (/高新|西部|技术先进/.test(text))
    return `**企业所得税：${yuan(profit * 0.15)}**（${profit} × 15%）`;
  return profit <= SMALL_PROFIT
    ? `**企业所得税：${yuan(profit * 0.05)}**（${profit} × 5%，符合小型微利企业条件；不符合的按 25%，是 ${yuan(profit * 0.25)}）`
    : `**企业所得税：${yuan(profit * 0.25)}**（${profit} × 25%；应纳税所得额超过 300 万元，不能享受小型微利企业的 5%）`;
}

const PREPAID = {
  paid: { words: /(?:已经?|前.{0,4})(?:预缴|预交|缴|交)(?:税款|所得税)?了?/ },
  profit: { words: /利润|所得额|盈利|赚/ },
} satisfies Labels<string>;

/** What is due on the profit since January, less what earlier quarters have paid. */
export function onProfitSoFar(reading: Reading): string | undefined {
  const { told, open, unclear } = assign(reading, PREPAID);
  const { paid, profit } = told;
  // A yuan figure left without a label could be another payment, so any such figure, or an unclear
  // reading, sends the question to onProfit.
  const isWhole = !unclear && !open.some(({ unit }) => unit === 'yuan');
  if (paid === undefined || profit === undefined || !isWhole) return onProfit(reading);
  // Overpayment shows as zero, not as a negative sum. With a profit of 1,000,000 and 30,000 paid,
  // 5% gives 20,000 due and 25% gives 220,000.
  const due = (rate: number): string => yuan(Math.max(cents(profit * rate - paid), 0));
  return profit <= SMALL_PROFIT
    ? `**本次应预缴：${due(0.05)}**（${profit} × 5% − ${paid}，符合小型微利企业条件；不符合的按 25%，是 ${due(0.25)}）`
    : `**本次应预缴：${due(0.25)}**（${profit} × 25% − ${paid}）`;
}

/** 《印花税法》 附表 */
const STAMPED: readonly [RegExp, string, number][] = [
  [/注册资本|实收资本|资本公积|账簿/, '营业账簿', 0.00025],
  [/借款|贷款/, '借款合同', 0.00005],
  [/融资租赁/, '融资租赁合同', 0.00005],
  [/租/, '租赁合同', 0.001],
  [/仓储|保管/, '仓储、保管合同', 0.001],
  [/保险/, '财产保险合同', 0.001],
  [/产权|房屋买卖|股权转让|土地/, '产权转移书据', 0.0005],
  [/承揽|加工|建设工程|施工|工程|装修|运输|技术/, '承揽、建设工程、运输、技术合同', 0.0003],
  [/购销|买卖|采购|销售|供货/, '买卖合同', 0.0003],
];

export function stampDuty(reading: Reading): string | undefined {
  const { text, figures } = reading;
  const amount = amountIn(reading);
  // The first matching row wins, so narrow words must stand above wide ones: 融资租赁 before 租, and
  // 房屋买卖 before 买卖, or the wrong rate would apply.
  const found = STAMPED.find(([words]) => words.test(text));
  if (amount === undefined || !found) return undefined;
  const [, name, rate] = found;
  // A lease is stamped on the rent of its whole time.
  const years = figures.find(({ unit }) => unit === 'years')?.value ?? 1;
  const times = /月租|每个?月|一个月/.test(text)
    ? Math.round(years * 12)
    : /年租|每年|年付/.test(text)
      ? years
      : 1;
  const whole = times === 1 ? amount : `${amount} × ${times}`;
  return `**印花税：${yuan(cents(amount * times * rate))}**（${name}，${whole} × ${Number((rate * 1000).toPrecision(3))}‰）`;
}

/** 财政部 税务总局 住房城乡建设部公告2024年第16号 */
export function deedTax(reading: Reading): string | undefined {
  const { text, figures } = reading;
  const price = amountIn(reading);
  const area = figures.find(({ unit }) => unit === 'area')?.value;
  const isFirst = /首套|第一套|一套房|唯一/.test(text);
  const isSecond = /二套|第二套/.test(text);
  if (price === undefined || area === undefined || isFirst === isSecond) return undefined;
  const rate = area <= 140 ? 0.01 : isFirst ? 0.015 : 0.02;
  return `**契税：${yuan(cents(price * rate))}**（${price} × ${percent(rate)}，不含增值税的价格）`;
}

export function letProperty(reading: Reading): string | undefined {
  const rent = amountAYear(reading);
  if (rent === undefined || !/租/.test(reading.text)) return undefined;
  // 个人 alone also counts as a home, but only if no word for a shop, factory or office occurs on
  // that line; the lookahead is tied to the start so that it sees words on both sides of 个人.
  const isHome = /住宅|住房|公寓|^(?!.*(?:商铺|商用|店|厂|办公|写字楼)).*个人/.test(reading.text);
  const [rate, whose] = isHome ? [0.04, '个人出租住房'] : [0.12, '出租经营用房'];
  return `**一年房产税：${yuan(cents(rent * rate))}**（${whose}，${rent} × ${percent(rate)}；个人、小规模纳税人、小型微利企业和个体工商户减半，是 ${yuan(cents((rent * rate) / 2))}）`;
}

/** In equal parts; nothing by the methods that begin with larger ones. */
export function depreciation(reading: Reading): string | undefined {
  const { text, figures } = reading;
  const cost = amountIn(reading);
  const [years, ...others] = figures.filter(({ unit }) => unit === 'years');
  const isOtherwise =
    /双倍|年数总和|加速|工作量|(?:用|提|折旧|买)了|已经?(?:用|提|折旧)|(?<!不)含税/.test(text);
  if (cost === undefined || !years || others.length > 0 || isOtherwise) return undefined;
  const { told } = assign(reading, { left: { words: /残值率?/, unit: 'share' } });
  const left = told.left ?? 0.05;
  // 12,000 over 5 years with the default 5% left gives 11,400 ÷ 5 = 2,280 a year and 190 a month.
  // The month is divided from the unrounded year.
  const aYear = (cost * (1 - left)) / years.value;
  return `**每月折旧：${yuan(cents(aYear / 12))}**，每年 ${yuan(cents(aYear))}（年限平均法，${cost} ×（1 − 残值率 ${percent(left)}）÷ ${years.value} 年）`;
}
