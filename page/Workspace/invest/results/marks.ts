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
