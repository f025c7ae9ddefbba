/*
 * Sums up a task's executions in three figures and, once two of them have a cost above zero, a
 * small bar chart of those costs. The costs are filtered once, so the total and the bars rest on
 * the same amounts, while the success rate and the token average count the whole history.
 */
import { seriesColor } from '#page/ui/charts/chart-look.ts';
import { formatYuanCents, wholePercent } from '#page/ui/format/index.ts';
import { isSuccessful, type ScheduleExecution } from '../client/records.ts';

const MOST_BARS = 20;

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0);

function CostBars({ costs }: { costs: number[] }) {
  // Taken over all the costs, not just the bars shown, so an older peak can keep every visible bar
  // below full height. The start of 0.01 keeps the divisor above zero. With a highest of 2, a cost
  // of 0.5 gives 25%, and one of 0.05 gives 2.5%, which is raised to 8% so that the bar can still
  // be seen.
  const highest = costs.reduce((most, cost) => Math.max(most, cost), 0.01);
  const shown = costs.slice(-MOST_BARS);
  return (
    <div
      role="img"
      aria-label={`各次执行的费用，最高 ${formatYuanCents(highest)}`}
      className="flex h-10 items-end gap-1"
    >
      {shown.map((cost, index) => (
        <div
          key={index}
          title={formatYuanCents(cost)}
          className="max-w-6 flex-1 rounded-t-small"
          style={{
            height: `${Math.max(8, (cost / highest) * 100)}%`,
            opacity: 0.3 + (index / shown.length) * 0.7,
            background: seriesColor(0),
          }}
        />
      ))}
    </div>
  );
}

export function HistorySummary({ history }: { history: ScheduleExecution[] }) {
  const costs = history.map(({ cost_rmb }) => cost_rmb).filter((cost) => cost > 0);
  const tokens = sum(history.map(({ tokens_in, tokens_out }) => tokens_in + tokens_out));
  const figures = [
    ['累计费用: ', formatYuanCents(sum(costs))],
    ['成功率: ', `${wholePercent(history.filter(isSuccessful).length, history.length)}%`],
    ['平均 Token: ', Math.round(tokens / history.length)],
  ];
  return (
    <div className="mb-4 space-y-3">
      <p className="flex flex-wrap gap-x-6 text-muted">
        {figures.map(([label, figure]) => (
          <span key={label}>
            {label}
            <span className="font-strong text-fg tabular-nums">{figure}</span>
          </span>
        ))}
      </p>
      {costs.length >= 2 && <CostBars costs={costs} />}
    </div>
  );
}
