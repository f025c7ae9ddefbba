/*
 * Holds the progressive rate tables for yearly income tax and court fees, with one function for
 * each. The tax takes a single bracket and a quick deduction, while the fee adds up band by band.
 */
import { fixed } from './tool.ts';

/** 《个人所得税法》附表一 */
const BRACKETS: [upTo: number, rate: number, quick: number][] = [
  [36_000, 0.03, 0],
  [144_000, 0.1, 2_520],
  [300_000, 0.2, 16_920],
  [420_000, 0.25, 31_920],
  [660_000, 0.3, 52_920],
  [960_000, 0.35, 85_920],
  [Infinity, 0.45, 181_920],
];

export function yearlyTax(taxable: number) {
  // 100,000 falls in the 10 % bracket: 10,000 − 2,520 = 7,480. The deduction makes up for the
  // lower brackets, and a bracket includes its upper limit.
  const [, rate, quick] = BRACKETS.find(([upTo]) => taxable <= upTo)!;
  return { rate, quick, tax: fixed(Math.max(0, taxable * rate - quick)) };
}

/** 《诉讼费用交纳办法》第十三条: what each part of the sum above 10,000 yuan costs. */
const BANDS: [upTo: number, rate: number][] = [
  [100_000, 0.025],
  [200_000, 0.02],
  [500_000, 0.015],
  [1_000_000, 0.01],
  [2_000_000, 0.009],
  [5_000_000, 0.008],
  [10_000_000, 0.007],
  [20_000_000, 0.006],
  [Infinity, 0.005],
];

export function courtFee(amount: number): number {
  let [fee, from] = [50, 10_000];
  for (const [upTo, rate] of BANDS) {
    // Bands above the amount add zero. For 150,000 the fee is 50 + 90,000 × 0.025 + 50,000 × 0.02
    // = 3,300; up to 10,000 it stays 50.
    fee += Math.max(0, Math.min(amount, upTo) - from) * rate;
    from = upTo;
  }
  return fixed(fee);
}
