/** A calculator's arguments: `--flag value` pairs, and bare flags as switches. */
import type { CalcArgs } from '#bridge/calc.ts';

type FlagValue = string | true | undefined;
type Flags = Map<string, string | true>;

const isFlag = (token: string): boolean => token.startsWith('--');

export function parseArgs(args: CalcArgs): Flags {
  const flags: Flags = new Map();
  for (let at = 0; at < args.length; at += 1) {
    const token = args[at] ?? '';
    if (!isFlag(token)) continue;
    const next = args[at + 1];
    const bare = !next || isFlag(next);
    flags.set(token.slice(2), bare ? true : next);
    if (!bare) at += 1;
  }
  return flags;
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
