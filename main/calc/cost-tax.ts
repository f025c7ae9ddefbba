/*
 * Takes the VAT out of a contract amount and adds the surcharges that depend on it. The surcharges
 * are shares of the rounded VAT, not of the contract, so vat must be settled first.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { rowOf } from '../support/values/row-of.ts';
import { num, parseArgs, str } from './args.ts';
import { cents } from './money.ts';
import { CONSTRUCTION_VAT } from './rates/construction.ts';
import { EDUCATION_RATE, LOCAL_EDUCATION_RATE, URBAN_RATES } from './rates/vat.ts';

const REGION_NAMES = { city: '城市', town: '县城/镇', other: '其他' };

/** The amount is the contract's, VAT included. */
export function handleCalcCostTax(args: CalcArgs): ResultOf<'calc_cost_tax'> {
  const flags = parseArgs<'calc_cost_tax'>(args);
  const amount = num(flags.get('amount'));
  // Any other word than 'general' selects the simple method and its rate.
  const general = str(flags.get('method'), 'general') === 'general';
  const region = str(flags.get('region'), 'city');
  const regionName = rowOf(REGION_NAMES, region) ?? region;
  const rate = general ? CONSTRUCTION_VAT.general : CONSTRUCTION_VAT.simple;
  const urbanRate = rowOf(URBAN_RATES, region) ?? URBAN_RATES.city;

  // The net amount is rounded first, then taxed: 1000000 / 1.09 gives 917431.19, and 9% of that is
  // 82568.81. Net and VAT thus add up to the contract amount.
  const vat = cents(cents(amount / (1 + rate)) * rate);
  const urban = cents(vat * urbanRate);
  const education = cents(vat * EDUCATION_RATE);
  const local = cents(vat * LOCAL_EDUCATION_RATE);
  return {
    amount: `${cents(amount)}`,
    method: general ? '一般计税' : '简易计税',
    region: regionName,
    vat: `${vat}`,
    vat_rate: `${rate}`,
    surcharges: {
      urban_construction: {
        name: '城市维护建设税',
        rate: `${urbanRate}（${regionName}）`,
        amount: `${urban}`,
      },
      education: { name: '教育费附加', rate: '3%', amount: `${education}` },
      local_education: { name: '地方教育附加', rate: '2%', amount: `${local}` },
    },
    total_tax: `${cents(vat + urban + education + local)}`,
    after_tax_amount: `${cents(amount - vat)}`,
  };
}
