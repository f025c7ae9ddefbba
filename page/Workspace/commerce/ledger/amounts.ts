import { add, isDifference, subtract, sumOf } from './money.ts';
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

type Settled = readonly BrandSettlement[];

/**
 * For a month of which these are settled already. The fixed fee is owed once; what follows corrects the turnover, at the
 * rates that it was settled at. Once it was taken back whole, the month is settled anew at the contract's.
 */
export function termsForMonth(brand: Partial<ContractTerms>, settled: Settled): ContractTerms {
  const contract = termsOf(brand);
  const last = settled.at(-1);
  if (!last) return contract;
  const rates = gmvOf(settled) === 0 ? contract : termsOf(last, contract);
  return { ...rates, fixedMonthlyFee: 0 };
}

/** Earlier settlements didn't note it: it is what the total has beside the other parts, a cent of rounding aside. */
export function feeIn(settled: BrandSettlement): number {
  if (settled.fixedMonthlyFee !== undefined) return settled.fixedMonthlyFee;
  const parts = add(settled.baseServiceFee, settled.performanceCommission);
  const rest = subtract(settled.totalAmount, parts);
  const whole = Math.round(rest);
  return isDifference(subtract(rest, whole)) ? rest : whole;
}

export const feeCharged = (settled: Settled): number => sumOf(settled, feeIn);

const takesBackAll = (settled: Settled, gmv: number) => add(gmvOf(settled), gmv) === 0;

/**
 * What a further settlement may do about the month's fixed fee, each only if the user wants it: charge what is missing
 * from the contract's, and give back what was charged where no turnover is left.
 */
export function feeChoices(
  brand: Partial<ContractTerms>,
  settled: Settled,
  gmv: number,
): { missing: number; back: number } {
  const charged = feeCharged(settled);
  const isEmptied = takesBackAll(settled, gmv);
  const missing = subtract(termsOf(brand).fixedMonthlyFee, charged);
  const isOffered = settled.length > 0 && !(isEmptied && gmv !== 0) && isDifference(missing);
  return {
    missing: isOffered ? Math.max(missing, 0) : 0,
    back: isEmptied ? Math.max(charged, 0) : 0,
  };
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

/** Where no turnover is left, a month comes to its fixed fee alone, whatever was rounded on the way. */
export function amountsForMonth(
  gmv: number,
  terms: ContractTerms,
  settled: Settled,
): SettlementAmounts {
  if (settled.length === 0 || !takesBackAll(settled, gmv)) {
    return computeSettlementAmounts(gmv, terms);
  }
  const fixedMonthlyFee = add(feeCharged(settled), terms.fixedMonthlyFee);
  const left = computeSettlementAmounts(0, { fixedMonthlyFee });
  const change = (key: keyof SettlementAmounts) =>
    subtract(
      left[key],
      sumOf(settled, (one) => one[key]),
    );
  return {
    baseServiceFee: change('baseServiceFee'),
    performanceCommission: change('performanceCommission'),
    totalAmount: change('totalAmount'),
    taxAmount: change('taxAmount'),
  };
}
