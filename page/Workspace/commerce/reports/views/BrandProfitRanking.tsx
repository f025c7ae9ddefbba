/*
 * Ranks the brands by profit, with a bar that compares each one with the largest profit or loss.
 * The ledger supplies one profit and loss record per brand; this view sorts them and adds the rank
 * and the bar's length. The table's columns then only format these rows.
 */
import { Progress } from '#page/ui/data/Progress.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { wholeYuan } from '../../ledger/money.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import type { BrandPnL } from '../../ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

/**
 * Breaking even counts as good.
 */
const toneOf = (profit: number) => (profit < 0 ? 'bad' : 'good');

/** `percent` is of the largest profit or loss. */
const columns: Column<BrandPnL & { rank: number; percent: number }>[] = [
  {
    head: '排名',
    figure: true,
    cell: ({ rank }) => (
      <span className={rank <= 3 ? 'font-strong text-accent' : 'text-muted'}>{rank}</span>
    ),
  },
  { head: '品牌', long: 'cut', cell: ({ brandName }) => brandName },
  {
    head: '月数与 GMV',
    figure: true,
    // Counts different months, not settlements: two settlements in March and one in February make
    // 2.
    cell: ({ months, totalGmv }) => (
      <span className="text-caption text-muted">
        {new Set(months.map(({ month }) => month)).size} 个月 · GMV {wholeYuan(totalGmv)}
      </span>
    ),
  },
  {
    head: '对比',
    cell: ({ brandName, profit, percent }) => (
      <div className="w-40 xl:w-80">
        <Progress label={`${brandName}的净收入`} percent={percent} tone={toneOf(profit)} />
      </div>
    ),
  },
  {
    head: '净收入',
    figure: true,
    cell: ({ profit }) => <span className={toneText[toneOf(profit)]}>{wholeYuan(profit)}</span>,
  },
];

export function BrandProfitRanking() {
  const all = useBrandLedger().getAllBrandPnL();
  if (all.length === 0) return <NoBrandDataState />;
  // The floor of 1 avoids dividing by zero when each brand's profit is 0.
  const largest = Math.max(1, ...all.map(({ profit }) => Math.abs(profit)));
  // The bar shows size only and the tone shows the sign: beside a largest profit of 5,000, a loss
  // of 1,234.5 fills about 25%.
  const rows = all
    .toSorted((a, b) => b.profit - a.profit)
    .map((pnl, place) => ({
      ...pnl,
      rank: place + 1,
      percent: (Math.abs(pnl.profit) / largest) * 100,
    }));
  return (
    <Card flush>
      <Table
        label="按净收入排序的品牌"
        headHidden
        columns={columns}
        rows={rows}
        rowKey={({ brandId }) => brandId}
      />
    </Card>
  );
}
