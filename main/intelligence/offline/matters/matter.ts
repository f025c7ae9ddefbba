import type { CalcArgs } from '#bridge/calc.ts';
import type { CalculatorName } from '#bridge/calculators/index.ts';
import { isText } from '../../../support/values/checked.ts';
import { withRemark } from '../calculation/result-text.ts';
import type { Reading } from '../reading/reading.ts';

/** What a figure is that the next message gives without a word: 工资, 工作…年. */
export type Bare = string;

export interface Figures {
  is: 'figures';
  name: CalculatorName;
  text: string;
  /** The VAT among them, which other taxes are levied on. */
  vat?: {
    payable: number;
    isSmallTaxpayer: boolean;
    /** The sales stay within what is exempt, so that only special invoices are taxed. */
    isWithinLimit?: boolean;
  };
}

/** What this machine can say to a question. */
export type Reply =
  /** A calculator's result, with what was taken for granted. */
  | { is: 'calculated'; name: CalculatorName; args: CalcArgs; assumes?: string[] }
  /** Several results, or one that needs no calculator; `text` names its basis. */
  | Figures
  /** Whoever left something out is asked for just that. */
  | { is: 'asked'; topic: string; missing: string[]; example: string; bare?: Bare }
  /** A rule that holds for this matter, counted on the figures of the question where it could be. */
  | { is: 'rule'; name: string; text: string; isCounted?: true; bare?: Bare };

/** Nothing when a question is about something else. */
export type Matter = (reading: Reading) => Reply | undefined;

const yuanFormat = new Intl.NumberFormat('zh-CN', { style: 'currency', currency: 'CNY' });
/** To the cent, as the calculators' results are shown. */
export const yuan = (amount: number): string => yuanFormat.format(Number(amount.toPrecision(14)));

export const percent = (rate: number): string => `${Number((rate * 100).toPrecision(6))}%`;

/** A result that no calculator writes: its lines, and below them what was taken for granted. */
export const figures = (
  name: CalculatorName,
  title: string,
  rows: readonly (string | false | undefined)[],
  assumes: readonly string[] = [],
): Figures => ({
  is: 'figures',
  name,
  text: assumes.reduce(withRemark, [`**${title}**`, '', ...rows.filter(isText)].join('\n')),
});

/** What makes it a question for a figure. */
export const ASKS_FIGURE =
  /多少|多大|几[个钱元块万]|怎么?算|计算|算[一下出]|帮.{0,3}算|吗|么|[扣交缴赔补][几多]|合计|应[交缴纳]/;
