/** Limitation periods; those of the 《民法典》 in force since 2021-01-01. */
export const STATUTE_RULES = {
  general: { years: 3, label: '一般诉讼时效', basis: '《民法典》第188条' },
  special_1y: { years: 1, label: '特别诉讼时效（1年）', basis: '特别法规定' },
  labor: { years: 1, label: '劳动争议仲裁时效', basis: '《劳动争议调解仲裁法》第27条' },
  body_injury: { years: 3, label: '人身损害赔偿', basis: '《民法典》第188条（2017年后统一为3年）' },
  product_defect: { years: 2, label: '产品缺陷侵权', basis: '《产品质量法》' },
  environmental: { years: 3, label: '环境污染侵权', basis: '《民法典》第188条' },
  longest: { years: 20, label: '最长保护期', basis: '《民法典》第188条第2款' },
};
