import { cents } from '../../../calc/money.ts';
import {
  VAT_EXEMPT_MONTHLY,
  VAT_EXEMPT_QUARTERLY,
  VAT_RATE_OF_SALES,
  VAT_REDUCED_LEVY,
  VAT_SMALL_UP_TO,
} from '../../../calc/rates/vat.ts';
import { periodOf, TIMES_A_YEAR } from '../reading/period.ts';
import { assign, read, type Labels, type Reading } from '../reading/reading.ts';
import { ASKS_FIGURE, figures, percent, yuan, type Reply } from './matter.ts';

const TAX =
  /vat|价税合计|税额|小规模.*税|(?:卖了[\d一二两三四五六七八九十]|营业额|销售额|流水).*税|销项|进项|(?:专票|普票|发票|开票|开了?.{0,8}票).*税/;
const OTHERWISE =
  /土地增值税|土增税|出口|进口|退税|差额|预缴|二手|不动产|卖房|房租|租金|个税|所得税|丢|作废|红冲|认证|真伪|留抵退/;

/** What an amount is called that VAT is levied on. */
export const SALES =
  /不含税(?:收入|销售额|价|金额|营业额)?|销项金额|销售额?|收入|营业额|营收|流水|生意|服务费|货款|卖|做了|开票|开了?|普票|普通发票|(?<!专用)发票/;

const LABELS = {
  outputTax: { words: /销项(?:税额?)?(?!金额)/ },
  inputTax: { words: /进项(?:税额?)?(?!金额)|抵扣/ },
  purchases: { words: /进项金额|采购(?:额|金额)?|进货/ },
  credit: { words: /留抵(?:税额)?/ },
  withTax: { words: /(?<!不)含税(?:收入|销售额|价|金额|营业额)?|价税合计/ },
  quarter: {
    words: /(?:这个?|本|第?[一二三四1-4])季度?(?:一共|总共|合计|销售额?|收入|营业额|开票|卖了?)*/,
  },
  special: { words: /专票|专用发票/ },
  sales: { words: SALES },
} satisfies Labels<string>;

const EXAMPLE = '小规模纳税人，这个季度收入 40 万，增值税多少';
const asked = (missing: string | string[], bare?: string): Reply => ({
  is: 'asked',
  topic: '增值税',
  missing: [missing].flat(),
  example: EXAMPLE,
  ...(bare && { bare }),
});

const ALL_SALES = new RegExp(VAT_RATE_OF_SALES.map(([, words]) => `(${words})`).join('|'), 'g');

/** Of 货物运输 the last word decides; nothing when sales of several rates are named. */
export function rateOfSales(text: string): number | undefined {
  const named = [...text.matchAll(ALL_SALES)].filter(
    ({ 0: words, index }, at, all) => all[at + 1]?.index !== index + words.length,
  );
  const rates = named.map(([, ...groups]) => VAT_RATE_OF_SALES[groups.findIndex(Boolean)]![0]);
  return new Set(rates).size === 1 ? rates[0] : undefined;
}

