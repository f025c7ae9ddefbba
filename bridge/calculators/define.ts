import type { AgentKind } from '../records/inference.ts';

/** What was entered in a tool's form, by the keys of its fields. */
export type Entered<Key extends string = string> = Readonly<Partial<Record<Key, string | number>>>;

/** How a field of a result is shown. A text alone is its label. */
export type ResultField = string | FieldLook;

interface FieldLook {
  label: string | ((result: object) => string);
  /** An amount in yuan. */
  money?: true;
  /** Two numbers, from and to. */
  range?: true;
  /** Says a code or a rate as people do. */
  read?: (text: string) => string;
  /** The field that says the same in words. */
  unless?: string;
  /** The fields of a record. */
  parts?: ResultFields;
  /** A record of items, each with its name, rate and amount. */
  items?: true;
  /** Shows how the answer came about; a form's result does without. */
  detail?: true;
}

export type ResultFields = Readonly<Record<string, ResultField>>;

type From<FormKey extends string> = FormKey | ((entered: Entered<FormKey>) => unknown) | null;

/** Everything that the program knows of a calculator, apart from its formulas. */
export interface Calculator<
  FormKey extends string = string,
  Flag extends string = string,
  Result extends ResultFields = ResultFields,
  Answer extends keyof Result & string = keyof Result & string,
> {
  /** Stands over a result. */
  title: string;
  /** Whose questions it answers, and the words that such a question has. */
  kind: AgentKind;
  words: readonly string[];
  /** What `/calc` calls it. */
  topic?: string;
  /** Questions with everything that it needs. One without any needs more than a sentence tells. */
  examples?: readonly string[];
  /** The fields that a tool's form may have. */
  form: readonly FormKey[];
  /** What it reads, and where a form has it: in a field, worked out from several, or nowhere. */
  flags: Readonly<Record<Flag, From<NoInfer<FormKey>>>>;
  /** The word before all flags, for a calculator that has several ways. */
  mode?: (has: (flag: Flag) => boolean) => string;
  /** What it answers, in its own order. */
  result: Result;
  /** The figure that the user came for: the first one that a result has. */
  answers: readonly Answer[];
  /** What its result leaves out. A service that can be reached knows more, and is asked first. */
  leavesOut?: string;
}

/** Checks a row of the table, and keeps its names for the types. */
export const calculator = <
  const FormKey extends string,
  const Flag extends string,
  const Result extends ResultFields,
  const Answer extends keyof Result & string,
>(
  row: Calculator<FormKey, Flag, Result, Answer>,
): Calculator<FormKey, Flag, Result, Answer> => row;

/** A rate as people say it: 0.2 is 20%, "0.07（城市）" 7%（城市）; "0.03%" is said so already. */
export const shareText = (rate: string): string =>
  rate.replace(
    /^0\.\d+(?!\d|\s*[%％‰])/,
    (share) => `${Number((Number(share) * 100).toPrecision(12))}%`,
  );

export const yuan = (label: FieldLook['label']) => ({ label, money: true }) as const;
export const rate = (label: string) => ({ label, read: shareText }) as const;
export const range = (label: string) => ({ label, range: true }) as const;
export const items = (label: string) => ({ label, items: true }) as const;

/** A code, and what its values mean; an unknown one is shown as it is. */
export const code = (label: string, words: Readonly<Record<string, string>>, unless?: string) => ({
  label,
  unless,
  read: (value: string): string => (Object.hasOwn(words, value) ? words[value]! : value),
});
