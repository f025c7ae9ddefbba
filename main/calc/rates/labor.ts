/** 《劳动合同法》第40、46、47、87条, in force since 2008-01-01. */
export const TERMINATION_TYPES = {
  mutual: { factor: 1, label: '协商解除 (N)' },
  no_fault: { factor: 1, label: '无过失性辞退 (N)，可+1月代通知金' },
  layoff: { factor: 1, label: '经济性裁员 (N)' },
  illegal: { factor: 2, label: '违法解除/终止 (2N)' },
  constructive: { factor: 1, label: '被迫辞职 (N)，用人单位过错' },
  expiry_not_renew: { factor: 1, label: '合同到期不续签 (N)' },
};

/** For wages above three times the local average, no more than twelve months count. */
export const CAPPED_MONTHS = 12;
/** Three times the local average was nowhere less than the first in 2026, and nowhere more than the second. */
export const LOWEST_WAGE_CAP = 12_000;
export const HIGHEST_WAGE_CAP = 40_000;
/** 《劳动合同法》第97条: until then nothing was owed for a contract that ran out. */
export const IN_FORCE_SINCE = '2008-01-01';
