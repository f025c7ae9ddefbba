/*
 * Shows the commission of each brand by month, newest month first, with a total at the end. The
 * months come from the whole ledger and become the columns; each brand becomes a row that carries
 * a function to look up its commission in a month.
 */
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { sumOf, wholeYuan } from '../../ledger/money.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { indexBy, lastMonths, revenueOf } from '../../ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

interface Row {
  id: string;
  name: string;
  revenueIn: (month: string) => number;
}

const columnsFor = (months: string[]): Column<Row>[] => [
  { head: '品牌', long: 'cut', cell: ({ name }) => name },
  ...months.map((month) => ({
    head: month,
    figure: true,
    // The dash also stands for a month whose settlements cancel out to 0.
    cell: ({ revenueIn }: Row) => (revenueIn(month) === 0 ? '-' : wholeYuan(revenueIn(month))),
  })),
  {
    head: '合计',
    figure: true,
    // Adds only the months on show, so anything older than those twelve isn't in it.
    cell: ({ revenueIn }) => (
      <span className="font-strong">{wholeYuan(sumOf(months, revenueIn))}</span>
    ),
  },
];

export function MonthlyPnlReport() {
  const { brands, settlements } = useBrandLedger();
  const months = lastMonths(settlements).toReversed();
  if (months.length === 0) return <NoBrandDataState />;
  // Grouped once, so that a cell searches only its own brand's settlements.
  const ofBrand = indexBy(settlements, 'brandId');
  const rows = brands.map(({ id, name }) => ({
    id,
    name,
    revenueIn: (month: string) => revenueOf(ofBrand(id).filter((one) => one.month === month)),
  }));
  return (
    <Card flush>
      <Table
        label="各品牌每月的佣金收入"
        columns={columnsFor(months)}
        rows={rows}
        rowKey={({ id }) => id}
      />
    </Card>
  );
}
