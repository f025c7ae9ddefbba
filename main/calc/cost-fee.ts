/*
 * Adds the chosen fees to a base amount and then the tax on that sum. Each fee is rounded on its
 * own, so the printed amounts add up to the printed subtotal.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { num, parseArgs, str } from './args.ts';
import { cents } from './money.ts';
import { FEE_RATES } from './rates/construction.ts';

export function handleCalcCostFee(args: CalcArgs): ResultOf<'calc_cost_fee'> {
  const flags = parseArgs<'calc_cost_fee'>(args);
  const base = num(flags.get('base_amount'));
  const taxRate = num(flags.get('tax_rate'), 9);
  const wanted = flags.has('items')
    ? str(flags.get('items'))
        .split(',')
        .map((key) => key.trim())
    : Object.keys(FEE_RATES);

  // Filtering the table, not the request, drops unknown keys, counts a repeated one once and keeps
  // the table's order.
  const items = Object.entries(FEE_RATES)
    .filter(([key]) => wanted.includes(key))
    .map(([key, { name, rate }]) => ({ key, name, rate, amount: cents(base * rate) }));
  const subtotal = cents(items.reduce((sum, { amount }) => sum + amount, base));
  // The tax rate is in percent, unlike the fees' fractions: 9 on 1237000 gives 111330.
  const tax = cents((subtotal * taxRate) / 100);
  return {
    base_amount: `${cents(base)}`,
    project_type: str(flags.get('project_type'), 'building'),
    fees: Object.fromEntries(
      items.map(({ key, name, rate, amount }) => [
        key,
        { name, rate: `${rate}`, amount: `${amount}` },
      ]),
    ),
    subtotal_before_tax: `${subtotal}`,
    tax_rate: `${taxRate}%`,
    tax: `${tax}`,
    grand_total: `${cents(subtotal + tax)}`,
  };
}
