import { nowIso } from '../../../shared/undo/records.ts';
import { subtract } from '../../ledger/money.ts';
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

/** Differences are the shop's figure less ours. */
export interface ReconciliationResult {
  settlementId: string;
  brandName: string;
  month: string;
  internalGmv: number;
  externalGmv: number;
  gmvDiff: number;
  internalCommission: number;
  externalCommission: number;
  commissionDiff: number;
  deductions: number;
  status: 'matched' | 'within_tolerance' | 'diff' | 'alert';
  /** The names of the rules that passed or fired. */
  triggeredRules: string[];
  /** Another settlement has the same brand and month, so the orders can't be told to belong to this one. */
  shared: boolean;
}

export function internalSide({ brands, settlements }: Ledger): InternalSettlement[] {
  const names = new Map(brands.map(({ id, name }) => [id, name]));
  return settlements.map((settlement) => ({
    ...settlement,
    brandName: names.get(settlement.brandId) ?? '',
  }));
}

function judge(gmv: number, gmvDiff: number, commissionDiff: number, rules: ReconciliationRule[]) {
  const [gmvOff, commissionOff] = [Math.abs(gmvDiff), Math.abs(commissionDiff)];
  const triggered = rules.filter(({ enabled, type, config }) => {
    const { tolerancePercent, toleranceAbsolute, alertThreshold } = config;
    if (!enabled) return false;
    if (type === 'alert') return alertThreshold && Math.max(gmvOff, commissionOff) > alertThreshold;
    if (type !== 'tolerance') return false;
    return (
      (tolerancePercent &&
        subtract(gmvOff, ((Math.abs(gmv) || 1) * tolerancePercent) / 100) <= 0) ||
      (toleranceAbsolute && commissionOff <= toleranceAbsolute)
    );
  });

  let status: ReconciliationResult['status'] = 'diff';
  if (gmvOff === 0 && commissionOff === 0) status = 'matched';
  else if (triggered.some(({ type }) => type === 'alert')) status = 'alert';
  // Either tolerance is enough, even when the other figure differs.
  else if (triggered.length > 0) status = 'within_tolerance';
  return { status, triggeredRules: triggered.map(({ name }) => name) };
}

/** One result for each settlement whose brand has orders in its month. */
export function reconcileSettlements(
  settlements: InternalSettlement[],
  monthlySums: Map<string, MonthlySums>,
  rules: ReconciliationRule[],
): ReconciliationResult[] {
  const counts = new Map<string, number>();
  for (const { brandName, month } of settlements) {
    const key = sumKey(brandName, month);
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  return settlements.flatMap(({ id, brandName, month, gmv, totalAmount }) => {
    const key = sumKey(brandName, month);
    const sums = monthlySums.get(key);
    // Orders that name no brand are not those of a removed one.
    if (!sums || brandName === '') return [];
    const gmvDiff = subtract(sums.gmv, gmv);
    const commissionDiff = subtract(sums.commission, totalAmount);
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
      deductions: sums.deductions,
      ...judge(gmv, gmvDiff, commissionDiff, rules),
      shared: counts.get(key) !== 1,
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

/** The shop's side of a result, for the settlement to keep. */
export const recordOf = (result: ReconciliationResult): ReconciliationRecord => ({
  gmv: result.externalGmv,
  commission: result.externalCommission,
  deductions: result.deductions,
  finalPayable: subtract(result.externalCommission, result.deductions),
  source: 'erp_auto_recon',
  reconciledAt: nowIso(),
});
