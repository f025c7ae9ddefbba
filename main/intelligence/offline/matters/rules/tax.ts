/*
 * Holds tax questions that are answered from fixed text, as a list of rules, together with the
 * small functions that work out a sum for some of them. A rule carries patterns for the question,
 * often a `not` pattern, a Chinese answer, and in some cases a `figure` function that turns the
 * Reading into a sentence with the amount, or into undefined when the question lacks what it
 * needs. Many patterns look for `vat` in Latin letters among Chinese words, so they rely on text
 * that names the tax that way. Rates stand both in functions and in answers, and have to be
 * changed in step.
 */
import { cents } from '../../../../calc/money.ts';
import type { Reading } from '../../reading/reading.ts';
import { yuan } from '../matter.ts';
import { rateOfSales } from '../vat.ts';
import { amountAYear, amountIn, HOW_MUCH, percent, prepared, shareOf, type Rule } from './rule.ts';

/** 个人所得税扣缴申报管理办法（试行）第8条 */
function onServices(reading: Reading): string | undefined {
  const amount = amountIn(reading);
  const days = reading.figures.find(({ unit }) => unit === 'days')?.value;
  const isDaily = /一天|每天|日薪|日结/.test(reading.text);
  // A day rate is no payment until the number of days is known; the `days!` below relies on this
  // check.
  if (amount === undefined || (isDaily && days === undefined)) return undefined;
  const income = isDaily ? amount * days! : amount;
  const taxable = income <= 4000 ? Math.max(income - 800, 0) : income * 0.8;
  // The quick deduction keeps the tax continuous where brackets meet: 20,000 gives 4,000 and
  // 50,000 gives 13,000 by either neighbouring row. A new rate needs a new deduction.
  const [rate, quick] =
    taxable <= 20_000 ? [0.2, 0] : taxable <= 50_000 ? [0.3, 2000] : [0.4, 7000];
  const isText = /稿/.test(reading.text);
  // Manuscript fees skip the brackets: 10,000 leaves 8,000, of which 70% is taxed at 20%, so 1,120
  // is withheld.
  const tax = cents(isText ? taxable * 0.7 * 0.2 : taxable * rate - quick);
  return `**付款时预扣个税：${yuan(tax)}**，到手 ${yuan(income - tax)}`;
}

