/** The order in which screens list the solutions; each is defined in the file of its name. */
export const ORDER = [
  'labor-dispatch',
  'law-firm',
  'finance-tax-service',
  'hk-finance-tax',
  'construction-cost',
  'clinic-respiratory',
  'smb-operations',
  'study-abroad-consulting',
  'education-training',
  'ecommerce-brand-service',
  'insurance-operations',
  'investment-research',
  'professional-service-marketing',
  'acquisition-growth',
  'government-procurement',
  'agriculture-tech',
  'real-estate-management',
  'ip-agency',
  'tax-agency',
  'pharmaceutical-compliance',
  'logistics-supply-chain',
  'capital-markets',
  'oem-manufacturing',
  'legacy-erp-ai',
];

/** The catalogue by trade; every solution stands in one group. */
export const solutionGroups: { label: string; ids: string[] }[] = [
  {
    label: '专业服务',
    ids: [
      'labor-dispatch',
      'law-firm',
      'finance-tax-service',
      'hk-finance-tax',
      'tax-agency',
      'ip-agency',
    ],
  },
  {
    label: '工程 · 制造',
    ids: [
      'construction-cost',
      'oem-manufacturing',
      'legacy-erp-ai',
      'logistics-supply-chain',
      'government-procurement',
    ],
  },
  { label: '健康 · 医疗', ids: ['clinic-respiratory', 'pharmaceutical-compliance'] },
  {
    label: '企业经营',
    ids: [
      'smb-operations',
      'ecommerce-brand-service',
      'real-estate-management',
      'agriculture-tech',
    ],
  },
  { label: '教育 · 培训', ids: ['study-abroad-consulting', 'education-training'] },
  {
    label: '金融 · 保险',
    ids: ['insurance-operations', 'investment-research', 'capital-markets', 'acquisition-growth'],
  },
  { label: '增长 · 营销', ids: ['professional-service-marketing'] },
];

/** Those for which an owner buys other firms, as the search for them lists them. */
export const SCOUTED = [
  'finance-tax-service',
  'hk-finance-tax',
  'law-firm',
  'labor-dispatch',
  'construction-cost',
  'ecommerce-brand-service',
  'insurance-operations',
  'smb-operations',
  'clinic-respiratory',
  'study-abroad-consulting',
  'education-training',
  'investment-research',
];
