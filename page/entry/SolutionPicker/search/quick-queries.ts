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