/** 《个人所得税法》附表二, halved up to two million by 财政部 税务总局公告2023年第12号 */
function onOwnBusiness(reading: Reading): string | undefined {
  const profit = amountAYear(reading);
  if (profit === undefined || !/利润|赚|净|所得额|成本/.test(reading.text)) return undefined;
  const isTaxable = /所得额/.test(reading.text);
  const taxable = isTaxable ? profit : Math.max(profit - 60_000, 0);
  // The halving below is applied to the whole tax, which holds only up to two million, so a larger
  // income gets no figure.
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

function onProfit(reading: Reading): string | undefined {
  // `??` falls through only when no yearly amount was read, so a yearly profit of 0 stays 0.
  const profit = amountAYear(reading) ?? amountIn(reading);
  const { text } = reading;
  // The lookahead keeps 所得税, the name of the tax itself, from passing as a word for profit.
  if (profit === undefined || !/利润|赚|盈利|所得额?(?!税)|净|挣|成本/.test(text)) return undefined;
  if (/高新|西部|技术先进/.test(text))
    return `**企业所得税：${yuan(profit * 0.15)}**（${profit} × 15%）`;
  // The rate covers the whole profit, not the part above the limit: 3,000,000 gives 150,000, while
  // one yuan more gives 750,000.25.
  return profit <= SMALL_PROFIT
    ? `**企业所得税：${yuan(profit * 0.05)}**（${profit} × 5%，符合小型微利企业条件；不符合的按 25%，是 ${yuan(profit * 0.25)}）`
    : `**企业所得税：${yuan(profit * 0.25)}**（${profit} × 25%；应纳税所得额超过 300 万元，不能享受小型微利企业的 5%）`;
}

/** 《印花税法》 附表 */
const STAMPED: readonly [RegExp, string, number][] = [
  [/注册资本|实收资本|资本公积|账簿/, '营业账簿', 0.00025],
  [/借款|贷款/, '借款合同', 0.00005],
  [/租赁|租房|房租|出租/, '租赁合同', 0.001],
  [/产权|房屋买卖|股权转让|土地/, '产权转移书据', 0.0005],
  [/承揽|加工|建设工程|施工|工程|装修|运输|技术/, '承揽、建设工程、运输、技术合同', 0.0003],
  [/购销|买卖|采购|销售|供货/, '买卖合同', 0.0003],
];

function stampDuty(reading: Reading): string | undefined {
  const { text, figures } = reading;
  const amount = amountIn(reading);
  const found = STAMPED.find(([words]) => words.test(text));
  if (amount === undefined || !found) return undefined;
  const [, name, rate] = found;
  // A lease is stamped on the rent of its whole time.
  const years = figures.find(({ unit }) => unit === 'years')?.value ?? 1;
  // Rent by the month is multiplied out, with one year assumed when none is told: 5,000 a month
  // for two years is 24 × 5,000 = 120,000, stamped at 1‰ with 120. Monthly words are tested first,
  // so they win over yearly ones.
  const times = /月租|每个?月|一个月/.test(text)
    ? Math.round(years * 12)
    : /年租|每年|年付/.test(text)
      ? years
      : 1;
  const whole = times === 1 ? amount : `${amount} × ${times}`;
  // toPrecision drops floating-point tails from the per-mille rate and Number strips the zeros it
  // pads, so 0.00025 prints as 0.25.
  return `**印花税：${yuan(cents(amount * times * rate))}**（${name}，${whole} × ${Number((rate * 1000).toPrecision(3))}‰）`;
}

/** 财政部 税务总局 住房城乡建设部公告2024年第16号 */
function deedTax(reading: Reading): string | undefined {
  const { text, figures } = reading;
  const price = amountIn(reading);
  const area = figures.find(({ unit }) => unit === 'area')?.value;
  const isFirst = /首套|第一套|一套房|唯一/.test(text);
  const isSecond = /二套|第二套/.test(text);
  // Equal flags mean that the question names neither a first nor a second home, or both; either
  // way the rate can't be chosen.
  if (price === undefined || area === undefined || isFirst === isSecond) return undefined;
  // Up to and including 140 square metres both homes pay 1%. Above that, 2,000,000 costs 30,000
  // for a first home and 40,000 for a second.
  const rate = area <= 140 ? 0.01 : isFirst ? 0.015 : 0.02;
  return `**契税：${yuan(cents(price * rate))}**（${price} × ${percent(rate)}，不含增值税的价格）`;
}

function letProperty(reading: Reading): string | undefined {
  const rent = amountAYear(reading);
  if (rent === undefined || !/租/.test(reading.text)) return undefined;
  // Without a word for a dwelling the higher rate applies: 60,000 of yearly rent gives 7,200,
  // against 2,400 for a home.
  const [rate, whose] = /住宅|住房|公寓/.test(reading.text)
    ? [0.04, '个人出租住房']
    : [0.12, '出租经营用房'];
  return `**一年房产税：${yuan(cents(rent * rate))}**（${whose}，${rent} × ${percent(rate)}；个人、小规模纳税人、小型微利企业和个体工商户减半，是 ${yuan(cents((rent * rate) / 2))}）`;
}

/**
 * Two rules with the same id share this text, one found by words for a threshold, the other by 小规模
 * with a bound such as 以内.
 */
const VAT_THRESHOLD =
  '**小规模纳税人月销售额不超过 10 万元（按季申报的，季度不超过 30 万元）的，免征增值税。** 按不含税销售额计算；超过的，全额征税。开了专用发票的部分不免。\n\n依据：《增值税法》第 23 条；财政部 税务总局公告 2023 年第 19 号，执行至 2027 年底';

/** Taxes that no calculator of this machine knows. */
export const TAX_RULES: readonly Rule[] = [
  {
    id: 'tax_severance',
    about: [/经济补偿|离职补偿|辞退补偿|补偿金|赔偿金|n\+1|遣散/, /个税|个人所得税|交税|扣税|缴税/],
    text: '**经济补偿金在当地上年度职工平均工资（年）三倍以内的部分，免征个人所得税。** 超过的部分不并入当年综合所得，单独按综合所得税率表计税。\n\n依据：财税〔2018〕164 号第五条',
  },
  {
    id: 'tax_dividend',
    about: [/分红|股息|红利/, /税/],
    not: /(?:法人|企业)股东|企业所得税/,
    figure: shareOf(0.2, '应纳个税'),
    text: '**个人从公司取得的分红，按 20% 缴个人所得税**，不减除费用，由公司代扣代缴。上市公司股票的分红，持股超过一年的免税，一个月以上至一年的减半。\n\n依据：《个人所得税法》第 2、3、6 条；财税〔2015〕101 号',
  },
  {
    id: 'tax_prize',
    about: [/彩票|中奖|中了|抽奖|奖品|偶然所得/, /税/],
    // A missing amount becomes Infinity, so a lottery question without a sum isn't told that it is
    // exempt. 10,000 itself still is; for anything higher the reading goes to shareOf with nothing
    // taken off.
    figure: (reading) =>
      /彩票|福彩|体彩/.test(reading.text) && (amountIn(reading) ?? Infinity) <= 10_000
        ? '**不用交税**：福利彩票、体育彩票一次中奖不超过 1 万元。'
        : shareOf(0.2, '应纳个税')(reading),
    text: '**中奖属于偶然所得，按 20% 缴个人所得税**，不减除费用，由发奖的单位代扣。福利彩票、体育彩票一次中奖不超过 1 万元的免税，超过的按全额征收。\n\n依据：《个人所得税法》第 2、3、6 条；财税字〔1998〕12 号、国税发〔1994〕127 号',
  },
  {
    id: 'tax_stocks',
    about: [/炒股|股票|基金/, /税/],
    not: /分红|印花|期权|激励|原始股|限售/,
    text: '**个人买卖上市公司股票、公募基金赚的钱，暂免征收个人所得税。** 卖出股票时按成交额的 0.05% 缴印花税；股票分红另按 20% 计税（持股超过一年免税）。\n\n依据：财税字〔1998〕61 号；财政部 税务总局公告 2023 年第 39 号',
  },
  {
    id: 'tax_interest',
    about: [/利息/, /税/],
    not: /房贷|vat|企业所得税|抵扣|诉讼|印花/,
    // A mention of 存款 or 银行 suppresses the 20% figure, since the text below calls interest on
    // deposits exempt.
    figure: (reading) =>
      /存款|银行/.test(reading.text) ? undefined : shareOf(0.2, '应纳个税')(reading),
    text: '**银行存款的利息暂免个人所得税；借钱给个人或公司取得的利息，按 20% 缴个人所得税**，不减除费用，由付利息的一方代扣。\n\n依据：《个人所得税法》第 2、3、6 条；财税〔2008〕132 号',
  },
  {
    id: 'tax_services',
    about: [
      /劳务(?:费|报酬|所得|收入)|稿费|稿酬|讲课费|课酬|讲师费|外聘|兼职|临时工|零工|日结|私活|私单|帮(?:别人|人|客户|朋友).{0,6}(?:写|做|画|拍|翻译|设计)|外快|翻译费|设计费收入/,
      /税/,
    ],
    not: /vat|一般纳税人|小规模/,
    figure: onServices,
    text: '**劳务报酬由付款方预扣个税**：每次不超过 4,000 元的减除 800 元，超过的减除 20%；余额 2 万元以内按 20%，2 万至 5 万元按 30%（速算扣除 2,000 元），超过 5 万元按 40%（速算扣除 7,000 元）。稿酬的余额再打七折，按 20%。次年汇算时并入综合所得，多退少补。\n\n依据：《个人所得税法》第 6 条；国家税务总局公告 2018 年第 61 号第 8 条',
  },
  {
    id: 'tax_pension',
    about: [/退休(?:金|工资|费)|养老金|离休/, /税/],
    not: /个人养老金|企业年金/,
    text: '**按国家统一规定发放的退休金、基本养老金，免征个人所得税。** 退休后再任职领取的工资，照常按工资薪金计税。\n\n依据：《个人所得税法》第 4 条第 7 项',
  },
  {
    id: 'tax_rent',
    about: [/(?:出租|租金|收租|房租)/, /个税|个人所得税|交.{0,4}税|税多少|多少税|住.*vat/],
    not: /公司|企业|厂房|商铺|抵扣|印花|房产税/,
    figure: (reading) => {
      const rent = amountIn(reading);
      // The allowance is counted by the month, so a rent without 月 gets no sum; nor does a
      // question about vat, as the figure is income tax.
      if (rent === undefined || !/月/.test(reading.text) || /vat/.test(reading.text))
        return undefined;
      // A rent of 3,000 leaves 2,200 and costs 220; 6,000 leaves 4,800 and costs 480.
      return `**每月个税：${yuan((rent <= 4000 ? Math.max(rent - 800, 0) : rent * 0.8) * 0.1)}**（没有另外减除税费和修缮费）`;
    },
    text: '**个人出租住房，个人所得税按 10%**：每月租金不超过 4,000 元的减除 800 元，超过的减除 20%，余额乘以 10%。另有房产税 4%（2027 年底前减半）；月租金不超过 10 万元的免征增值税。许多地方按综合征收率合并征收，以当地税务局为准。\n\n依据：《个人所得税法》第 3、6 条；财税〔2008〕24 号',
  },
  {
    id: 'tax_house_sale',
    about: [/卖.{0,12}房|二手房|房子?卖/, /税|vat/],
    not: /公司|企业|厂房|印花/,
    text: '**个人卖房，个人所得税为所得的 20%**（售价减去原值和合理税费）；不能核实原值的，多数地方按售价的 1% – 3% 核定。自用五年以上并且是家庭唯一住房的免税。购买满两年的免征增值税。\n\n依据：《个人所得税法》第 3、6 条；国税发〔2006〕108 号；财税字〔1994〕20 号',
  },
  {
    id: 'tax_shares',
    about: [/股权转让|[转卖].{0,6}股[权份]/, /税/],
    not: /印花/,
    // The 20% falls on the gain, and a bare amount may be the price, so a sum is given only when
    // the words speak of profit.
    figure: (reading) =>
      /赚|收益|差价|所得额/.test(reading.text) ? shareOf(0.2, '应纳个税')(reading) : undefined,
    text: '**个人转让股权，按所得的 20% 缴个人所得税**：转让收入减去股权原值和合理费用。价格明显偏低又没有正当理由的，税务机关可以核定。\n\n依据：《个人所得税法》第 3、6 条；国家税务总局公告 2014 年第 67 号',
  },
  {
    id: 'tax_own_business',
    about: [/个体户|个体工商户|经营所得|个人独资/, /税/],
    not: /vat|发票|专票/,
    figure: onOwnBusiness,
    text: '**个体工商户按「经营所得」缴个人所得税**，不缴企业所得税。全年所得 3 万元以内 5%，3 万至 9 万元 10%，9 万至 30 万元 20%，30 万至 50 万元 30%，超过 50 万元 35%；不超过 200 万元的部分减半（执行至 2027 年底）。\n\n依据：《个人所得税法》第 3 条；财政部 税务总局公告 2023 年第 12 号',
  },
  {
    id: 'tax_threshold',
    about: [
      /起征点|免征额|(?:多少|几千).{0,6}(?:开始|才|以上|起).{0,4}(?:交|扣|缴|要).{0,3}税/,
      /个税|个人所得税|工资|月薪|收入/,
    ],
    not: /vat|小规模/,
    text: '**工资个税的起征点是每月 5,000 元（每年 60,000 元）。** 超过的部分还要先减去个人交的社保公积金和专项附加扣除，再计税。\n\n依据：《个人所得税法》第 6 条',
  },
  {
    id: 'tax_bonus',
    general: true,
    about: [/年终奖|一次性奖金/, /税/, /怎么|如何|税率|规定/],
    text: '**年终奖可以单独计税**：奖金除以 12，按得数查月度税率表，再用全额乘以税率、减去速算扣除数。3,000 元以内 3%，12,000 元以内 10%（210），25,000 元以内 20%（1,410），35,000 元以内 25%（2,660），更高的依次为 30%、35%、最高档。也可以并入当年工资计税，取税少的一种。\n\n依据：财税〔2018〕164 号，执行至 2027 年底\n\n写明金额就能算，例如：「年终奖 5 万，个税多少」。',
  },
  {
    id: 'vat_exempt',
    about: [
      /vat/,
      /诊所|医院|门诊|看病|诊疗|医疗服务|幼儿园|托儿所|养老院|敬老院|学历教育|自产.{0,4}农产品|自己种/,
    ],
    not: /美容|整形|培训|销项|进项|设备|药店|起诉/,
    text: '**医疗机构的医疗服务，托儿所、幼儿园和养老机构的育养服务，学校的学历教育，农业生产者销售的自产农产品，免征增值税。** 其他收入（如单独卖货、出租场地、培训班）照常征税，要分开核算。\n\n依据：《增值税法》第 24 条',
  },
  {
    id: 'vat_threshold',
    about: [/vat|小规模/, /起征点|免征额|免税额|免税标准|多少(?:以内|以下)|多少.{0,6}免/],
    text: VAT_THRESHOLD,
  },
  {
    id: 'vat_threshold',
    general: true,
    about: [/小规模/, /不到|以内|以下|没?不?有?超过/, /税/],
    text: VAT_THRESHOLD,
  },
  {
    id: 'vat_rate_of_sales',
    general: true,
    about: [/vat|开票|专票|税率/, /税率|几个点|多少|百分之几/],
    not: /小规模|所得税|起征|出口|进口/,
    needsFigure: true,
    figure: ({ text }) => {
      // Tested before rateOfSales so that international carriage is answered with the zero rate,
      // whatever the lookup would find for transport.
      if (/国际(?:货物)?运输/.test(text))
        return '**国际运输服务适用零税率**（要有相应的经营资质）。';
      const rate = rateOfSales(text);
      return rate === undefined ? undefined : `**${percent(rate)}**（一般纳税人）`;
    },
    text: '一般纳税人销售货物、加工修理、出租设备 13%，运输、建筑、农产品 9%，多数服务 6%；小规模纳税人 3%，2027 年底前减按 1%。\n\n依据：《增值税法》第 10、11 条',
  },
  {
    id: 'vat_small_rate',
    general: true,
    about: [/小规模/, /征收率|税率|几个点|百分之几/],
    text: '**小规模纳税人的征收率是 3%，2027 年底前减按 1%。** 季度销售额不超过 30 万元的免征（开专票的部分除外）。\n\n依据：《增值税法》第 11 条；财政部 税务总局公告 2023 年第 19 号',
  },
  {
    id: 'vat_taxpayer',
    general: true,
    about: [
      /一般纳税人|小规模/,
      /标准|条件|什么时候|必须|多少.{0,6}(?:转|升|成为|认定|变)|(?:超过|到|达到)多少|区别/,
    ],
    text: '**年应征增值税销售额超过 500 万元的，要登记为一般纳税人。** 按连续 12 个月（或四个季度）累计，不含税。没有超过、但会计核算健全的，也可以申请登记。\n\n依据：《增值税法》第 9 条',
  },
  {
    id: 'stamp_duty',
    about: [/印花税/],
    not: /股票/,
    figure: stampDuty,
    text: '**印花税按合同金额（不含列明的增值税）计算，双方各自缴纳**：买卖、承揽、建设工程、运输、技术合同万分之三，借款合同万分之零点五，租赁合同千分之一，产权转移书据万分之五，营业账簿万分之二点五。小规模纳税人、小型微利企业和个体工商户减半（执行至 2027 年底）。\n\n依据：《印花税法》附表；财政部 税务总局公告 2023 年第 12 号',
  },
  {
    id: 'deed_tax',
    about: [/契税/],
    figure: deedTax,
    text: '**住房契税**：家庭唯一住房，140 平方米及以下 1%，以上 1.5%；第二套住房，140 平方米及以下 1%，以上 2%。其他房产按当地税率 3% – 5%。\n\n依据：《契税法》第 3 条；财政部 税务总局 住房城乡建设部公告 2024 年第 16 号',
  },
  {
    id: 'property_tax',
    about: [/房产税/],
    figure: letProperty,
    text: '**房产税**：自用的经营用房，按房产原值减除 10% – 30% 后的余值，每年 1.2%；出租的，按不含税租金的 12%；个人出租住房 4%。个人自住的住房不征（上海、重庆的试点除外）。\n\n依据：《房产税暂行条例》第 3、4、5 条；财税〔2008〕24 号',
  },
  {
    id: 'cit_rate',
    about: [/小微|小型微利/, /标准|条件|什么|认定|怎么算/],
    text: prepared('cit_rate'),
  },
  {
    id: 'cit_rate',
    about: [
      /企业所得税|公司所得税|企业税率|(?:公司|企业|厂|店).{0,10}(?:利润|赚|盈利|挣).*税|(?:利润|盈利).{0,12}所得税|税.*(?:公司|企业)的?利润/,
      HOW_MUCH,
    ],
    not: /个体|个税|个人所得税|vat|怎么做账|分录|汇算清缴|预缴|申报表|研发/,
    figure: onProfit,
    text: prepared('cit_rate'),
  },
];
