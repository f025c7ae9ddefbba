/*
 * Compares a settlement with the brand owner's figures, one row per figure. A missing figure gives
 * a pending row, and otherwise the ledger's own test decides whether the difference counts.
 */
import { add, isDifference, subtract } from '../ledger/money.ts';
import type { BrandSettlement, ReconciliationRecord } from '../ledger/records.ts';

export interface ReconComparisonRow {
  label: string;
  internal: number;
  external: number | undefined;
  /** Ours less theirs; 0 while theirs is missing. */
  diff: number;
  status: 'matched' | 'diff' | 'pending';
}

/**
 * Ours 1000 against theirs 900 gives a diff of 100. A figure of 0 is compared like the others;
 * only undefined is pending.
 */
function compare(label: string, internal: number, external?: number): ReconComparisonRow {
  if (external === undefined) return { label, internal, external, diff: 0, status: 'pending' };
  const diff = subtract(internal, external);
  return { label, internal, external, diff, status: isDifference(diff) ? 'diff' : 'matched' };
}

export function compareSettlement(
  settlement: BrandSettlement,
  fixedMonthlyFee: number,
  theirs: ReconciliationRecord,
): ReconComparisonRow[] {
  // The fee before tax: 3000 + 2000 + 500 = 5500, held against both their commission and their
  // payable amount. Our deductions are taken as 0, so 200 on their side gives -200.
  const fee = add(
    add(settlement.baseServiceFee, settlement.performanceCommission),
    fixedMonthlyFee,
  );
  return [
    compare('GMV', settlement.gmv, theirs.gmv),
    compare('服务费/佣金', fee, theirs.commission),
    compare('扣款/调整', 0, theirs.deductions),
    compare('应付金额', fee, theirs.finalPayable),
  ];
}
