/*
 * Derives the ledger's history by comparing it with a change about to be made. `withHistory` puts
 * brands and settlements through `changesOf`, each with a `Kind` that writes an item out as named
 * texts. Items are compared by identity first and by those texts second, so a caller must replace
 * an item that it edits; one mutated in place would leave no entry.
 */
import { makeLocalId } from '#page/service/local-id.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { nowIso } from '../../shared/undo/records.ts';
import { exactYuan } from './money.ts';
import type { Brand, BrandSettlement, Ledger, LedgerChange, Stamped } from './records.ts';
import { BRAND_STATUS, settlementLook, SLA_TIERS } from './statuses.ts';

/** So many changes are remembered. */
const KEPT = 500;

interface Kind<Item> {
  entityType: string;
  brandId: (item: Item) => string;
  /** Name → value as it is written. The first tells which item was made or removed. */
  fields: (item: Item) => Record<string, string | undefined>;
}

/**
 * A missing amount stays missing and isn't written as zero, so going from none to 0 is a change.
 */
const money = (amount?: number) => (amount === undefined ? undefined : exactYuan(amount));

const BRANDS: Kind<Brand> = {
  entityType: 'brand',
  brandId: ({ id }) => id,
  // The name must stay first, because making or removing a brand records that field alone. An
  // unknown tier or status is written as its raw value.
  fields: (brand) => ({
    品牌名称: brand.name,
    品类: brand.category,
    销售平台: brand.platforms.join('、'),
    基础服务费率: `${brand.contractRate}%`,
    绩效佣金费率: `${brand.performanceRate}%`,
    固定月费: money(brand.fixedMonthlyFee),
    'SLA 等级': lookUp(SLA_TIERS, brand.slaTier)?.label ?? brand.slaTier,
    品牌状态: lookUp(BRAND_STATUS, brand.status)?.label ?? brand.status,
    对接人: brand.contactPerson,
  }),
};

const SETTLEMENTS: Kind<BrandSettlement> = {
  entityType: 'settlement',
  brandId: ({ brandId }) => brandId,
  // The month is part of the names, so an entry tells by itself which settlement it concerns.
  fields: ({ month, totalAmount, status, reconciliation }) => ({
    [`${month} 应收合计`]: money(totalAmount),
    [`${month} 状态`]: settlementLook(status).label,
    [`${month} 品牌方 GMV`]: money(reconciliation?.gmv),
    [`${month} 品牌方佣金额`]: money(reconciliation?.commission),
    [`${month} 扣款/调整`]: money(reconciliation?.deductions),
    [`${month} 品牌方应付金额`]: money(reconciliation?.finalPayable),
  }),
};

/** What nobody touched is the same object before and after. */
function changesOf<Item extends Stamped>(
  { entityType, brandId, fields }: Kind<Item>,
  before: readonly Item[],
  after: readonly Item[] = before,
): LedgerChange[] {
  // A part that the change leaves out defaults to `before` and ends here.
  if (after === before) return [];
  const old = new Map(before.map((item) => [item.id, item]));
  const now = new Map(after.map((item) => [item.id, item]));
  // Earlier items in their order, then the new ones. A removed item has no counterpart in `now`,
  // so it differs as well.
  const touched = [...before, ...after.filter(({ id }) => !old.has(id))].filter(
    ({ id }) => old.get(id) !== now.get(id),
  );
  return touched.flatMap((item) => {
    const [was, is] = [old.get(item.id), now.get(item.id)].map((one) => one && fields(one));
    const action = !was ? 'create' : !is ? 'delete' : 'update';
    const names = Object.keys(fields(item));
    // An update gives one entry for each text that differs, so a new object with equal texts gives
    // none. Missing and empty count as the same: a contact going from undefined to "" isn't
    // recorded.
    return (action === 'update' ? names : names.slice(0, 1))
      .filter((name) => (was?.[name] ?? '') !== (is?.[name] ?? ''))
      .map((fieldName) => ({
        id: makeLocalId(),
        action,
        entityType,
        entityId: item.id,
        brandId: brandId(item),
        fieldName,
        oldValue: was?.[fieldName],
        newValue: is?.[fieldName],
        createdAt: nowIso(),
      }));
  });
}

/** The change, with what it adds to the ledger's history. */
export function withHistory(ledger: Ledger, change: Partial<Ledger>): Partial<Ledger> {
  const added = [
    ...changesOf(BRANDS, ledger.brands, change.brands),
    ...changesOf(SETTLEMENTS, ledger.settlements, change.settlements),
  ];
  // No `changes` member is added here, so merely switching the active brand leaves the history
  // alone.
  if (added.length === 0) return change;
  // Newest first, so the cut drops the oldest: 3 added to 499 make 502, and the last two go.
  return { ...change, changes: [...added, ...ledger.changes].slice(0, KEPT) };
}
