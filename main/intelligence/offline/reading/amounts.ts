import { BASIC_DEDUCTION } from '../../../calc/rates/income-tax.ts';
import { isFor, type Figure } from './figures.ts';
import type { Inputs, Token, Vocabulary } from './vocabulary.ts';

/** What is more and isn't called 月薪 may be a year's wage, or several people's. */
const SURELY_MONTHLY = 50_000;
/** Beside 一年; in between it may be either. */
const SURELY_YEARLY = 30_000;
const NEVER_YEARLY = 15_000;
/** No month's deductions come to more. */
export const MOST_DEDUCTED = 12_000;

/** Whether 工资 8000 tells a month's wage or a year's; nothing when it may be either. 一年 may belong to the question. */
export function wageOf(value: number, isPast: boolean, years?: number) {
  if (years === 1 && value >= SURELY_YEARLY) return 'year';
  const mayBeYearly = years === 1 || (isPast && years === undefined);
  return value <= (mayBeYearly ? NEVER_YEARLY : SURELY_MONTHLY) ? 'month' : undefined;
}

/** What stands on one side in the same clause, up to the next figure and with it. */
export function beside(tokens: readonly Token[], at: number, step: 1 | -1): Token[] {
  const side = step === 1 ? tokens.slice(at + 1) : tokens.slice(0, at).toReversed();
  const last = side.findIndex(({ is }) => is === 'end' || is === 'figure');
  return last < 0 ? side : side.slice(0, last + 1);
}

export const around = (tokens: readonly Token[], at: number): Token[] => [
  ...beside(tokens, at, -1),
  ...beside(tokens, at, 1),
];

/** The words that say what an amount is. Each belongs to one amount: `used` are those of the others. */
export function wordsOf(
  amount: Figure,
  tokens: readonly Token[],
  inputs: Inputs,
  used: Set<Token>,
) {
  const at = tokens.indexOf(amount);
  const isDeducted = tokens[at - 1]?.is === 'deducts';
  const unused = (step: 1 | -1) => beside(tokens, at, step).filter((token) => !used.has(token));
  const [before, behind] = [unused(-1), unused(1)];
  const words = [...before, ...behind];
  const labelIn = (side: readonly Token[]) => {
    const labels = side
      .filter((token) => token.is === 'label')
      // 工资扣 3000 tells no wage.
      .filter(({ input }) => isFor(inputs[input]!, amount) && (!isDeducted || inputs[input]!.adds));
    // 年薪税前 38 万 tells a year's wage.
    return labels.find(({ loose }) => !loose) ?? labels[0];
  };
  const label = labelIn(before) ?? labelIn(behind);
  // 年薪 30 万社保每月 3000
  const mayBeMonthly = !label || inputs[label.input]!.monthly;
  const rhythm = mayBeMonthly ? words.find((token) => token.is === 'rhythm') : undefined;
  // 个税 300 and 扣 300 个税 are answers, while 社保扣 2600 个税多少 asks for one.
  const named = isDeducted && !label ? words : before.slice(0, 1);
  return { isDeducted, label, rhythm, result: named.find(({ is }) => is === 'result') };
}

/** What an amount without a name tells, beside what is told already. */
export function inputWithoutName(
  { value }: Figure,
  { isDeducted, rhythm }: ReturnType<typeof wordsOf>,
  { inputs, alone, known = {} }: Vocabulary,
  question: string,
): string | undefined {
  const wage = Object.keys(inputs).find((input) => inputs[input]!.monthly);
  const isPaid = (known['yearly'] ?? known[wage ?? '']) !== undefined;
  if (!isDeducted) return rhythm && !(isPaid && value <= MOST_DEDUCTED) ? wage : alone;
  // 扣除 5000 may be what everybody deducts, 扣了 1800 and 每月扣 1800 正常吗 the tax.
  const isBasic = value === BASIC_DEDUCTION * (rhythm?.years ?? 0);
  const isInsurance = isPaid && rhythm && !isBasic && !/[吗嗎]/.test(question);
  return isInsurance ? Object.keys(inputs).find((input) => inputs[input]!.adds) : undefined;
}