/** Said of an amount behind it: 32 万（含税）. What asks for it is 含税多少. */
const WITH_TAX_BEHIND =
  /[\d万千百元块][,(]?(?:都?是|均为|已)?含税(?!多少|吗|价|总|金额|怎|是|要|呢|后|还)/;

/** 价税合计多少, 不含税是多少, 开票开多少 */
const ASKS_SUM = /(?:价税合计|含税|开票)[^\d,，;；。?？]{0,6}多少/;

const VAT_SHARES = [0.01, 0.03, 0.05, 0.06, 0.09, 0.13];

const TITLE = 'VAT 计算结果';

/** Output tax less input tax, however the two were told. */
function balance(
  output: [number, string],
  input: number,
  credit: number,
  assumes: string[],
  total: string | false = false,
): Reply {
  const rest = cents(output[0] - input - credit);
  const payable = Math.max(rest, 0);
  const answer = figures(
    'calc_vat',
    TITLE,
    [
      `- **应纳增值税**：${yuan(payable)}`,
      total && `- **价税合计**：${total}`,
      rest < 0 && `- **留抵下期**：${yuan(-rest)}`,
      `- **销项税额**：${yuan(output[0])}${output[1]}`,
      `- **进项税额**：${yuan(input)}`,
      credit > 0 && `- **上期留抵**：${yuan(credit)}`,
      '- **法律依据**：《增值税法》第 8、14 条：应纳税额为当期销项税额抵扣当期进项税额后的余额',
    ],
    assumes,
  );
  return { ...answer, vat: { payable, isSmallTaxpayer: false } };
}

/** Small taxpayers are exempt up to a limit, but for special invoices, and pay on the whole above it. */
function smallTaxpayer(
  sales: number,
  special: number,
  isWithTax: boolean,
  rate: number,
  { text }: Reading,
): Reply {
  const period = periodOf(text);
  const netOf = (amount: number) => (isWithTax ? amount / (1 + rate) : amount);
  const net = netOf(sales);
  const aQuarter = {
    everyMonth: net * 3,
    quarter: net,
    year: net / 4,
    month: /按月/.test(text) ? net * 3 : undefined,
  };
  const known = period && aQuarter[period];
  // One month's sales below its own limit are exempt, and above a quarter's taxed, whoever files how.
  if (
    known === undefined &&
    net > VAT_EXEMPT_MONTHLY &&
    net <= VAT_EXEMPT_QUARTERLY &&
    special < sales
  )
    return asked('这个季度一共多少销售额（按月申报的，写明「按月申报」）', '这个季度一共');

  const average =
    period === 'year' ? ['按四个季度平均计算；某个季度超过 30 万元的，那个季度全额征税。'] : [];
  const isExempt = (known ?? net) <= VAT_EXEMPT_QUARTERLY;
  const taxed = isExempt ? special : sales;
  const basis = `- **法律依据**：《增值税法》第 ${taxed === 0 ? '23' : '9、11'} 条；财政部 税务总局公告 2023 年第 19 号（执行至 2027 年底）`;
  if (taxed === 0) {
    const exempt = figures(
      'calc_vat',
      TITLE,
      [
        `- **应纳增值税**：${yuan(0)}，免征`,
        '- **免征额度**：季度销售额不超过 30 万元（按月申报的，每月不超过 10 万元），不含税',
        basis,
      ],
      [...average, '开了增值税专用发票的部分不免税。'],
    );
    return { ...exempt, vat: { payable: 0, isSmallTaxpayer: true } };
  }
  const taxOn = (amount: number) => cents(cents(amount) * rate);
  const payable = taxOn(netOf(taxed));
  const answer = figures(
    'calc_vat',
    TITLE,
    [
      `- **应纳增值税**：${yuan(payable)}${period === 'everyMonth' ? '（每月）' : ''}`,
      `- **计算公式**：${isWithTax ? `${taxed} ÷ (1 + ${percent(rate)})` : taxed} × ${percent(rate)}`,
      '- **纳税人类型**：小规模纳税人',
      basis,
    ],
    [
      ...average,
      ...(taxed < sales ? ['普通发票的部分在免征额度内，只对专用发票的部分征税。'] : []),
      ...(rate === VAT_REDUCED_LEVY
        ? ['征收率 3%，2027 年底前减按 1%；放弃减税、开 3% 专票的部分按 3%。']
        : []),
      isWithTax
        ? '收入按含税计算。'
        : `收入按不含税计算；如果是含税收入，应纳 ${yuan(taxOn(taxed / (1 + rate)))}。`,
    ],
  );
  return { ...answer, vat: { payable, isSmallTaxpayer: true, isWithinLimit: isExempt } };
}

/** 1 月 9.8 万，2 月 10.3 万，3 月 10.1 万: what a quarter's three months come to. */
function quarterIn({ text, figures: all }: Reading): string | undefined {
  const amounts = all.filter(({ unit }) => unit === 'yuan');
  const [first] = amounts;
  const last = amounts.at(-1);
  const months = amounts.map(({ at }) => /(\d+)月[^\d,;]*$/.exec(text.slice(0, at)));
  const [begin, ...others] = months.map((month) => Number(month?.[1]));
  const isQuarter =
    begin! % 3 === 1 &&
    others.length === 2 &&
    others.every((month, at) => month === begin! + at + 1);
  if (!first || !last || !isQuarter) return undefined;
  const named = text.slice(months[0]!.index, last.end);
  const kind = /(?<!不)含税/.test(named) ? '含税收入' : '销售额';
  const total = cents(amounts.reduce((sum, { value }) => sum + value, 0));
  return `${text.slice(0, months[0]!.index)}季度${kind}${total}元${text.slice(last.end)}`;
}

export function vat(question: Reading): Reply | undefined {
  const quarter = quarterIn(question);
  const reading = quarter ? read(quarter) : question;
  const { text } = reading;
  // 毛利率 30% is none.
  const rates = reading.figures.flatMap(({ unit, value }) =>
    unit === 'share' && VAT_SHARES.includes(value) ? value : [],
  );
  const asksSum = ASKS_SUM.test(text);
  const isMeant = TAX.test(text) || (asksSum && rates.length > 0);
  if (!isMeant || OTHERWISE.test(text)) return undefined;
  const found = assign(reading, LABELS);
  const { told, open, unclear } = found;
  if (rates.length > 1 && new Set(rates).size > 1) return undefined;
  const amounts = open.filter(({ unit }) => unit === 'yuan');
  const [given] = rates;
  const single = Object.keys(told).length === 0 && amounts.length === 1 ? amounts[0] : undefined;
  const whole = told.quarter ?? told.sales ?? told.withTax ?? single?.value;
  // 专票 10 万，普票 15 万 are added up; of 销售额 40 万，专票 10 万 the whole is told.
  const isApart =
    /普票|普通发票|另外?|还有|[没无未不]开?票/.test(text) && !/其中|里面|里有/.test(text);
  const sales =
    told.special === undefined || (whole !== undefined && whole >= told.special && !isApart)
      ? whole
      : told.special + (whole ?? 0);
  // 增值税税率, 起征点 and the like ask for rules.
  if (Object.keys(told).length === 0 && !single) {
    return /(?:交|缴|纳).{0,4}多少|多少钱/.test(text) && !/税率|起征|标准/.test(text)
      ? asked(['销售额', '一般纳税人还是小规模纳税人'], '销售额')
      : undefined;
  }
  const isAsked =
    asksSum ||
    ASKS_FIGURE.test(text) ||
    /应[交缴纳]|要[交缴]|税额|^vat(?![专普发电])|vat\p{P}*$/u.test(text);
  if (!isAsked && told.inputTax === undefined) return undefined;
  if (unclear || single?.vague || single?.currency || (!single && amounts.length > 0))
    return asked('确切的金额（人民币），分别是什么');

  const { outputTax, inputTax = 0, credit = 0, purchases } = told;
  if (outputTax !== undefined && sales === undefined) {
    return told.inputTax === undefined && !/没有进项/.test(text)
      ? asked('进项税额', '进项税额')
      : balance([outputTax, ''], inputTax, credit, []);
  }
  if (sales === undefined) return asked('销售额或销项税额');
  const special = told.special ?? (/专票|专用发票/.test(text) ? sales : 0);

  const isWithTax = told.withTax !== undefined || WITH_TAX_BEHIND.test(text);
  const isSmall = /小规模|个体户|个体工商/.test(text);
  const isGeneral =
    /一般(?:纳税人|计税)/.test(text) || (given ?? 0) >= 0.06 || told.inputTax !== undefined;
  if (isSmall && !isGeneral)
    return smallTaxpayer(sales, special, isWithTax, given ?? VAT_REDUCED_LEVY, reading);
  if (!isGeneral) {
    if (given !== undefined) return smallTaxpayer(sales, special, isWithTax, given, reading);
    const period = periodOf(text);
    if (sales * (period ? TIMES_A_YEAR[period] : 1) < VAT_SMALL_UP_TO)
      return asked('一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）');
  }
  const rate = given ?? rateOfSales(text);
  if (rate === undefined) return asked('卖的是什么，或者税率（13%、9%、6%）');
  const net = isWithTax ? sales / (1 + rate) : sales;
  const output = cents(cents(net) * rate);
  if (inputTax > output && !/进项税/.test(text)) return asked('进项是税额还是不含税金额');
  const input = inputTax + cents((purchases ?? 0) * rate);
  const assumes = [
    isWithTax
      ? '收入按含税计算。'
      : `收入按不含税计算；如果是含税收入，销项税额是 ${yuan(cents(cents(sales / (1 + rate)) * rate))}。`,
    input === 0 && '没有扣除进项税额；有可抵扣的进项，应纳税额相应减少。',
    purchases !== undefined && '进项金额按不含税、税率相同计算。',
  ].filter((one) => typeof one === 'string');
  const total = isWithTax ? sales : cents(net + output);
  return balance(
    [output, `（${Number(net.toFixed(2))} × ${percent(rate)}）`],
    input,
    credit,
    assumes,
    asksSum && `${yuan(total)}（不含税 ${yuan(cents(net))}）`,
  );
}
