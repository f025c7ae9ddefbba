/*
 * Computes Chinese VAT in three modes. handleCalcVAT reads the mode and the flags and passes plain
 * values on: general taxpayers set input tax and old credit against output tax, small ones pay a
 * levy on their sales unless a relief exempts them, and the remaining mode adds the surcharges to
 * a VAT amount. Derived amounts are rounded by cents before they are used further, and results go
 * out as strings.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { rowOf } from '../support/values/row-of.ts';
import { num, parseArgs, str } from './args.ts';
import { cents, pct, round } from './money.ts';
import { endOf, EXEMPT_SALES, isInForce, outsideOf, REDUCED_LEVY } from './rates/reliefs.ts';
import {
  EDUCATION_RATE,
  LOCAL_EDUCATION_RATE,
  SURCHARGE_CITY_RATES,
  VAT_LEVY_RATE,
  VAT_RATE,
} from './rates/vat.ts';

/** Whoever tells a tax needs neither its amount nor a rate. */
export function calcVATGeneral(
  outputAmount: number,
  inputAmount: number,
  rate: number,
  priorCredit: number,
  told: { output?: number | undefined; input?: number | undefined } = {},
): ResultOf<'calc_vat'> {
  // A told tax replaces the product, and because of ?? a told 0 counts as well. The amount it
  // replaces is then left out of the result.
  const outputTax = told.output ?? cents(outputAmount * rate);
  const inputTax = told.input ?? cents(inputAmount * rate);
  // One signed balance yields both figures: 42,000 means that much to pay and no credit, −13,000
  // means nothing to pay and 13,000 carried forward.
  const balance = cents(outputTax - inputTax - priorCredit);
  const payable = Math.max(balance, 0);
  // The effective rate is measured against sales, so it needs an output amount and not just a told
  // tax.
  const hasAmount = told.output === undefined;
  return {
    taxpayer_type: '一般纳税人',
    ...(hasAmount && { output_amount: `${outputAmount}` }),
    output_tax: `${outputTax}`,
    ...(told.input === undefined && { input_amount: `${inputAmount}` }),
    input_tax: `${inputTax}`,
    prior_credit: `${priorCredit}`,
    vat_payable: `${payable}`,
    carried_forward_credit: `${Math.max(-balance, 0)}`,
    ...(hasAmount && {
      effective_rate: pct(outputAmount > 0 ? round((payable / outputAmount) * 100) : 0),
      tax_rate: `${rate}`,
    }),
    formula: `销项(${outputTax}) - 进项(${inputTax}) - 上期留抵(${priorCredit})`,
    legal_basis: 'VAT Law Art. 4 & 11',
  };
}

/** Sales are declared when their period is over: in January those of the year before. */
export const declaredYear = (now = new Date()): number =>
  new Date(now.getFullYear(), now.getMonth() - 1).getFullYear();

/**
 * The revenue includes the tax. The year decides whether the exemption is in force, and the period
 * sets its limit.
 */
