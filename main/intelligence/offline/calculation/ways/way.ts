import type { InputWords } from '#bridge/calculators/define.ts';
import { CALCULATORS, type CalculatorName, type InputOf } from '#bridge/calculators/index.ts';
import type { Vocabulary } from '../../reading/vocabulary.ts';

export type Told = Readonly<Record<string, string | number | undefined>>;
/** A case that a question leaves open: what it's called, what it changes, and its column where there are several. */
export type Case = [name: string, change: Told, column?: string | undefined];

/** One thing that a calculator is asked for in a sentence. */
export interface Way extends Vocabulary {
  name: CalculatorName;
  asks: RegExp;
  /** How it is asked for, where the calculator is called after something else. */
  question?: { topic: string; examples: string[] };
  /** Known words that together mean something else. */
  not?: RegExp;
  /** What of it stays so whatever figures are told anew. */
  stays?: RegExp;
  /** What short replies tell without a name, in this order. */
  bare?: readonly string[];
  /** What still has to be said. */
  missing: (told: Told) => (string | false)[];
  cases?: (told: Told) => Case[];
  /** What was taken for granted, and what follows from the result, or the first one of several. */
  remarks?: (told: Told, result: Readonly<Record<string, unknown>>) => (string | false)[];
}

export const way = <Name extends CalculatorName>(
  name: Name,
  inputs: readonly InputOf<Name>[],
  more: Omit<Way, 'name' | 'inputs' | 'alone' | 'bare'> & {
    alone?: InputOf<Name>;
    bare?: readonly InputOf<Name>[];
  },
): Way => {
  const all: Readonly<Record<string, InputWords>> = CALCULATORS[name].inputs;
  return {
    name,
    inputs: Object.fromEntries(inputs.map((input) => [input, all[input]!])),
    ...more,
  };
};

export const yearOf = ({ year = new Date().getFullYear() }: Told): number => Number(year);
/** Tells a month's wage or a year's; of both nobody knows which one counts. */
export const hasWage = ({ salary, monthly_salary: monthly, yearly }: Told): boolean =>
  ((salary ?? monthly) === undefined) !== (yearly === undefined);
