/*
 * Shows how many of each brand's settlements have been paid, as a count, a bar and a percentage.
 * Settlements are grouped by brand once, then each brand becomes a row with its paid and total
 * counts. Progress goes by number of settlements, not by amount.
 */
import { Progress } from '#page/ui/data/Progress.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { roundTo } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { useBrandLedger } from '../../ledger/store.ts';
import { indexBy, withStatus } from '../../ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

const columns: Column<{ id: string; name: string; paid: number; total: number; rate: number }>[] = [
  { head: '品牌', long: 'cut', cell: ({ name }) => name },
  {
    head: '已收款',
    figure: true,
    cell: ({ paid, total }) => (
      <span className="text-caption text-muted">
        {paid}/{total} 笔已收款
      </span>
    ),
  },
  {
    head: '进度',
    cell: ({ name, rate }) => (
      <div className="w-40 xl:w-80">
        <Progress label={`${name}的结算进度`} percent={rate} />
      </div>
    ),
  },
  { head: '完成率', figure: true, cell: ({ rate }) => `${rate}%` },
];

export function SettlementProgressReport() {
  const { brands, settlements } = useBrandLedger();
  // Asks for brands, not settlements: a brand without settlements still has its row, with 0/0.
  if (brands.length === 0) return <NoBrandDataState />;
  const ofBrand = indexBy(settlements, 'brandId');
  const rows = brands.map(({ id, name }) => {
    const total = ofBrand(id).length;
    const paid = withStatus(ofBrand(id), 'paid').length;
    // Without settlements the rate is set to 0, since 0/0 would give NaN. One paid of three gives
    // 33.
    return { id, name, paid, total, rate: total === 0 ? 0 : roundTo((paid / total) * 100) };
  });
  return (
    <Card flush>
      <Table
        label="各品牌的结算进度"
        headHidden
        columns={columns}
        rows={rows}
        rowKey={({ id }) => id}
      />
    </Card>
  );
}
