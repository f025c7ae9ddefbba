import { CircleCheck } from 'lucide-react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { isDifference, subtract, wholeYuan } from '../../ledger/money.ts';
import { useBrandLedger } from '../../ledger/store.ts';

interface Line {
  id: string;
  month: string;
  brandName: string;
  internal: number;
  external: number;
  diff: number;
}

const columns: Column<Line>[] = [
  { head: '月份', cell: ({ month }) => month },
  { head: '品牌', long: 'cut', cell: ({ brandName }) => brandName },
  { head: '我方核算', figure: true, cell: ({ internal }) => wholeYuan(internal) },
  { head: '品牌方', figure: true, cell: ({ external }) => wholeYuan(external) },
  {
    head: '差异',
    figure: true,
    cell: ({ diff }) => (
      <span className={diff > 0 ? 'text-good' : 'text-bad'}>
        {diff > 0 && '+'}
        {wholeYuan(diff)}
      </span>
    ),
  },
];

export function ReconDiffReport() {
  const { brands, settlements } = useBrandLedger();
  const names = new Map(brands.map(({ id, name }) => [id, name]));
  const lines = settlements
    .map(({ id, month, brandId, totalAmount: internal, reconciliation }): Line => {
      const external = reconciliation?.finalPayable ?? internal;
      const brandName = names.get(brandId) ?? '未知';
      return { id, month, brandName, internal, external, diff: subtract(internal, external) };
    })
    .filter(({ diff }) => isDifference(diff))
    .toSorted((a, b) => Math.abs(b.diff) - Math.abs(a.diff));
  if (lines.length === 0) return <EmptyState icon={CircleCheck} title="没有对账差异，一切匹配" />;
  return (
    <Card flush>
      <Table label="需要核实的对账差异" columns={columns} rows={lines} rowKey={({ id }) => id} />
    </Card>
  );
}
