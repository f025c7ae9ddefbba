import { Progress } from '#page/ui/data/Progress.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { toneText } from '#page/ui/tone.ts';
import { wholeYuan } from '../../brands/ledger/money.ts';
import { useBrandLedger } from '../../brands/ledger/store.ts';
import type { BrandPnL } from '../../brands/ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

const toneOf = (profit: number) => (profit < 0 ? 'bad' : 'good');

export function BrandProfitRanking() {
  const ranked = useBrandLedger()
    .getAllBrandPnL()
    .toSorted((a, b) => b.profit - a.profit);
  if (ranked.length === 0) return <NoBrandDataState />;
  const largest = Math.max(1, ...ranked.map(({ profit }) => Math.abs(profit)));

  const columns: Column<BrandPnL>[] = [
    {
      head: '排名',
      figure: true,
      cell: (row) => {
        const rank = ranked.indexOf(row) + 1;
        return <span className={rank <= 3 ? 'font-strong text-accent' : 'text-muted'}>{rank}</span>;
      },
    },
    { head: '品牌', long: 'cut', cell: ({ brandName }) => brandName },
    {
      head: '月数与 GMV',
      figure: true,
      cell: ({ months, totalGmv }) => (
        <span className="text-caption text-muted">
          {months.length} 月 · GMV {wholeYuan(totalGmv)}
        </span>
      ),
    },
    {
      head: '对比',
      cell: ({ brandName, profit }) => (
        <div className="w-40 xl:w-80">
          <Progress
            label={`${brandName}的净收入`}
            percent={(Math.abs(profit) / largest) * 100}
            tone={toneOf(profit)}
          />
        </div>
      ),
    },
    {
      head: '净收入',
      figure: true,
      cell: ({ profit }) => <span className={toneText[toneOf(profit)]}>{wholeYuan(profit)}</span>,
    },
  ];
  return (
    <Card flush>
      <Table
        label="按净收入排序的品牌"
        headHidden
        columns={columns}
        rows={ranked}
        rowKey={({ brandId }) => brandId}
      />
    </Card>
  );
}
