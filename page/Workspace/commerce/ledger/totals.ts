/*
 * Sums, filters, sorts and groups brand settlements for the ledger's reports. The status filters
 * feed the sums: money received and money owed are both the commission total over a filtered list.
 * A brand's profit and loss is then put together from those sums and a newest-first copy of the
 * list. Everything works on the settlements handed in, leaves them unchanged and keeps no state
 * between calls.
 */
import { subtract, sumOf } from './money.ts';
import type { Brand, BrandSettlement, SettlementStatus } from './records.ts';

type Settlements = readonly BrandSettlement[];

export const gmvOf = (settlements: Settlements): number => sumOf(settlements, ({ gmv }) => gmv);

export const revenueOf = (settlements: Settlements): number =>
  sumOf(settlements, ({ totalAmount }) => totalAmount);

export const withStatus = (settlements: Settlements, wanted: SettlementStatus): Settlements =>
  settlements.filter(({ status }) => status === wanted);

/**
 * Drafts and confirmed settlements count as unpaid too, not just the invoiced ones.
 */
export const unpaid = (settlements: Settlements): Settlements =>
  settlements.filter(({ status }) => status !== 'paid');

export const paidOf = (settlements: Settlements): number =>
  revenueOf(withStatus(settlements, 'paid'));

export const receivableOf = (settlements: Settlements): number => revenueOf(unpaid(settlements));

/** Those of one month keep their order. */
export const newestFirst = (settlements: Settlements): BrandSettlement[] =>
  settlements.toSorted((a, b) => Number(a.month < b.month) - Number(a.month > b.month));

/** The last twelve months that have a settlement, oldest first. */
export const lastMonths = (settlements: Settlements): string[] =>
  [...new Set(settlements.map(({ month }) => month))].toSorted().slice(-12);

/** Answers the settlements of a brand or a month without going through all of them each time. */
export function indexBy(settlements: Settlements, field: 'brandId' | 'month') {
  const groups = new Map<string, BrandSettlement[]>();
  for (const settlement of settlements) {
    const group = groups.get(settlement[field]);
    if (group) group.push(settlement);
    else groups.set(settlement[field], [settlement]);
  }
  // A key without settlements answers an empty list, so a caller can sum or count it without a
  // check.
  return (key: string): Settlements => groups.get(key) ?? [];
}

export interface BrandPnL {
  brandId: string;
  brandName: string;
  totalGmv: number;
  totalRevenue: number;
  totalDeductions: number;
  totalReceivable: number;
  totalPaid: number;
  /**
   * Commission less deductions, paid or not: 2,000 earned and 3,234.5 deducted gives -1,234.5.
   */
  profit: number;
  /** One for each settlement, newest first. */
  months: { month: string; gmv: number; revenue: number; status: SettlementStatus }[];
}

/**
 * Doesn't look at `brandId`: the caller must pass only the settlements of this brand.
 */
export function profitAndLoss(brand: Brand, settlements: Settlements): BrandPnL {
  const totalRevenue = revenueOf(settlements);
  // A settlement without a reconciliation counts as having no deductions.
  const totalDeductions = sumOf(settlements, (one) => one.reconciliation?.deductions ?? 0);
  return {
    brandId: brand.id,
    brandName: brand.name,
    totalGmv: gmvOf(settlements),
    totalRevenue,
    totalDeductions,
    totalReceivable: receivableOf(settlements),
    totalPaid: paidOf(settlements),
    profit: subtract(totalRevenue, totalDeductions),
    months: newestFirst(settlements).map(({ month, gmv, totalAmount, status }) => ({
      month,
      gmv,
      revenue: totalAmount,
      status,
    })),
  };
}
