/*
 * Works out mainland and Hong Kong taxes from what a form sent. Handlers read entries through the
 * Form functions, which fill in the usual value for an untouched field. Because number refuses
 * anything below zero, a profit that may be a loss goes through signed instead. Rates come from
 * the tables here, from yearlyTax or from the shared relief and VAT constants, and amounts are
 * rounded with fixed as the answer is built, after the arithmetic.
 */
import { isInForce, outsideOf, SMALL_PROFITS } from '#main/calc/rates/reliefs.ts';
import { VAT_RATE } from '#main/calc/rates/vat.ts';
import { declaredYear } from '#main/calc/vat.ts';
import { yearlyTax } from './rates.ts';
import { fixed, percent, tools, type Form } from './tool.ts';

/**
 * Entries are monthly but the tax bands are yearly, so the remainder is multiplied by 12 and the
 * tax divided by 12 again. A salary of 10,000 with 1,000 insurance leaves 48,000 a year, 2,280
 * tax, 190 a month and 8,810 paid out.
 */
function wageTax({ number }: Form) {
  const [salary, insurance, extra] = [number('salary'), number('insurance'), number('deduction')];
  const taxable = Math.max(0, (salary - 5000 - insurance - extra) * 12);
  const { rate, quick, tax } = yearlyTax(taxable);
  // The deduction in the answer is the band's quick figure, not the form entry of the same name.
  return {
    annual_income: salary * 12,
    taxable_income: fixed(taxable),
    rate: percent(rate),
    deduction: quick,
    tax,
    monthly_tax: fixed(tax / 12),
    net_salary: fixed(salary - insurance - tax / 12),
    legal_basis: '《个人所得税法》第 3、6 条',
  };
}

/** 《印花税法》税目税率表; selling shares is taxed at half the rate since 2023-08-28. */
const STAMP_RATES: Record<string, number> = {
  purchase_sale: 0.0003,
  processing: 0.0003,
  construction: 0.0003,
  transport: 0.0003,
  technology: 0.0003,
  lease: 0.001,
  warehouse: 0.001,
  loan: 0.00005,
  property_insurance: 0.001,
  property_transfer: 0.0005,
  business_book: 0.00025,
  stock_sale: 0.0005,
};

/** 小型微利企业: a year's taxable income, 财政部 税务总局公告2023年第12号 */
const SMALL_PROFIT = 3_000_000;

