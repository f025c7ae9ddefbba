/*
 * Shows brands as table rows, each with its open settlements, terms, latest GMV and amount owed.
 * BrandTable groups the settlements by brand and pairs each brand with its own, and the columns
 * derive their figures from that pair alone. A click on a row hands the brand's id to the parent.
 */
import { useDeferredValue } from 'react';
import { Avatar } from '#page/ui/data/Avatar.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { toneFill } from '#page/ui/look/tone.ts';
import { wholeYuan } from '../../ledger/money.ts';
import type { Brand, BrandSettlement } from '../../ledger/records.ts';
import { BRAND_STATUS } from '../../ledger/statuses.ts';
import { gmvOf, indexBy, newestFirst, receivableOf } from '../../ledger/totals.ts';

interface BrandListRow {
  brand: Brand;
  own: readonly BrandSettlement[];
}

/**
 * Drafts and confirmed settlements count as open. None gives the good tone, 1 or 2 warn, and 3 or
 * more bad. The dot shows only a colour, so the same finding is also given as title and label.
 */
function BrandName({ brand, own }: BrandListRow) {
  const open = own.filter(({ status }) => status === 'draft' || status === 'confirmed').length;
  const health = open > 0 ? `${open} 笔待结算` : '健康';
  const tone = open >= 3 ? 'bad' : open >= 1 ? 'warn' : 'good';
  return (
    <span className="flex items-center gap-2">
      <span title={health} className="relative z-1 flex">
        <Avatar name={brand.name} size="small" />
        <span
          role="img"
          aria-label={health}
          className={`absolute -right-0.5 -bottom-0.5 size-2 rounded-full ring-2 ring-surface ${toneFill[tone]}`}
        />
      </span>
      <span title={brand.name} className="relative z-1 max-w-28 truncate xl:max-w-64">
        {brand.name}
      </span>
      <StateBadge looks={BRAND_STATUS} state={brand.status} />
    </span>
  );
}

const columns: Column<BrandListRow>[] = [
  { head: '品牌', cell: (row) => <BrandName {...row} /> },
  {
    head: '品类、平台与费率',
    long: 'wrap',
    // The rate always comes last, so each fact can bring its own separator along; empty facts are
    // dropped first. Platforms A and B without a category, at 5 and 2, read "A/B · 费率 5%+2%".
    cell: ({ brand }) => {
      const facts = [brand.category, brand.platforms.join('/')].filter(Boolean);
      return (
        <span className="block text-caption text-muted">
          {facts.map((fact) => `${fact} · `).join('')}
          <span className="whitespace-nowrap">
            费率 {brand.contractRate}%+{brand.performanceRate}%
          </span>
        </span>
      );
    },
  },
  {
    head: '最近结算',
    figure: true,
    // Adds up all settlements of the newest month, not just the newest one: two of 100 and 200
    // show 300. A brand without settlements has no newest, and the cell stays empty.
    cell: ({ own }) => {
      const [newest] = newestFirst(own);
      return (
        newest && (
          <>
            <span className="text-caption text-muted">{newest.month} GMV </span>
            {wholeYuan(gmvOf(own.filter(({ month }) => month === newest.month)))}
          </>
        )
      );
    },
  },
  {
    head: '应收',
    figure: true,
    // With nothing owed the cell is empty instead of showing a zero.
    cell: ({ own }) => {
      const owed = receivableOf(own);
      return (
        owed > 0 && (
          <span className="text-warn">
            <span className="text-caption">应收 </span>
            {wholeYuan(owed)}
          </span>
        )
      );
    },
  },
];

/**
 * How many rows the first render draws. With 40 brands, 16 are drawn at first and a deferred
 * render then brings all 40, since slicing up to Infinity takes the whole list.
 */
const SCREENFUL = 16;

interface BrandTableProps {
  brands: Brand[];
  settlements: BrandSettlement[];
  onOpen: (brandId: string) => void;
}

export function BrandTable({ brands, settlements, onOpen }: BrandTableProps) {
  // The rows that can be seen are drawn first.
  const most = useDeferredValue(Infinity, SCREENFUL);
  // Grouped once per render, so the rows need not each search the whole list.
  const ofBrand = indexBy(settlements, 'brandId');
  return (
    <Table
      label="品牌列表"
      headHidden
      columns={columns}
      rows={brands.slice(0, most).map((brand) => ({ brand, own: ofBrand(brand.id) }))}
      rowKey={({ brand }) => brand.id}
      onOpen={({ brand }) => onOpen(brand.id)}
    />
  );
}
