/*
 * Estimates a building cost from area, reference price and quality, then splits the total by fixed
 * shares. Unknown types and qualities are priced as the defaults, though the answer repeats the
 * words given.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { rowOf } from '../support/values/row-of.ts';
import { num, parseArgs, str } from './args.ts';
import { cents } from './money.ts';
import { COMPOSITION, QUALITY_COEFFS, REF_PRICES } from './rates/construction.ts';

export function handleCalcCostEstimate(args: CalcArgs): ResultOf<'calc_cost_estimate'> {
  const flags = parseArgs<'calc_cost_estimate'>(args);
  const type = str(flags.get('project_type'), 'building');
  const area = num(flags.get('area'));
  const quality = str(flags.get('quality'), 'standard');
  const price = rowOf(REF_PRICES, type) ?? REF_PRICES.building;
  const coefficient = rowOf(QUALITY_COEFFS, quality) ?? QUALITY_COEFFS.standard;
  // Rounded before it is multiplied, so that the total agrees with the unit cost shown: 4000 × 1.4
  // is 5600, and 100 of area make 560000.
  const unit = cents(price * coefficient);
  const total = cents(area * unit);
  return {
    project_type: type,
    area: `${cents(area)}`,
    quality,
    ref_price: `${price}`,
    quality_coeff: `${coefficient}`,
    unit_cost: `${unit}`,
    total_cost: `${total}`,
    composition: Object.fromEntries(
      Object.entries(COMPOSITION).map(([key, { name, rate }]) => [
        key,
        { name, rate: `${rate}`, amount: `${cents(total * rate)}` },
      ]),
    ),
  };
}
