import { Minus, TrendingDown, TrendingUp } from 'lucide-react';
import { useState } from 'react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { formatFixedOrDash, formatPercent, roundTo } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmojiText } from '#page/ui/data/Emoji.tsx';
import type { BacktestResult, BacktestTier } from './api.ts';

interface Row extends BacktestTier {
  isDynamic: boolean;
  isBest: boolean;
  /** Of its win rate over the dynamic row's. */
  lead: number | undefined;
}

const percent = (share: number | undefined) => formatPercent(share, 1);

/** The colour of a figure of which more is better. */
function grade(value: number | undefined, good: number, fair: number): string | undefined {
  if (value === undefined) return undefined;
  return value >= good ? 'text-good' : value >= fair ? 'text-warn' : 'text-bad';
}

function TrendMark({ lead }: { lead: number | undefined }) {
  if (lead === undefined) return <span className="size-4" />;
  if (Math.abs(lead) < 0.005)
    return <Minus role="img" aria-label="与动态持平" className="text-faint" />;
  if (lead > 0) return <TrendingUp role="img" aria-label="高于动态" className="text-good" />;
  return <TrendingDown role="img" aria-label="低于动态" className="text-bad" />;
}

const NAME: Column<Row> = {
  head: '档位',
  cell: ({ name, isBest, isDynamic }) => (
    <span className="flex items-center gap-1.5">
      {isBest && <span role="img" aria-label="最优" className="size-1.5 rounded-full bg-good" />}
      <span>{isDynamic ? <EmojiText>⚡ 动态</EmojiText> : name || '—'}</span>
    </span>
  ),
};

const figure = (head: string, cell: Column<Row>['cell']): Column<Row> => ({
  head,
  cell,
  figure: true,
});

const COLUMNS = [
  NAME,
  figure('止损', (row) => percent(row.stop_loss_pct)),
  figure('止盈', (row) => percent(row.take_profit_pct)),
  figure('胜率', ({ win_rate, lead }) => (
    <span className="flex items-center justify-end gap-1.5">
      <span className={grade(win_rate, 0.5, 0.4)}>{percent(win_rate)}</span>
      <TrendMark lead={lead} />
    </span>
  )),
  figure('Sharpe', ({ sharpe_ratio }) => (
    <span className={grade(sharpe_ratio, 1.5, 0.8)}>{formatFixedOrDash(sharpe_ratio, 2)}</span>
  )),
  figure('最大回撤', ({ max_drawdown_pct: drawdown }) => (
    <span className={grade(drawdown && -Math.abs(drawdown), -0.1, -0.2)}>{percent(drawdown)}</span>
  )),
  figure('盈亏比', (row) => formatFixedOrDash(row.profit_factor, 2)),
  figure('笔数', (row) => row.total_trades ?? '—'),
];

const DETAIL_COLUMNS = [
  NAME,
  figure('总收益率', ({ total_return_pct: gain }) => (
    <span className={grade(gain, 0, 0)}>
      {gain !== undefined && gain >= 0 && '+'}
      {percent(gain)}
    </span>
  )),
  figure('平均持仓天数', (row) => `${formatFixedOrDash(row.avg_hold_days, 1)} 天`),
];

function rowsOf({ dynamic, tiers, best_tier }: BacktestResult): Row[] {
  const base = dynamic?.win_rate;
  return (dynamic ? [dynamic, ...tiers] : tiers).map((tier) => ({
    ...tier,
    isDynamic: tier === dynamic,
    isBest: best_tier !== '' && tier.name === best_tier,
    lead:
      tier === dynamic || base === undefined || tier.win_rate === undefined
        ? undefined
        : roundTo(tier.win_rate - base, 8),
  }));
}

export function BacktestResultTable({ result }: { result: BacktestResult }) {
  const [open, setOpen] = useState(false);
  const rows = rowsOf(result);
  const table = (label: string, columns: Column<Row>[]) => (
    <Table
      label={label}
      columns={columns}
      rows={rows}
      rowKey={(row) => `${rows.indexOf(row)}`}
      rowTone={({ isBest, isDynamic }) => (isBest ? 'good' : isDynamic ? 'neutral' : undefined)}
    />
  );
  return (
    <Section title={`${result.ticker} 回测结论`}>
      <p className="text-reading wrap-anywhere">{result.verdict}</p>
      <p className="mb-3 text-caption text-muted tabular-nums">
        {result.start_date} → {result.end_date} · 最优档位：{result.best_tier || '—'}
      </p>
      <Card flush>
        <div className="divide-y divide-line">
          {table('档位对比', COLUMNS)}
          <Disclosure
            title={`${open ? '收起' : '展开'} 详细指标（总收益 / 平均持仓天数）`}
            open={open}
            onToggle={() => setOpen(!open)}
          >
            <div className="-mx-3 -mb-3">{table('详细指标', DETAIL_COLUMNS)}</div>
          </Disclosure>
        </div>
      </Card>
    </Section>
  );
}
