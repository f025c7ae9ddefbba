/** What was entered or said, by the names of the inputs. */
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

/** What an input counts; money, unless it says otherwise. */
export type Unit = 'yuan' | 'years' | 'area' | 'share' | 'year';

/** How people speak of an input. All words are in simplified characters and small letters, parted by `|`. */
export interface InputWords {
  /** Its name when it is asked for, and before a result. */
  label: string;
  words?: string;
  /** Tell an amount beside them, and ask for none where they stand alone. */
  verbs?: string;
  unit?: Unit;
  /** What is told by the year is a twelfth of it, or belongs to the input `yearly`. */
  monthly?: true;
  /** Several amounts are added up. */
  adds?: true;
  /** Names of such a sum, each with those of its parts: they aren't added to it. */
  sums?: Readonly<Record<string, string>>;
  /** What can be chosen, each with the words that choose it. */
  options?: Readonly<Record<string, string>>;
  /** Of several choices that were said the first one counts; else they leave it open. */
  ranked?: true;
  /** The choice is said of an amount, and stands beside it. */
  ofAmount?: true;
}

/** Said of a wage for whatever time. */
export const WAGE =
  '工资|工资收入|工资薪金|工资薪金所得|薪水|薪资|薪酬|人工|税前工资|工资税前|税前薪资|税前收入|税前';

type From<Input extends string> = Input | ((entered: Entered<Input>) => unknown) | null;

/** Everything that the program knows of a calculator, apart from its formulas. */
export interface Calculator<
  Input extends string = string,
  Flag extends string = string,
  Result extends ResultFields = ResultFields,
  Answer extends keyof Result & string = keyof Result & string,
> {
  /** Stands over a result. */
  title: string;
  /** What a tool's form or a question may tell it. */
  inputs: Readonly<Record<Input, InputWords>>;
  /** What it reads, and where it comes from: an input, several of them, or none. */
  flags: Readonly<Record<Flag, From<NoInfer<Input>>>>;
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
  const Input extends string,
  const Flag extends string,
  const Result extends ResultFields,
  const Answer extends keyof Result & string,
>(
  row: Calculator<Input, Flag, Result, Answer>,
): Calculator<Input, Flag, Result, Answer> => row;

/** A rate as people say it: 0.2 is 20%, "0.07（城市）" 7%（城市）; "0.03%" is said so already. */
export const shareText = (rate: string): string =>
  rate.replace(
    /^0\.\d+(?!\d|\s*[%％‰])/,
    (part) => `${Number((Number(part) * 100).toPrecision(12))}%`,
  );

export const yuan = (label: FieldLook['label']) => ({ label, money: true }) as const;
export const share = (label: string) => ({ label, read: shareText }) as const;
export const range = (label: string) => ({ label, range: true }) as const;
export const items = (label: string) => ({ label, items: true }) as const;

/** A code, and what its values mean; an unknown one is shown as it is. */
export const code = (label: string, words: Readonly<Record<string, string>>, unless?: string) => ({
  label,
  unless,
  read: (value: string): string => (Object.hasOwn(words, value) ? words[value]! : value),
});
