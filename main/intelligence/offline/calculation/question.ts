import type { CalculatorName, InputOf } from '#bridge/calculators/index.ts';
import type { OfflineAgent } from '#bridge/records/inference.ts';

/** What people say when they tell a calculator something. Words are parted by "|", as in a regular expression. */
export interface Saying {
  /** Asks for it. */
  name: string;
  /** A figure with its own label, before or behind the number. */
  label?: string;
  /** A label that leaves something open, and is clear for smaller amounts only: nobody says 工资 30 万 of a month. */
  loosely?: string;
  /** Of yuan, unless it counts something else. */
  counts?: 'years' | 'area';
  /** What a number can belong to without a label: the 诉讼费 of "50 万的诉讼费". */
  of?: string;
  /** Of one person: 一共 before the figure would tell of several. */
  ofOne?: true;
  /** Several figures add up: 社保 1500，公积金 1000. */
  adds?: true;
  /** The words for each value. */
  choices?: Readonly<Record<string, string>>;
}

/** How a question is recognised as one for a calculator, and read. */
export interface Question<Input extends string = string> {
  kind: OfflineAgent;
  /** Words that speak for it when a question is sorted to an expert. */
  words: readonly string[];
  /** What people call it: `/calc 个税`. */
  topic?: string;
  reads?: Reads<Input>;
}

export interface Reads<Input extends string = string> {
  /** Questions that are calculated: they show how to ask. */
  examples: readonly string[];
  /** What is asked for. A longer word that holds one of these is something else. */
  subject: string;
  says: Readonly<Partial<Record<Input, Saying>>>;
  /** What together makes a result; with "?" it may be missing. Whatever is said beside these makes it another question. */
  ways: readonly (readonly (Input | `${Input}?`)[])[];
  /** Other words of such questions that change nothing in the result. */
  beside?: string;
  /** Words that mean the mainland's law, where Hong Kong has other rules under the same name. */
  mainland?: string;
  /** What the figures themselves make decisive. */
  decides?: (told: Told<Input>) => Input | undefined;
}

export type Told<Input extends string = string> = Partial<Record<Input, string | number>>;

export type Questions = { readonly [Name in CalculatorName]: Question<InputOf<Name>> };
