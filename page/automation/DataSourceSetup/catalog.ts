interface SolutionSources {
  central: { id: string; label: string; url: string; refresh_days: number }[];
  apps: { id: string; label: string; appName: string }[];
  files: { id: string; label: string; fileTypes: string[] }[];
}

const central = (id: string, label: string, refresh_days: number, url: string) => ({
  id,
  label,
  url,
  refresh_days,
});

const LAW_DATABASE = 'https://flk.npc.gov.cn/';
const SUPREME_COURT = 'https://www.court.gov.cn/';

export const DATA_SOURCE_CATALOG = new Map<string | null, SolutionSources>([
  [
    'ecommerce-brand-service',
    {
      central: [
        central('taobao_rules', '淘宝/天猫平台规则', 30, 'https://rule.taobao.com/'),
        central('douyin_ecom_rules', '抖音电商平台规则', 30, 'https://school.jinritemai.com/'),
        central('jd_rules', '京东开放平台规则', 30, 'https://rule.jd.com/'),
        central('consumer_protection_law', '消费者权益保护法', 180, LAW_DATABASE),
        central('advertising_law', '广告法（极限词）', 180, LAW_DATABASE),
      ],
      apps: [
        { id: 'douyin_seller', label: '抖店商家后台', appName: '抖店' },
        { id: 'taobao_seller', label: '千牛卖家后台', appName: '千牛' },
      ],
      files: [
        { id: 'brand_contracts', label: '品牌代运营合同', fileTypes: ['pdf', 'docx'] },
        { id: 'settlement_sheets', label: '佣金结算表', fileTypes: ['xlsx', 'csv'] },
      ],
    },
  ],
  [
    'investment-research',
    {
      central: [
        central('csrc_announcements', '证监会公告', 7, 'https://www.csrc.gov.cn/'),
        central('sse_disclosure', '上交所信息披露', 1, 'https://www.sse.com.cn/'),
        central('szse_disclosure', '深交所信息披露', 1, 'https://www.szse.cn/'),
      ],
      apps: [
        { id: 'eastmoney', label: '东方财富终端', appName: '东方财富' },
        { id: 'ths_ifind', label: '同花顺 iFinD', appName: '同花顺' },
        { id: 'wind', label: 'Wind 金融终端', appName: 'Wind' },
      ],
      files: [
        {
          id: 'research_reports',
          label: '自有研报/投资备忘录',
          fileTypes: ['pdf', 'docx', 'xlsx'],
        },
        { id: 'portfolio_data', label: '持仓数据', fileTypes: ['xlsx', 'csv'] },
      ],
    },
  ],
  [
    'law-firm',
    {
      central: [
        central('npc_laws', '全国人大法律法规库', 30, LAW_DATABASE),
        central('court_interpretations', '最高法司法解释', 30, SUPREME_COURT),
        central('guiding_cases', '指导性案例', 60, SUPREME_COURT),
      ],
      apps: [
        { id: 'pkulaw', label: '北大法宝', appName: '北大法宝' },
        { id: 'court_open', label: '中国裁判文书网', appName: '裁判文书网' },
      ],
      files: [
        { id: 'case_documents', label: '案件材料', fileTypes: ['pdf', 'docx', 'jpg'] },
        { id: 'contract_templates', label: '合同模板库', fileTypes: ['docx', 'pdf'] },
      ],
    },
  ],
]);
