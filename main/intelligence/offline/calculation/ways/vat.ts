/*
 * Describes two questions that share the calculator `calc_vat`: the tax on sales, and the
 * surcharges on tax already paid. For the first, `settled` puts the sales under the input that
 * fits them, `missing` finds gaps and contradictions, and `vatCases` spreads what is still
 * undecided over kinds of taxpayer, rates and sums with or without tax. These steps and the
 * remarks rest on the same few predicates, so a change to `isSmall` or `isWholeYear` shifts them
 * together. Where no year is told, `declaredYear()` decides which reliefs are in force.
 */
import { formatCalcValue } from '#bridge/calculators/rows.ts';
import { cents } from '../../../../calc/money.ts';
import {
  endOf,
  EXEMPT_SALES,
  HALVED_SURCHARGES,
  isInForce,
  outsideOf,
  REDUCED_LEVY,
} from '../../../../calc/rates/reliefs.ts';
import { SURCHARGE_CITY_RATES, VAT_LEVY_RATE } from '../../../../calc/rates/vat.ts';
import { declaredYear } from '../../../../calc/vat.ts';
import type { Reading } from '../../reading/read.ts';
import { way, type Case, type Told } from './way.ts';

const yearIn = ({ year = declaredYear() }: Told): number => Number(year);

const GENERAL_RATES = ['0.13', '0.09', '0.06'];
/**
 * Rounding to six digits hides binary fractions: 0.07 * 100 is 7.000000000000001 and would be
 * shown that way.
 */
const percent = (rate: string | number): string =>
  `${Number((Number(rate) * 100).toPrecision(6))}%`;

export const SOLD = ['turnover', 'amount', 'sales'];
/**
 * Compares with undefined, so sales of 0 count as told. With several figures the order of `SOLD`
 * decides, turnover first.
 */
const soldIn = (told: Told) => SOLD.map((input) => told[input]).find((one) => one !== undefined);

/** More than a quarter's exempt sales in a year: it tells nothing of a small taxpayer's tax. */
function isWholeYear(told: Told): boolean {
  const { annual, year, period, invoice } = told;
  const sold = soldIn(told);
  // Without `annual`, a told year makes the sales a year's unless a period is told too; with it,
  // no other sales figure may stand beside it.
  const isYears = annual === undefined ? year && !period : sold === undefined;
  return Boolean(
    isYears &&
    !invoice &&
    Number(sold ?? annual) > EXEMPT_SALES.value * 3 &&
    isInForce(EXEMPT_SALES, yearIn(told)),
  );
}

/** 收入 113 万含税 tells 含税销售额. A small taxpayer's sales of a year stand apart, so that a quarter's can be told. */
function settled(told: Reading['told']): Reading['told'] {
  const { taxed, ...others } = told;
  const isApart = isSmall(told) && isWholeYear(told);
  // A year's sales of a small taxpayer go to `annual` whether taxed or not. Otherwise `taxed`
  // picks the place, and without it nothing is moved.
  const place = isApart ? 'annual' : taxed && (taxed === 'with' ? 'amount' : 'sales');
  // `more` holds a second sales figure. Then everything is returned as told, and `missing` can ask
  // which one is meant.
  const [sold = 'annual', ...more] = SOLD.filter((input) => told[input] !== undefined);
  if (!place || told[sold] === undefined || more.length > 0) return told;
  // `taxed` is dropped once `amount` or `sales` expresses it: turnover 1,130,000 with tax becomes
  // amount 1,130,000. Under `annual` it has to stay, because that name doesn't tell.
  const entries = Object.entries(isApart ? told : others);
  return Object.fromEntries(
    entries.map(([input, value]) => [input === sold ? place : input, value]),
  );
}

/** Whether a quarter's or a month's sales, they are exempt up to the one limit and taxed above the other. */
const smallCases = (told: Told, sales: number): Case[] => {
  // A rate in the question goes before this levy, which depends on the year.
  const levy = isInForce(REDUCED_LEVY, yearIn(told)) ? REDUCED_LEVY.value : VAT_LEVY_RATE;
  const small = { taxpayer: 'small', rate: `${told['rate'] ?? levy}` };
  // Only between the month's and the quarter's limit does the period change the result, so only
  // there are both shown. The factor 3.1 leaves room for sums that include a 3% levy: 3 × 1.03 =
  // 3.09.
  const isOpen =
    told['annual'] === undefined &&
    told['period'] === undefined &&
    sales > EXEMPT_SALES.value &&
    sales <= EXEMPT_SALES.value * 3.1;
  // Comes before the split by period, so a told invoice gives a single case whatever the sum.
  if (told['invoice']) return [['小规模纳税人', { ...small, period: 'invoice' }]];
  return isOpen
    ? [
        ['小规模纳税人，按季申报，整季只有这些', { ...small, period: 'quarterly' }],
        ['小规模纳税人，按月申报', { ...small, period: 'monthly' }],
      ]
    : [['小规模纳税人', small]];
};

