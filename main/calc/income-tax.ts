/*
 * Works out income tax for a year's income, or for a bonus taxed apart from it. The handler reads
 * the flags and the year, then chooses: a bonus in a year covered by the relief goes to the bonus
 * calculation alone, and otherwise it is added to the income and taxed with it. Both ways find a
 * bracket and apply rate and quick deduction in one step, and both answer with figures as text.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { num, parseArgs } from './args.ts';
import { bracketOf, cents, pct, round, settled } from './money.ts';
import { BONUS_APART, isInForce, outsideOf } from './rates/reliefs.ts';
import { BASIC_DEDUCTION, BONUS_MONTHLY_BRACKETS, IIT_BRACKETS } from './rates/income-tax.ts';

/**
 * Tax as a percentage of income; zero income gives 0%, where the division would give NaN.
 */
const share = (tax: number, income: number): string =>
  pct(income > 0 ? round((tax / income) * 100) : 0);

export function calcAnnualIIT(
  income: number,
  special: number,
  additional: number,
  other: number,
): ResultOf<'calc_iit'> {
  // Stays unrounded here. Comparisons use the amount in cents, so binary noise can neither create
  // a tax nor push an amount over a border.
  const taxable = income - BASIC_DEDUCTION - special - additional - other;
  // 0.30 less 0.10 less 0.20 is nothing left, whatever binary fractions say.
  if (cents(taxable) <= 0) {
    return {
      annual_income: `${income}`,
      taxable_income: '0',
      tax: '0',
      effective_rate: '0%',
      formula: '应纳税所得额 ≤ 0，无需缴税',
      legal_basis: '《个人所得税法》第6条',
    };
  }
  const { rate, quick } = bracketOf(IIT_BRACKETS, cents(taxable));
  // The quick deduction makes up for the lower brackets: at 36000 both 36000 × 0.03 and 36000 ×
  // 0.1 - 2520 give 1080.
  const tax = cents(taxable * rate - quick);
  return {
    annual_income: `${income}`,
    basic_deduction: `${BASIC_DEDUCTION}`,
    special_deduction: `${special}`,
    special_additional_deduction: `${additional}`,
    other_deduction: `${other}`,
    taxable_income: `${taxable}`,
    tax_rate: `${rate}`,
    quick_deduction: `${quick}`,
    tax: `${tax}`,
    effective_rate: share(tax, income),
    after_tax_income: `${income - tax - special}`,
    formula: `(${income} - ${BASIC_DEDUCTION} - ${special} - ${additional} - ${other}) × ${rate} - ${quick}`,
    legal_basis: '《个人所得税法》第3条、第6条',
  };
}

/** The bracket comes from a twelfth of the bonus, unrounded; the rate then applies to the whole of it. */
export function calcBonusTax(bonus: number): ResultOf<'calc_iit'> {
  // For display. 36000.05 shows a monthly 3000, yet 3000.0041… selects the 10% row.
  const monthly = cents(bonus / 12);
  const { rate, quick } = bracketOf(BONUS_MONTHLY_BRACKETS, settled(bonus / 12));
  // The quick deduction is taken once, not twelve times, so the tax jumps at a border: 14190 on
  // 144000, but 27390.2 on 144001.
  const tax = cents(bonus * rate - quick);
  return {
    bonus: `${bonus}`,
    monthly_average: `${monthly}`,
    tax_rate: `${rate}`,
    quick_deduction: `${quick}`,
    tax: `${tax}`,
    after_tax_bonus: `${bonus - tax}`,
    effective_rate: share(tax, bonus),
    formula: `${bonus} × ${rate} - ${quick}`,
    legal_basis: `${BONUS_APART.source}，优惠延续至${BONUS_APART.until}`,
    note: '并入综合所得可能更优（需对比两种方式）',
  };
}

export function handleCalcIIT(args: CalcArgs): ResultOf<'calc_iit'> {
  const flags = parseArgs<'calc_iit'>(args);
  const bonus = num(flags.get('bonus'));
  const year = num(flags.get('year'), new Date().getFullYear());
  // The flag's presence counts, not its amount: `--bonus 0` also takes the separate way.
  const isApart = flags.has('bonus') && isInForce(BONUS_APART, year);
  const income = isApart ? 0 : num(flags.get('annual-income'));
  if (income < 0 || bonus < 0) return { error: '收入不能为负数' };
  if (isApart) return calcBonusTax(bonus);
  // From 2028 on the bonus is inside `annual_income` of the result as well.
  const result = calcAnnualIIT(
    income + bonus,
    num(flags.get('special-deduction')),
    num(flags.get('special-additional')),
    num(flags.get('other-deduction')),
  );
  // Without its own rule a bonus is part of the year's wages.
  return flags.has('bonus')
    ? { ...result, note: `年终奖并入全年收入计税。${outsideOf(BONUS_APART)}` }
    : result;
}
