import type { BrandSettlement, ContractTerms, SettlementAmounts } from './records.ts';
import { gmvOf } from './totals.ts';

export const DEFAULT_TERMS: ContractTerms = {
  contractRate: 3,
  performanceRate: 1,
  fixedMonthlyFee: 0,
};

/** Each term from the first that names it. A rate of 0 is a rate. */
export const termsOf = (own: Partial<ContractTerms>, fallback = DEFAULT_TERMS): ContractTerms => ({
  contractRate: own.contractRate ?? fallback.contractRate,
  performanceRate: own.performanceRate ?? fallback.performanceRate,
  fixedMonthlyFee: own.fixedMonthlyFee ?? fallback.fixedMonthlyFee,
});

/**
 * For a month of which these are settled already. The fixed fee is owed once; what follows corrects the turnover, at the
 * rates that it was settled at. Once it was taken back whole, the month is settled anew at the contract's.
 */
export function termsForMonth(
  brand: Partial<ContractTerms>,
  settled: readonly BrandSettlement[],
): ContractTerms {
  const contract = termsOf(brand);
  const last = settled.at(-1);
  if (!last) return contract;
  const rates = gmvOf(settled) === 0 ? contract : termsOf(last, contract);
  return { ...rates, fixedMonthlyFee: 0 };
}

const SERVICE_TAX_PERCENT = 6;

// In whole numbers of 10⁻²⁴ yuan no product is cut. Doubles would put many a half cent just below the half.
const DIGITS = 24;
const ONE = 10n ** BigInt(DIGITS);
const CENT = ONE / 100n;
const plain = new Intl.NumberFormat('en', { useGrouping: false, maximumFractionDigits: 20 });

function decimal(value: number): bigint {
  const [whole, fraction = ''] = plain.format(value).split('.');
  return BigInt(whole + fraction.padEnd(DIGITS, '0'));
}

const percentOf = (amount: bigint, rate: number): bigint => (amount * decimal(rate)) / (100n * ONE);

/** Halves go up, and down in a credit: taken back whole, a month comes to nothing. */
function toCents(amount: bigint): number {
  const half = amount < 0n ? -CENT / 2n : CENT / 2n;
  return Number((amount + half) / CENT) / 100;
}

/** Each amount is rounded once from its exact value, so the total may be a cent off the sum of its parts. */
export function computeSettlementAmounts(
  gmv: number | undefined,
  brand: Partial<ContractTerms>,
): SettlementAmounts {
  const terms = termsOf(brand);
  const turnover = decimal(gmv ?? 0);
  const base = percentOf(turnover, terms.contractRate);
  const performance = percentOf(turnover, terms.performanceRate);
  const total = base + performance + decimal(terms.fixedMonthlyFee);
  return {
    baseServiceFee: toCents(base),
    performanceCommission: toCents(performance),
    totalAmount: toCents(total),
    taxAmount: toCents(percentOf(total, SERVICE_TAX_PERCENT)),
  };
}
