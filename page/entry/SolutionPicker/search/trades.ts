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

/** What people of a trade call it, where the solution's own texts don't say so. */
export const solutionKeywords: Partial<Record<string, string[]>> = {
  'investment-research': [
    '投资',
    '投研',
    '股票',
    '证券',
    '基金',
    '研究分析',
    '投资研究',
    '个股',
    '组合',
    '机构持仓',
  ],
  'finance-tax-service': ['财税', '记账', '报税', '会计', '发票', '审计', '财务'],
  'hk-finance-tax': ['香港', '香港会计', '利得税', '转移定价', 'hk'],
  'law-firm': ['律师', '律所', '法律', '合同', '诉讼', '案件'],
  'labor-dispatch': ['劳务', '派遣', '人力', '用工', '社保', '薪资'],
  'smb-operations': ['中小企业', '老板', '企业运营', '经营', '行政', '销售客服'],
  'ecommerce-brand-service': ['电商', '品牌', '亚马逊', '抖音', '淘宝', '京东'],
  'construction-cost': ['造价', '工程', '清单', '预算', '结算'],
  'clinic-respiratory': ['医疗', '肺科', '呼吸', '门诊', '医生'],
  'insurance-operations': ['保险', '理赔', '保单', '客服'],
  'study-abroad-consulting': ['留学', '签证', '申请', '院校'],
  'education-training': ['教育', '培训', '考试', '课程'],
};

/** Descriptions to begin with: one press fills them in and sends them. */
export const quickIntakeQueries = [
  { label: '劳务派遣', query: '我是劳务派遣公司' },
  { label: '律所', query: '我是律师事务所' },
  { label: '财税服务', query: '我需要记账报税' },
  { label: '电商品牌', query: '我做电商' },
  { label: '中小企业', query: '我是中小企业老板' },
  { label: '保险', query: '我做保险' },
  { label: '工程造价', query: '我做工程造价' },
  { label: '投资研究', query: '我做投资分析' },
  { label: '留学', query: '我要出国留学' },
  { label: '香港财税', query: '我是香港会计师事务所' },
];
