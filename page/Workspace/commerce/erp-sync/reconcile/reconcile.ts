import { subtract, sumOf } from '../../ledger/money.ts';
import type { Ledger, ReconciliationRecord } from '../../ledger/records.ts';
import { sumKey, type MonthlySums } from '../orders/aggregate.ts';
import type { ReconciliationRule } from './rules.ts';

interface InternalSettlement {
  id: string;
  /** Empty when the brand was removed. */
  brandName: string;
  month: string;
  gmv: number;
  totalAmount: number;
}

/** Differences are the shop's figure less ours. What the orders don't tell is null. */
export interface ReconciliationResult {
  /** The month's first. */
  settlementId: string;
  brandName: string;
  month: string;
  internalGmv: number;
  externalGmv: number | null;
  gmvDiff: number | null;
  internalCommission: number;
  externalCommission: number | null;
  commissionDiff: number | null;
  /** Beside the sales; the agency's fee doesn't depend on them. */
  refunds: number | null;
  /** "open" while a figure is missing and the others agree. */
  status: 'matched' | 'within_tolerance' | 'diff' | 'alert' | 'open';
  /** The names of the rules that passed or fired. */
  triggeredRules: string[];
  /** How many the month has, a correction for instance. Our figures are their sum. */
  settlementCount: number;
}

export function internalSide({ brands, settlements }: Ledger): InternalSettlement[] {
  const names = new Map(brands.map(({ id, name }) => [id, name]));
  return settlements.map((settlement) => ({
    ...settlement,
    brandName: names.get(settlement.brandId) ?? '',
  }));
}

const difference = (theirs: number | null, ours: number) =>
  theirs === null ? null : subtract(theirs, ours);

function judge(
  gmv: number,
  gmvDiff: number | null,
  commissionDiff: number | null,
  rules: ReconciliationRule[],
) {
  const known = [gmvDiff, commissionDiff].filter((diff) => diff !== null).map(Math.abs);
  const triggered = rules.filter(({ enabled, type, config }) => {
    const { tolerancePercent, toleranceAbsolute, alertThreshold } = config;
    if (!enabled) return false;
    if (type === 'alert') return alertThreshold && Math.max(...known) > alertThreshold;
    if (type !== 'tolerance') return false;
    return (
      (tolerancePercent &&
        gmvDiff !== null &&
        subtract(Math.abs(gmvDiff), ((Math.abs(gmv) || 1) * tolerancePercent) / 100) <= 0) ||
      (toleranceAbsolute &&
        commissionDiff !== null &&
        Math.abs(commissionDiff) <= toleranceAbsolute)
    );
  });

  let status: ReconciliationResult['status'] = 'diff';
  if (known.every((off) => off === 0)) status = 'matched';
  else if (triggered.some(({ type }) => type === 'alert')) status = 'alert';
  // Either tolerance is enough, even when the other figure differs.
  else if (triggered.length > 0) status = 'within_tolerance';
  if (known.length < 2 && (status === 'matched' || status === 'within_tolerance')) status = 'open';
  return { status, triggeredRules: triggered.map(({ name }) => name) };
}

/** One result for each month that a brand has both settlements and orders in. */
export function reconcileSettlements(
  settlements: InternalSettlement[],
  monthlySums: Map<string, MonthlySums>,
  rules: ReconciliationRule[],
): ReconciliationResult[] {
  const ofMonth = new Map<string, InternalSettlement[]>();
  for (const one of settlements) {
    const key = sumKey(one.brandName, one.month);
    ofMonth.set(key, [...(ofMonth.get(key) ?? []), one]);
  }
  return [...ofMonth].flatMap(([key, settled]) => {
    const sums = monthlySums.get(key);
    const { id, brandName, month } = settled[0]!;
    // Orders that name no brand are not those of a removed one.
    if (!sums || brandName === '') return [];
    const gmv = sumOf(settled, (one) => one.gmv);
    const totalAmount = sumOf(settled, (one) => one.totalAmount);
    const gmvDiff = difference(sums.gmv, gmv);
    const commissionDiff = difference(sums.commission, totalAmount);
    return {
      settlementId: id,
      brandName,
      month,
      internalGmv: gmv,
      externalGmv: sums.gmv,
      gmvDiff,
      internalCommission: totalAmount,
      externalCommission: sums.commission,
      commissionDiff,
      refunds: sums.refunds,
      ...judge(gmv, gmvDiff, commissionDiff, rules),
      settlementCount: settled.length,
    };
  });
}

/** Brands and months that have orders, but no settlement that these could be held against. */
export function ordersLeftOver(
  settlements: InternalSettlement[],
  monthlySums: Map<string, MonthlySums>,
): string[] {
  const settled = new Set(
    settlements.flatMap(({ brandName, month }) => (brandName ? sumKey(brandName, month) : [])),
  );
  return [...monthlySums.keys()]
    .filter((key) => !settled.has(key))
    .map((key) => {
      const end = key.lastIndexOf('|');
      return `${key.slice(0, end) || '未注明品牌'} ${key.slice(end + 1)}`.trim();
    });
}

/**
 * The shop's side of a result, for the settlement to keep; undefined while a figure is missing. What somebody has
 * typed in as a deduction stays one.
 */
export function recordOf(
  { externalGmv: gmv, externalCommission: commission, refunds }: ReconciliationResult,
  kept?: ReconciliationRecord,
): Omit<ReconciliationRecord, 'reconciledAt'> | undefined {
  if (gmv === null || commission === null) return undefined;
  const deductions = kept?.deductions ?? 0;
  return {
    gmv,
    commission,
    ...(refunds !== null && { refunds }),
    deductions,
    finalPayable: subtract(commission, deductions),
    source: 'erp_auto_recon',
  };
}
