import { add } from '../../ledger/money.ts';
import type { ErpOrderRow } from './parse.ts';

/** A sum is null when one of its amounts isn't known. */
export interface MonthlySums {
  gmv: number | null;
  commission: number | null;
  /** What the shop's customers got back: part of the sales, not of the agency's fee. */
  refunds: number | null;
}

export const sumKey = (brandName: string, month: string): string => `${brandName}|${month}`;

/** 2024-03 of 2024-03-18, 2024/3/8, 2024.3.8, 2024年3月8日 and 20240318. */
function monthOf(date: string): string {
  const [, year, month] =
    /^(\d{4})[-/.年](\d\d?)(?!\d)/.exec(date) ?? /^(20\d\d)(0[1-9]|1[0-2])[0-3]\d/.exec(date) ?? [];
  return month ? `${year}-${month.padStart(2, '0')}` : date.slice(0, 7);
}

/** Those that another one equals, its order number included: exports often overlap. */
export function countRepeated(rows: readonly ErpOrderRow[]): number {
  const counts = new Map<string, number>();
  for (const { orderId } of rows) counts.set(orderId, (counts.get(orderId) ?? 0) + 1);
  const alike = rows.filter(
    ({ orderId }) => counts.get(orderId) !== 1 && !/^row-\d+$/.test(orderId),
  );
  return alike.length - new Set(alike.map((row) => Object.values(row).join('\n'))).size;
}

const plus = (sum: number | null, amount: number | null): number | null =>
  sum === null || amount === null ? null : add(sum, amount);

/** By brand and month. */
export function aggregateErpOrders(rows: readonly ErpOrderRow[]): Map<string, MonthlySums> {
  const all = new Map<string, MonthlySums>();
  const withCommission = new Set<string>();
  for (const row of rows) {
    const key = sumKey(row.brandName, monthOf(row.orderDate));
    const sums = all.get(key) ?? { gmv: 0, commission: 0, refunds: 0 };
    sums.gmv = plus(sums.gmv, row.gmv);
    sums.commission = plus(sums.commission, row.commission === undefined ? 0 : row.commission);
    sums.refunds = plus(sums.refunds, row.refundAmount);
    all.set(key, sums);
    if (row.commission !== undefined) withCommission.add(key);
  }
  for (const [key, sums] of all) if (!withCommission.has(key)) sums.commission = null;
  return all;
}