export function calcVATSmall(
  revenue: number,
  rate: number,
  period: string,
  year = declaredYear(),
): ResultOf<'calc_vat'> {
  const isRelieved = isInForce(EXEMPT_SALES, year);
  // A quarter gets three times the monthly limit, every other period gets it once. Without the
  // relief the limit is 0.
  const threshold = isRelieved ? EXEMPT_SALES.value * (period === 'quarterly' ? 3 : 1) : 0;
  const beforeTax = cents(revenue / (1 + rate));
  // One invoice says nothing of a period's sales.
  const isInvoice = period === 'invoice';
  // The reduced rate leaves a larger base in the same revenue: 309,000 ÷ 1.01 is 305,940.59, but ÷
  // 1.03 it is 300,000. So sales can be exempt at one rate and over the limit at the other.
  const reducedBase = cents(revenue / (1 + REDUCED_LEVY.value));
  const reduced = cents(reducedBase * REDUCED_LEVY.value).toFixed(2);
  // The threshold is one of sales before tax, while the revenue includes it.
  if (isRelieved && !isInvoice && beforeTax <= threshold) {
    // Only someone calculating with the standard levy rate needs the warning; at any other rate
    // the note stays short.
    const isTaxedReduced = rate === VAT_LEVY_RATE && reducedBase > threshold;
    const unless = isTaxedReduced
      ? `；减按 ${pct(REDUCED_LEVY.value * 100)} 开票的，不含税销售额是 ${reducedBase.toFixed(2)} 元，超过免征额度，应纳 ${reduced} 元`
      : '';
    return {
      taxpayer_type: '小规模纳税人',
      revenue: `${revenue}`,
      period,
      exempt_threshold: `${threshold}`,
      vat_payable: '0',
      note: `${period}销售额≤${threshold}元，免征VAT${unless}`,
      legal_basis: 'VAT Law Art. 5, STA Notice',
    };
  }
  const tenThousands = EXEMPT_SALES.value / 10_000;
  // Entries that don't apply are false and get filtered out, so the list can be empty, and the
  // result then has no note at all.
  const notes = isRelieved
    ? [
        rate === VAT_LEVY_RATE &&
          `${endOf(REDUCED_LEVY)}前减按 ${pct(REDUCED_LEVY.value * 100)} 征收的，应纳 ${reduced} 元`,
        isInvoice &&
          `季度销售额不超过 ${tenThousands * 3} 万元（按月申报的，每月 ${tenThousands} 万元）的，普通发票的部分免征`,
      ].filter((note) => note !== false)
    : [outsideOf(EXEMPT_SALES)];
  // The tax is taken from the rounded base: 400,000 ÷ 1.03 gives 388,349.51, and 3% of it
  // 11,650.49.
  return {
    taxpayer_type: '小规模纳税人',
    revenue_incl_tax: `${revenue}`,
    revenue_excl_tax: `${beforeTax}`,
    tax_rate: `${rate}`,
    vat_payable: `${cents(beforeTax * rate)}`,
    formula: `${revenue} ÷ (1+${rate}) × ${rate}`,
    legal_basis: 'VAT Law Art. 5',
    ...(notes.length > 0 && { note: notes.join('；') }),
  };
}

/**
 * Each surcharge is rounded before the sum, so the parts shown add up to the total: 2.35 + 1.01 +
 * 0.67 = 4.03 for a VAT of 33.50.
 */
export function calcSurcharge(vatPaid: number, location: string): ResultOf<'calc_vat'> {
  // A location without a rate of its own is charged as a city.
  const cityRate = rowOf(SURCHARGE_CITY_RATES, location) ?? SURCHARGE_CITY_RATES.city;
  const city = cents(vatPaid * cityRate);
  const education = cents(vatPaid * EDUCATION_RATE);
  const local = cents(vatPaid * LOCAL_EDUCATION_RATE);
  const total = cents(city + education + local);
  return {
    vat_paid: `${vatPaid}`,
    location,
    city_maintenance_tax: `${city}`,
    city_maintenance_rate: `${cityRate}`,
    education_surcharge: `${education}`,
    education_rate: `${EDUCATION_RATE}`,
    local_education_surcharge: `${local}`,
    local_education_rate: `${LOCAL_EDUCATION_RATE}`,
    total_surcharge: `${total}`,
    total_with_vat: `${cents(vatPaid + total)}`,
    formula: `城建(${cityRate}) + 教育(${EDUCATION_RATE}) + 地方教育(${LOCAL_EDUCATION_RATE})`,
    legal_basis: '《城市维护建设税法》、《征收教育费附加的暂行规定》',
  };
}

/**
 * Keeps a left-out flag apart from a 0: undefined lets calcVATGeneral compute the tax itself and
 * calcVATSmall fall back to its default year.
 */
const told = (flag: string | true | undefined): number | undefined =>
  flag === undefined ? undefined : num(flag);

/** The first word is the mode; every word but "general" and "small" asks for the surcharges. */
export function handleCalcVAT([mode, ...rest]: CalcArgs): ResultOf<'calc_vat'> {
  const flags = parseArgs<'calc_vat'>(rest);
  if (mode === 'general') {
    return calcVATGeneral(
      num(flags.get('output-amount')),
      num(flags.get('input-amount')),
      num(flags.get('rate'), VAT_RATE),
      num(flags.get('prior-credit')),
      { output: told(flags.get('output-tax')), input: told(flags.get('input-tax')) },
    );
  }
  if (mode === 'small') {
    return calcVATSmall(
      num(flags.get('revenue')),
      num(flags.get('rate'), VAT_LEVY_RATE),
      str(flags.get('period'), 'quarterly'),
      told(flags.get('year')),
    );
  }
  return calcSurcharge(num(flags.get('vat-paid')), str(flags.get('location'), 'city'));
}
