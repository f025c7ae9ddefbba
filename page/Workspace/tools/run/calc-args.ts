import type { CalcArgs } from '#bridge/calc.ts';
import type { ToolRunInput } from '../tool.ts';

type Value = string | number | undefined;

const flags = (values: Record<string, Value>): CalcArgs =>
  Object.entries(values).flatMap(([flag, value]) =>
    value === undefined || value === '' ? [] : [`--${flag}`, `${value}`],
  );

/** Wages are entered by the month and taxed by the year. */
const yearly = (monthly: Value): Value =>
  monthly === undefined ? undefined : Math.round(Number(monthly) * 1200) / 100;

const DISMISSAL_TO_TERMINATION_TYPE: Record<string, string> = {
  N: 'mutual',
  'N+1': 'no_fault',
  '2N': 'illegal',
};
const STATUTE_CASE_TYPE_ALIASES: Record<string, string> = { injury: 'body_injury' };

const translated = (words: Record<string, string>, word: Value): Value => words[`${word}`] ?? word;

/** The forms ask in their own words; each calculator wants its flags. */
const CALC_PARAM_FLAGS: Record<string, (input: ToolRunInput) => CalcArgs> = {
  calc_labor_compensation: (input) => [
    ...flags({
      salary: input['monthly_salary'],
      years: input['work_years'],
      type: translated(DISMISSAL_TO_TERMINATION_TYPE, input['dismissal_type']),
    }),
    ...(input['dismissal_type'] === 'N+1' ? ['--proxy-notice'] : []),
  ],
  calc_iit: (input) =>
    flags({
      'annual-income': yearly(input['salary']),
      'special-deduction': yearly(input['insurance']),
      'special-additional': yearly(input['deduction']),
    }),
  calc_statute: (input) =>
    flags({
      'case-type': translated(STATUTE_CASE_TYPE_ALIASES, input['case_type']),
      'start-date': input['start_date'],
    }),
  // The form's amount includes the tax. Only small-scale taxpayers pay 3%, and they are exempt up to a limit.
  calc_vat: ({ amount, rate }) =>
    rate === '0.03'
      ? ['small', ...flags({ revenue: amount, rate })]
      : ['general', ...flags({ 'output-amount': Number(amount) / (1 + Number(rate)), rate })],
  calc_cost_fee: (input) =>
    flags({ project_type: input['project_type'], base_amount: input['base_cost'] }),
  // The form's amount is the one before tax, the calculator's the contract's.
  calc_cost_tax: (input) => {
    const rate = Number(input['tax_rate']);
    return flags({
      amount: Number(input['amount']) * (1 + rate),
      method: rate === 0.09 ? 'general' : 'simple',
    });
  },
  calc_cost_estimate: ({ area }) => flags({ area }),
};

/** The other calculators know the fields by the names that the forms use. */
export const buildCalcArgs = (localScript: string, input: ToolRunInput): CalcArgs =>
  (CALC_PARAM_FLAGS[localScript] ?? flags)(input);
