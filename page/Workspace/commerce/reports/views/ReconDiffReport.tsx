/*
 * Lists the months in which our commission and the amount the brand owner pays don't agree,
 * largest gap first. Settlements are grouped by brand and month, each group is boiled down to one
 * line, and lines without a real difference are dropped. The core is deciding which unanswered
 * settlements belong in the comparison.
 */
import { CircleCheck } from 'lucide-react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { add, isDifference, subtract, sumOf, wholeYuan } from '../../ledger/money.ts';
import type { BrandSettlement } from '../../ledger/records.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { revenueOf } from '../../ledger/totals.ts';

interface Line {
  id: string;
  month: string;
  brandId: string;
  brandName: string;
  internal: number;
  external: number;
  /**
   * Above zero when we charge more than the brand owner pays.
   */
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

/**
 * A brand's month as a whole: what its corrections settled is no difference any more. One that the brand owner hasn't
 * answered yet counts only where it makes the difference smaller; else it is new business.
 */
function lineOf(settled: readonly BrandSettlement[]): Omit<Line, 'brandName'> | undefined {
  const payable = (one: BrandSettlement) => one.reconciliation?.finalPayable;
  // Compares with undefined because a payable of 0 is an answer too.
  const compared = settled.filter((one) => payable(one) !== undefined);
  const [first] = compared;
  // Nothing in this month has been answered, so there is nothing to compare.
  if (!first) return undefined;
  const external = sumOf(compared, (one) => payable(one)!);
  const unanswered = settled.filter((one) => payable(one) === undefined);
  const offBy = (charged: number) => Math.abs(subtract(charged, external));
  // On a tie the first amount stays, so a settlement must truly narrow the gap to be counted.
  const closer = (one: number, other: number) => (offBy(other) < offBy(one) ? other : one);
  // Takes the unanswered ones in turn and keeps each only if it helps. With 400 charged against
  // 360, +200 is passed over and -40 is taken, which leaves no difference.
  const corrected = unanswered.reduce(
    (charged, { totalAmount }) => closer(charged, add(charged, totalAmount)),
    revenueOf(compared),
  );
  // Two corrections may settle together what neither does alone.
  const internal = closer(corrected, revenueOf(settled));
  // The first answered settlement lends the line its id, which is unique because a settlement
  // belongs to one group only.
  const { id, month, brandId } = first;
  return { id, month, brandId, internal, external, diff: subtract(internal, external) };
}

export function ReconDiffReport() {
  const { brands, settlements } = useBrandLedger();
  // A brand missing from this map still gets its line, under the name 未知.
  const names = new Map(brands.map(({ id, name }) => [id, name]));
  const ofMonth = new Map<string, BrandSettlement[]>();
  for (const one of settlements) {
    const key = `${one.brandId}|${one.month}`;
    ofMonth.set(key, [...(ofMonth.get(key) ?? []), one]);
  }
  // A group without a line becomes an empty list, which `flatMap` removes.
  const lines = [...ofMonth.values()]
    .flatMap((settled) => lineOf(settled) ?? [])
    .map((line): Line => ({ ...line, brandName: names.get(line.brandId) ?? '未知' }))
    .filter(({ diff }) => isDifference(diff))
    .toSorted((a, b) => Math.abs(b.diff) - Math.abs(a.diff));
  if (lines.length === 0) return <EmptyState icon={CircleCheck} title="没有对账差异，一切匹配" />;
  return (
    <Card flush>
      <Table label="需要核实的对账差异" columns={columns} rows={lines} rowKey={({ id }) => id} />
    </Card>
  );
}
