import type { PaperLoop } from './records.ts';

export const latestMark = (loop: PaperLoop) => loop.latest_mark ?? loop.marks.at(-1);

export const paperLoopChartSeries = ({ marks }: PaperLoop) =>
  marks.map((mark, index) => ({
    index,
    date: mark.price_date || `${index + 1}`,
    returnPct: mark.return_pct,
    excessReturnPct: mark.excess_return_pct,
    drawdownPct: mark.drawdown_pct,
  }));

/** Whether a replay has days that the position lacks. A service may also write them into the position itself. */
export const holdsMore = (replay: PaperLoop, { marks }: PaperLoop): boolean => {
  const days = new Set(marks.map(({ price_date }) => price_date));
  return replay.marks.some(({ price_date }) => price_date && !days.has(price_date));
};