const deducts = (told: Told): boolean =>
  ['input', 'purchases', 'purchased', 'credit'].some((one) => told[one] !== undefined);

/**
 * A missing rate becomes NaN, which fails the comparison, so nobody is small merely because no
 * rate was told.
 */
const isSmall = ({ taxpayer, rate }: Told): boolean =>
  taxpayer === 'small' || (taxpayer !== 'general' && Number(rate) <= VAT_LEVY_RATE);

/** Who pays the levy deducts nothing. */
const mayDeduct = (told: Told): boolean =>
  !isSmall(told) && !(Number(told['rate']) <= VAT_LEVY_RATE);

/**
 * Not the opposite of `isSmall`: with no taxpayer, rate or deduction told, both are false and
 * `vatCases` shows both kinds.
 */
const isGeneral = (told: Told): boolean =>
  told['taxpayer'] === 'general' ||
  Number(told['rate']) >= 0.06 ||
  (deducts(told) && !isSmall(told));

function vatCases(told: Told): Case[] {
  // Output tax is given directly, so neither a rate nor the kind of sales has to be varied.
  if (told['output'] !== undefined) return [];
  const { annual, rate } = told;
  const amount = soldIn(told) ?? annual;
  const rates = rate === undefined ? GENERAL_RATES : [rate];
  // Turnover of 50,000 with nothing else told gives the small taxpayer's cases and three general
  // ones, at 13%, 9% and 6%.
  const kinds: Case[] = [
    ...(isGeneral(told) || isWholeYear(told) ? [] : smallCases(told, Number(amount))),
    ...(isSmall(told)
      ? []
      : rates.map((one): Case => [`一般纳税人，税率 ${percent(one)}`, { rate: one }])),
  ];
  if ((told['amount'] ?? told['sales']) !== undefined) return kinds;
  // Neither `turnover` nor `annual` tells whether tax is included, so each kind is doubled: four
  // kinds become eight cases.
  return kinds.flatMap(([name, change]): Case[] => [
    [name, { ...change, turnover: undefined, amount }, '收入含税'],
    [name, { ...change, turnover: undefined, sales: amount }, '收入不含税'],
  ]);
}

/** 增值税 1 万 alone tells no sales, nor does 交了 5000 增值税. */
const PAID =
  '^(?:..?月的?)?增值税[是为]?\\d[\\d.]*万?元?$|[交缴纳]了?[\\d一二两三四五六七八九][^,%点]*增值税';
/** What was bought counts without its tax: neither 含税采购额 56 万 nor 采购 56 万（含税）. */
const BOUGHT_WITH_TAX = '(?<!不)含税采购|(?:采购|进项)[^\\d,]*[\\d.]+[万元]*\\(?含税(?![^),])';
/** 含税呢 behind 不含税销售额 50 万、采购 30 万 may mean both. */
const BOTH_WITH_TAX = '(?:不含税(?!采购).*采购.*,[^,\\d不]*|采购.*都)含税(?![^,]*\\d)';
/** 不含税多少 and 怎么算不含税 want another figure than the tax. */
const ASKS_PRICE = '[含未]税[^,\\d税交缴]*多少(?![^,]*税)|算不?含税(?:[,?]|$)';

