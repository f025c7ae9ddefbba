import { displayField } from '../client/display.ts';
import { asRecord, recordsOf, toNumberOrNull, type InvestRecord } from '../client/values.ts';

/** One simulated position. */
export type PaperLoop = InvestRecord;
/** A position on one day; its returns and drawdown are in percent. */
export type PaperLoopMark = InvestRecord;

const dateOf = (mark: PaperLoopMark) => displayField(mark, 'price_date', '');

export const loopId = (loop: PaperLoop): string => displayField(loop, 'id', '');

export const sortedMarks = (loop: PaperLoop): PaperLoopMark[] =>
  recordsOf(loop['marks']).toSorted((a, b) => dateOf(a).localeCompare(dateOf(b)));

export const latestMark = (loop: PaperLoop): PaperLoopMark | null =>
  asRecord(loop['latest_mark']) ?? sortedMarks(loop).at(-1) ?? null;

export const paperLoopChartSeries = (loop: PaperLoop) =>
  sortedMarks(loop).map((mark, index) => ({
    index,
    date: dateOf(mark) || `${index + 1}`,
    returnPct: toNumberOrNull(mark['return_pct']),
    excessReturnPct: toNumberOrNull(mark['excess_return_pct']),
    drawdownPct: toNumberOrNull(mark['drawdown_pct']),
  }));
