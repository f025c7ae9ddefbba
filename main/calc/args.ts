/** A calculator's arguments: `--flag value` pairs, and bare flags as switches. */
import type { CalcArgs } from '#bridge/calc.ts';
import { inputArgs } from '#bridge/calculators/args.ts';
import type { Calculator, Entered } from '#bridge/calculators/define.ts';
import { CALCULATORS, type CalculatorName, type FlagOf } from '#bridge/calculators/index.ts';

type FlagValue = string | true | undefined;
type Flags<Name extends CalculatorName> = ReadonlyMap<FlagOf<Name>, string | true>;

const isFlag = (token: string): boolean => token.startsWith('--');

export function parseArgs<Name extends CalculatorName>(args: CalcArgs): Flags<Name> {
  const flags = new Map<FlagOf<Name>, string | true>();
  for (let at = 0; at < args.length; at += 1) {
    const token = args[at] ?? '';
    if (!isFlag(token)) continue;
    const next = args[at + 1];
    const bare = !next || isFlag(next);
    // Flags that it doesn't know are never asked for.
    flags.set(token.slice(2) as FlagOf<Name>, bare ? true : next);
    if (!bare) at += 1;
  }
  return flags;
}

/** Answers call what they tell as a tool's form does, and it counts as there: a monthly wage twelve times. */
export function withFormWords(name: CalculatorName, args: CalcArgs): CalcArgs {
  const { inputs, flags }: Calculator = CALCULATORS[name];
  const given = Array.from<[string, string | true]>(parseArgs(args));
  const isInput = ([word]: [string, unknown]): boolean => Object.hasOwn(inputs, word);
  if (given.every((one) => Object.hasOwn(flags, one[0]) || !isInput(one))) return args;
  const others = given.filter((one) => !isInput(one));
  return [
    ...inputArgs(name, Object.fromEntries(given.filter(isInput)) as Entered),
    ...others.flatMap(([word, value]) => [`--${word}`, ...(value === true ? [] : [value])]),
  ];
}

const DECIMAL = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;

/** The number that a text holds in plain decimal notation; "1,000", "0x10" and "" hold none. */
export function readNumber(text: string): number | undefined {
  const value = DECIMAL.test(text.trim()) ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

export const num = (v: FlagValue, def = 0): number =>
  (typeof v === 'string' ? readNumber(v) : undefined) ?? def;

export const str = (v: FlagValue, def = ''): string => (typeof v === 'string' ? v : def);
