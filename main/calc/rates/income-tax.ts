/** 综合所得 and 全年一次性奖金, in force since 2019-01-01; how long the bonus rule holds stands in reliefs.ts. */

/** 《个人所得税法》附表一：综合所得适用（按年） */
export const IIT_BRACKETS = [
  { upTo: 36_000, rate: 0.03, quick: 0 },
  { upTo: 144_000, rate: 0.1, quick: 2_520 },
  { upTo: 300_000, rate: 0.2, quick: 16_920 },
  { upTo: 420_000, rate: 0.25, quick: 31_920 },
  { upTo: 660_000, rate: 0.3, quick: 52_920 },
  { upTo: 960_000, rate: 0.35, quick: 85_920 },
  { upTo: Infinity, rate: 0.45, quick: 181_920 },
];

/** 《个人所得税法》第6条：减除费用，每年 */
export const BASIC_DEDUCTION = 60_000;

/** 财税〔2018〕164号：按月换算后的综合所得税率表 */
export const BONUS_MONTHLY_BRACKETS = [
  { upTo: 3_000, rate: 0.03, quick: 0 },
  { upTo: 12_000, rate: 0.1, quick: 210 },
  { upTo: 25_000, rate: 0.2, quick: 1_410 },
  { upTo: 35_000, rate: 0.25, quick: 2_660 },
  { upTo: 55_000, rate: 0.3, quick: 4_410 },
  { upTo: 80_000, rate: 0.35, quick: 7_160 },
  { upTo: Infinity, rate: 0.45, quick: 15_160 },
];
