/**
 * 《诉讼费用交纳办法》第13条 (一), in force since 2007-04-01: 财产案件受理费. The offsets turn the cumulative
 * schedule into one step: fee = amount × rate + offset.
 */
export const LITIGATION_SEGMENTS = [
  { upTo: 10_000, fixed: 50, rate: 0, offset: 0 },
  { upTo: 100_000, fixed: 0, rate: 0.025, offset: -200 },
  { upTo: 200_000, fixed: 0, rate: 0.02, offset: 300 },
  { upTo: 500_000, fixed: 0, rate: 0.015, offset: 1_300 },
  { upTo: 1_000_000, fixed: 0, rate: 0.01, offset: 3_800 },
  { upTo: 2_000_000, fixed: 0, rate: 0.009, offset: 4_800 },
  { upTo: 5_000_000, fixed: 0, rate: 0.008, offset: 6_800 },
  { upTo: 10_000_000, fixed: 0, rate: 0.007, offset: 11_800 },
  { upTo: 20_000_000, fixed: 0, rate: 0.006, offset: 21_800 },
  { upTo: Infinity, fixed: 0, rate: 0.005, offset: 41_800 },
];
