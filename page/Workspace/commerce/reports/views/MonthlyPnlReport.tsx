import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { sumOf, wholeYuan } from '../../brands/ledger/money.ts';
import type { Brand } from '../../brands/ledger/records.ts';
import { useBrandLedger } from '../../brands/ledger/store.ts';
import { indexBy, lastMonths, revenueOf } from '../../brands/ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

export function MonthlyPnlReport() {
  const { brands, settlements } = useBrandLedger();
  const months = lastMonths(settlements).toReversed();
  if (months.length === 0) return <NoBrandDataState />;
  const ofBrand = indexBy(settlements, 'brandId');
  const revenue = ({ id }: Brand, month: string) =>
    revenueOf(ofBrand(id).filter((one) => one.month === month));

  const columns: Column<Brand>[] = [
    { head: '品牌', long: 'cut', cell: ({ name }) => name },
    ...months.map((month) => ({
      head: month,
      figure: true,
      cell: (brand: Brand) => {
        const amount = revenue(brand, month);
        return amount > 0 ? wholeYuan(amount) : '-';
      },
    })),
    {
      head: '合计',
      figure: true,
      cell: (brand) => (
        <span className="font-strong">
          {wholeYuan(sumOf(months, (month) => revenue(brand, month)))}
        </span>
      ),
    },
  ];
  return (
    <Card flush>
      <Table label="各品牌每月的佣金收入" columns={columns} rows={brands} rowKey={({ id }) => id} />
    </Card>
  );
}