export const taxTools = tools({
  '/api/finance/calc/salary-tax': wageTax,
  '/api/finance/calc/iit': wageTax,
  '/api/finance/calc/vat': (form) => {
    const { number } = form;
    // An entered output tax, even 0, asks for the balance of a period. Otherwise the amount
    // includes the tax and is split by division: 113 / 1.13 is 100 net and 13 tax.
    if (!form.has('output_tax')) {
      const rate = number('rate', 0.13);
      const net = number('amount') / (1 + rate);
      return { price_without_tax: fixed(net), vat_amount: fixed(net * rate), rate: percent(rate) };
    }
    // One signed balance serves both results: 100 − 130 + 10 is −20, hence 0 to pay and 20 carried
    // on.
    const due =
      number('output_tax') - number('input_tax') + number('transfer_out') - number('carryover');
    return {
      应纳税额: fixed(Math.max(0, due)),
      留抵税额: fixed(Math.max(0, -due)),
      surcharge: fixed(Math.max(0, due) * 0.12),
      formula: '销项 −（进项 − 进项转出）− 上期留抵',
    };
  },
  '/api/finance/calc/stamp-tax': ({ number, text }) => {
    const rate = STAMP_RATES[text('contract_type', 'purchase_sale')] ?? 0.0003;
    return {
      应纳税额: fixed(number('amount') * rate),
      rate: `${fixed(rate * 100, 4)}%`,
      legal_basis: '《印花税法》税目税率表',
      提示: '合同列明了不含税价的，按不含税价计算',
    };
  },
  '/api/finance/calc/cit-quarterly': ({ signed, text }) => {
    const profit = signed('quarterly_profit');
    const says = text('is_small_profit', 'false') === 'true';
    const isRelieved = isInForce(SMALL_PROFITS, declaredYear());
    // The claim, the relief's period and the limit must all hold. Exactly 3,000,000 still
    // qualifies; one yuan more puts the whole profit at 25%, not just the excess.
    const rate = says && isRelieved && profit <= SMALL_PROFIT ? SMALL_PROFITS.value : 0.25;
    return {
      本季应预缴: fixed(Math.max(0, profit) * rate),
      实际税负: percent(rate),
      提示:
        says && !isRelieved
          ? outsideOf(SMALL_PROFITS)
          : says && profit > SMALL_PROFIT
            ? '利润超过 300 万元，不符合小型微利企业条件，按 25% 计算'
            : '按累计利润计算，再减去以前季度已经预缴的税款',
    };
  },
  '/api/finance/calc/rd-deduction': (form) => {
    const { number, text } = form;
    const highTech = text('enterprise_type') === 'hnte';
    const rate = form.has('profit_amount')
      ? highTech
        ? 0.15
        : 0.25
      : number('cit_rate', 25) / 100;
    const extra = number('rd_expense');
    // Without a profit entry the deduction counts as fully usable, as Infinity brings the loss
    // below to 0.
    const profit = form.has('profit_amount') ? form.signed('profit_amount') : Infinity;
    // A profit of −100 adds to the loss: 300 of expense gives 400 to carry on and no tax saved.
    const loss = Math.max(0, extra - profit);
    // The form that asks for the company's kind counts in 万元.
    const sum = (value: number) =>
      form.has('company_type') ? `${fixed(value)} 万元` : fixed(value);
    return {
      加计扣除额: sum(extra),
      少缴所得税: sum(Math.max(0, extra - loss) * rate),
      ...(loss > 0 && { 结转以后年度的亏损额: sum(loss) }),
      加计比例: '100%',
      legal_basis: '财政部 税务总局公告 2023 年第 7 号',
      提示: '2023 年起各类企业统一按 100%，只有集成电路和工业母机企业为 120%',
    };
  },
  '/api/finance/calc/equity-incentive-tax': ({ number, text }) => {
    // Shares are entered in units of ten thousand, prices per single share.
    const gain = (number('fair_value') - number('grant_price')) * number('shares') * 10_000;
    const now = yearlyTax(Math.max(0, gain)).tax;
    const deferred = text('eligible_101', 'yes') === 'yes';
    return {
      行权收益: fixed(Math.max(0, gain)),
      现在应缴: deferred ? 0 : now,
      转让时税率: deferred ? '20%，按转让收入减成本计算' : '已按综合所得计税',
      legal_basis: '财税〔2016〕101 号',
      提示: '递延纳税要在规定期限内备案',
    };
  },
  '/api/finance/calc/export-rebate': ({ number, text }) => {
    const rate = Number(text('rebate_rate', '0.13'));
    const ceiling = number('export_amount') * rate;
    // The hint calls this again with 0, for goods taxed and refunded at the same rate; the ceiling
    // caps both answers.
    const refund = (lost: number) =>
      fixed(Math.max(0, Math.min(number('input_tax') - lost, ceiling)));
    // What is taxed higher than refunded stays with the exporter. Who knows the sum has entered it.
    const lost = number('non_deductible') || number('export_amount') * (VAT_RATE - rate);
    const isAssumed = rate < VAT_RATE && !number('non_deductible');
    return {
      应退税额: refund(lost),
      免抵退税额: fixed(ceiling),
      不得免征和抵扣税额: fixed(lost),
      formula: 'min(进项税额 − 不得免征和抵扣税额, 出口销售额 × 退税率)',
      提示: `按没有内销计算；有内销的，先用进项抵减内销税额${
        isAssumed
          ? `。货物按 13% 征税；征税率和退税率相同的，应退 ${refund(0).toLocaleString('en-US')} 元`
          : ''
      }`,
    };
  },
  '/api/finance/hk/profits-tax/quick-estimate': ({ signed, text }) => {
    const [low, high] =
      text('entity_type', 'corporation') === 'partnership' ? [0.075, 0.15] : [0.0825, 0.165];
    const profit = Math.max(0, signed('accounting_profit'));
    // The lower rate covers the first 2,000,000 and a connected group gets none of it. For
    // 8,000,000 that is 165,000 + 990,000 = 1,155,000.
    const first =
      text('connected_persons_group', 'false') === 'true' ? 0 : Math.min(profit, 2_000_000);
    return {
      公司: text('company_name', '-'),
      課稅年度: text('period', '2024/25'),
      應繳利得稅: `HK$${fixed(first * low + (profit - first) * high).toLocaleString('en-US')}`,
      實際稅率: percent(first * low + (profit - first) * high, profit),
      提示: '以帳面利潤估算，未計稅務調整及一次性稅務寬減',
    };
  },
});
