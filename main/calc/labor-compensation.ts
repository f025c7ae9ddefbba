/*
 * Computes severance pay as wage × months × factor, plus a month's notice pay where it applies.
 * The way the contract ended is looked up first, since it supplies the factor and decides about
 * notice pay and the 2008 cut-off. Wage and months are then limited, and the result carries the
 * limited figures beside the original ones.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { rowOf } from '../support/values/row-of.ts';
import { num, parseArgs, str } from './args.ts';
import {
  CAPPED_MONTHS,
  IN_FORCE_SINCE,
  LOWEST_WAGE_CAP,
  TERMINATION_TYPES,
} from './rates/labor.ts';

/** A month for each full year; six months and more count as a year, less as half a month. */
export function calcWorkYearsMonths(years: number): number {
  const full = Math.floor(years);
  const rest = years - full;
  if (rest === 0) return full;
  return full + (rest >= 0.5 ? 1 : 0.5);
}

const UNCAPPED =
  '没有按当地平均工资封顶：月工资高于当地上年度职工月平均工资三倍的，按三倍计算，年限最多算 12 年';
const YEAR_MS = 365.25 * 86_400_000;

export function handleCalcLaborCompensation(
  args: CalcArgs,
  now = new Date(),
): ResultOf<'calc_labor_compensation'> {
  const flags = parseArgs<'calc_labor_compensation'>(args);
  const type = str(flags.get('type'));
  const termination = rowOf(TERMINATION_TYPES, type);
  if (!termination) {
    const known = Object.keys(TERMINATION_TYPES).join(', ');
    return { error: `不支持的解除类型: ${type}，可选: ${known}` };
  }

  const salary = num(flags.get('salary'));
  const years = num(flags.get('years'));
  // Zero or a missing value becomes Infinity, meaning no cap; a negative value passes through and
  // is refused next.
  const cap = num(flags.get('avg-salary-3x')) || Infinity;
  if (salary < 0 || cap < 0 || years < 0) return { error: '月工资和工作年限不能为负数' };
  const capped = salary > cap;
  const wage = capped ? cap : salary;
  // Years from the start of 2008 to `now`, the most that an expired contract can count.
  const yearsOwed = (now.getTime() - Date.parse(IN_FORCE_SINCE)) / YEAR_MS;
  const isOlder = type === 'expiry_not_renew' && years > yearsOwed;
  const months = calcWorkYearsMonths(isOlder ? yearsOwed : years);
  // The limit on months depends on the wage being capped: 15 years stay 15 months for a wage at or
  // below the cap.
  const yearsCapped = capped && months > CAPPED_MONTHS;
  const n = yearsCapped ? CAPPED_MONTHS : months;
  const base = wage * n;
  // Pay in lieu of notice is last month's real wage, without the cap.
  const notice = flags.get('proxy-notice') === true && type === 'no_fault' ? salary : 0;

  // Spreading `false` adds no key, so the optional fields are absent when their condition fails.
  return {
    termination_type: type,
    termination_label: termination.label,
    total_compensation: `${base * termination.factor + notice}`,
    formula: `${wage} × ${n} × ${termination.factor}${notice > 0 ? ` + ${notice}(代通知金)` : ''}`,
    breakdown: {
      monthly_salary: `${salary}`,
      salary_for_calc: `${wage}`,
      salary_capped: capped,
      years_worked: `${years}`,
      n_months: `${n}`,
      years_cap_applied: yearsCapped,
      factor: termination.factor,
      base_N: `${base}`,
      ...(notice > 0 && { proxy_notice_pay: `${notice}` }),
    },
    legal_basis: '《劳动合同法》第47条(N)、第87条(2N)、第40条(代通知金)',
    ...(cap === Infinity && salary > LOWEST_WAGE_CAP && { uncapped: UNCAPPED }),
    ...(isOlder && { note: '合同到期不续签的，2008 年以前的年限没有补偿（《劳动合同法》第97条）' }),
  };
}
