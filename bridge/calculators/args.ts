import type { CalcArgs } from '../calc.ts';
import type { Entered } from './define.ts';
import { calculatorOf } from './index.ts';

/** A switch is on by standing alone: with "true" behind it, a calculator would leave it off. */
function flagsOf([name, value]: [string, unknown]): CalcArgs {
  if (value === undefined || value === null || value === '' || value === false) return [];
  if (value === true) return [`--${name}`];
  return [`--${name}`, typeof value === 'string' ? value : JSON.stringify(value)];
}

/** The arguments for a calculator, from values by the names of its flags. */
export function calcArgs(name: string, values: Readonly<Record<string, unknown>>): CalcArgs {
  const modeOf = calculatorOf(name)?.mode;
  if (!modeOf) return Object.entries(values).flatMap(flagsOf);
  const { mode, ...rest } = values;
  const flags = Object.entries(rest).flatMap(flagsOf);
  const given = typeof mode === 'string' && mode;
  return [given || modeOf((flag) => flags.includes(`--${flag}`)), ...flags];
}

/** The forms ask in their own words; each calculator wants its flags. */
export function inputArgs(name: string, entered: Entered): CalcArgs {
  const known = calculatorOf(name);
  if (!known) return calcArgs(name, entered);
  const values = Object.entries(known.flags).map(([flag, from]) => [
    flag,
    typeof from === 'function' ? from(entered) : from && entered[from],
  ]);
  return calcArgs(name, Object.fromEntries(values));
}