export const vat = way(
  'calc_vat',
  [
    'amount',
    'sales',
    'turnover',
    'annual',
    'taxed',
    'purchases',
    'output',
    'input',
    'purchased',
    'credit',
    'rate',
    'taxpayer',
    'invoice',
    'period',
    'year',
  ],
  {
    asks: /增值税|vat|税额|进项|销项|小规模|一般纳税人|含税.*税|税.*含税/,
    not: new RegExp([PAID, BOUGHT_WITH_TAX, BOTH_WITH_TAX, ASKS_PRICE].join('|')),
    bare: ['turnover', 'input'],
    alone: 'turnover',
    results:
      '增值税|增值税额|vat|税|税额|税款|应纳税额|应纳增值税|应交增值税|应缴增值税|交税|销项税多少|销项税额多少|销项税是多少|销项税额是多少',
    words: [
      '技术服务|服务|服务业|工程|适用|准予|材料|原材料|设备|机器|衣服|服装|家具|家电|手机|电脑|建材|钢材|五金|日用品|化妆品|配件|网店|开网店|淘宝店|火锅店|咖啡店|理发店|货|东西|产品|商品|公司|企业|工厂|贸易|商贸|运输|物流|广告|设计|科技|软件|建筑|制造|加工|餐饮|店|店里|店铺|小店|门店|开店|餐馆|开餐馆|餐厅|饭店|奶茶店|超市|便利店|个体户|个体工商户',
      '上个月|上月|本期|当期|平均|都|和|一共|总共|合计|另外|还有|没有进项|抵扣|减|扣除|一张|票',
    ].join('|'),
    settled,
    // The order matters: contradictions between taxpayer, rate and deductions return first, as the
    // later questions rely on a settled kind of taxpayer.
    missing: (told) => {
      // 6% stands in for an untold rate. On sales of 500,000 a `purchased` of 30,000 still passes
      // as tax, while 35,000 is asked about.
      const { amount, sales, turnover, output, input, purchased, rate = 0.06 } = told;
      const sold = soldIn(told) ?? told['annual'];
      const said = Number(told['rate'] ?? VAT_LEVY_RATE);
      // An untold rate falls back to the levy itself, which contradicts neither kind. A small
      // taxpayer at 6% or a general one at 1% does.
      if (isSmall(told) ? said > VAT_LEVY_RATE : said < VAT_LEVY_RATE)
        return ['是小规模还是一般纳税人'];
      // Reached by a general taxpayer at exactly the levy rate, who has told something to deduct.
      if (!isSmall(told) && !mayDeduct(told) && deducts(told))
        return ['适用税率（按 3% 征收的，不能抵扣进项）'];
      if (isSmall(told) && isWholeYear(told)) return ['一个季度的销售额'];
      if (isSmall(told) && sold === undefined) return ['销售额'];
      // 进项 3 万 is a tax, unless the sales bear none so high.
      const isPurchase = !isSmall(told) && Number(purchased) > Number(sold) * Number(rate);
      return [
        (sold ?? output) === undefined && '销售额或销项税额',
        isPurchase && output === undefined && '进项是税额还是不含税金额',
        output !== undefined && (input ?? purchased) === undefined && '进项税额',
        [amount, sales, turnover, output].filter((one) => one !== undefined).length > 1 &&
          '哪一个是销售额',
      ];
    },
    cases: vatCases,
    remarks: (told) => {
      const isReduced = isInForce(REDUCED_LEVY, yearIn(told));
      const levy = `小规模纳税人的征收率是 ${percent(VAT_LEVY_RATE)}，${endOf(REDUCED_LEVY)}前减按 ${percent(REDUCED_LEVY.value)}（${REDUCED_LEVY.source}）；开专票的部分不免税。`;
      return [
        isSmall(told) && deducts(told) && '小规模纳税人不抵扣进项税额。',
        told['taxpayer'] !== 'general' &&
          told['output'] === undefined &&
          !(Number(told['rate']) >= 0.06) &&
          !isWholeYear(told) &&
          // Of a small taxpayer alone the calculator says it.
          (isReduced ? levy : told['taxpayer'] !== 'small' && `${outsideOf(REDUCED_LEVY)}。`),
        !isGeneral(told) &&
          isWholeYear(told) &&
          '小规模纳税人按季度计算，这里没有算；写明「小规模」和一个季度的销售额，就能算出。',
        mayDeduct(told) &&
          (told['output'] ?? told['input'] ?? told['purchased'] ?? told['purchases']) ===
            undefined &&
          '一般纳税人没有扣除进项税额；有可抵扣的进项，应纳税额相应减少。',
      ];
    },
  },
);

/** ¥500.00（5%） */
const cityTaxIn = (place: keyof typeof SURCHARGE_CITY_RATES, { paid }: Told): string => {
  // `paid` has to be told, or the amount is NaN. With 10,000 paid, a rate of 5% gives ¥500.00.
  const rate = SURCHARGE_CITY_RATES[place];
  return `${formatCalcValue(cents(Number(paid) * rate), true)}（${percent(rate)}）`;
};

/**
 * Stands before `vat` in `WAYS`, because 增值税 1 万，附加税多少 matches the `asks` of both.
 */
export const surcharges = way('calc_vat', ['paid', 'location', 'year'], {
  asks: /附加|城建税/,
  question: { topic: '附加税', examples: ['增值税 1 万，附加税多少'] },
  results: '附加税|附加税费|附加费|附加|城建税|教育费附加|地方教育附加|税|税费',
  words: '公司|企业|一般纳税人|上个月|上月|本季度|一共|总共|合计|和|分别|各多少|各是多少',
  alone: 'paid',
  missing: ({ paid }) => [paid === undefined && '已缴的增值税'],
  // Without a location the city's rate is assumed, and the remark works out the other two from the
  // same `paid`.
  remarks: (told) => [
    told['location'] === undefined &&
      `按市区计算；城建税在县城、镇是 ${cityTaxIn('county', told)}，在其他地区是 ${cityTaxIn('other', told)}，教育费附加和地方教育附加各地相同。`,
    isInForce(HALVED_SURCHARGES, yearIn(told))
      ? `小规模纳税人、小型微利企业和个体工商户减半征收（执行至 ${endOf(HALVED_SURCHARGES)}）。`
      : `${outsideOf(HALVED_SURCHARGES)}。`,
  ],
});
