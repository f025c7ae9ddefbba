import { displayField } from '../client/display.ts';
import { asRecord, recordsOf, toNumberOrNull, type InvestRecord } from '../client/values.ts';

const dateOf = (mark: InvestRecord) => displayField(mark, 'price_date', '');

export const loopId = (loop: InvestRecord): string => displayField(loop, 'id', '');

export const sortedMarks = (loop: InvestRecord): InvestRecord[] =>
  recordsOf(loop['marks']).toSorted((a, b) => dateOf(a).localeCompare(dateOf(b)));

export const latestMark = (loop: InvestRecord): InvestRecord | null =>
  asRecord(loop['latest_mark']) ?? sortedMarks(loop).at(-1) ?? null;

export const paperLoopChartSeries = (loop: InvestRecord) =>
  sortedMarks(loop).map((mark, index) => ({
    index,
    date: dateOf(mark) || `${index + 1}`,
    returnPct: toNumberOrNull(mark['return_pct']),
    excessReturnPct: toNumberOrNull(mark['excess_return_pct']),
    drawdownPct: toNumberOrNull(mark['drawdown_pct']),
  }));
