/** Reference figures for a first estimate, as adopted for version 1.0 in December 2026; no official prices. */

/** Yuan per square metre */
export const REF_PRICES = {
  building: 4_000,
  municipal: 1_500,
  rail: 80_000,
  decoration: 800,
  installation: 1_200,
};

export const QUALITY_COEFFS = { economy: 0.75, standard: 1, premium: 1.4 };

/** How a total cost splits up */
export const COMPOSITION = {
  labor: { name: '人工费', rate: 0.25 },
  material: { name: '材料费', rate: 0.55 },
  machine: { name: '机械费', rate: 0.12 },
  other: { name: '其他费', rate: 0.08 },
};

/** Fee items on the direct cost, after the structure of 建标〔2013〕44号 */
export const FEE_RATES = {
  measure_fee: { name: '测量费', rate: 0.03 },
  safety_fee: { name: '安全文明施工费', rate: 0.015 },
  management_fee: { name: '管理费', rate: 0.08 },
  profit: { name: '利润', rate: 0.05 },
  social_insurance: { name: '社会保险费', rate: 0.04 },
  housing_fund: { name: '住房公积金', rate: 0.02 },
  hazard_insurance: { name: '危险作业意外伤害保险', rate: 0.002 },
};

/** 建筑服务: 9% since 2019-04-01 (财政部 税务总局 海关总署公告2019年第39号), 3% by the simple method (财税〔2016〕36号) */
export const CONSTRUCTION_VAT = { general: 0.09, simple: 0.03 };
