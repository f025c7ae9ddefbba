/**
 * Holds what the scout knows of each line of business, as compact positional rows that are turned
 * into named objects once, at load. The ids are what targets carry as their solution, so lookups
 * by id give both the display name and the client range used in scoring.
 */
type Row = [
  name: string,
  priority: string,
  ideal: string,
  clients: [number, number],
  wan: [number, number],
  assets: string[],
];

/**
 * The lower client bound must stay above zero: scoring divides by it, and 0 clients over 0 would
 * make the whole score NaN.
 */
const ROWS: Record<string, Row> = {
  'finance-tax-service': [
    '财税服务',
    'S',
    '经营五年以上、客户稳定的代理记账公司',
    [200, 800],
    [100, 500],
    ['代理记账许可', '历史账套'],
  ],
  'hk-finance-tax': [
    '香港财税',
    'A',
    '服务内地客户的香港秘书及会计公司',
    [100, 500],
    [200, 800],
    ['TCSP 牌照', '年审客户'],
  ],
  'law-firm': [
    '律所运营',
    'B',
    '以常年法律顾问为主的中小律所',
    [30, 150],
    [100, 600],
    ['顾问合同', '案例库'],
  ],
  'labor-dispatch': [
    '劳务派遣',
    'S',
    '有长期用工客户的区域派遣公司',
    [20, 100],
    [150, 800],
    ['派遣许可', '员工档案'],
  ],
  'construction-cost': [
    '工程造价',
    'A',
    '有政府和国企项目经验的造价咨询公司',
    [20, 80],
    [200, 1000],
    ['注册造价师', '指标库'],
  ],
  'ecommerce-brand-service': [
    '品牌电商',
    'A',
    '深耕单一品类的代运营公司',
    [5, 30],
    [300, 1500],
    ['品牌授权', '运营数据'],
  ],
  'insurance-operations': [
    '保险运营',
    'B',
    '续期率稳定的区域保险代理机构',
    [1000, 8000],
    [300, 1200],
    ['代理牌照', '续期保单'],
  ],
  'smb-operations': [
    '中小企业',
    'C',
    '提供工商、资质代办的企业服务公司',
    [200, 1000],
    [50, 300],
    ['客户名录'],
  ],
  'clinic-respiratory': [
    '呼吸专科',
    'C',
    '有慢病随访基础的专科门诊',
    [500, 3000],
    [200, 900],
    ['执业许可', '随访体系'],
  ],
  'study-abroad-consulting': [
    '留学咨询',
    'B',
    '靠口碑获客的精品留学机构',
    [50, 300],
    [100, 500],
    ['院校渠道', '申请案例'],
  ],
  'education-training': [
    '教育培训',
    'C',
    '续费率高的职业培训机构',
    [300, 2000],
    [100, 600],
    ['办学许可', '课程体系'],
  ],
};

/**
 * The rows are unpacked by position, so a new column has to be added in the same place in the
 * type, the rows and this pattern. The multiple of yearly revenue is the same for each profile.
 */
export const PROFILES = new Map(
  Object.entries(ROWS).map(
    ([
      id,
      [solution_name, rollup_priority, ideal_target, client_range, valuation_range_wan, key_assets],
    ]) => [
      id,
      {
        solution_name,
        rollup_priority,
        ideal_target,
        client_range,
        valuation_range_wan,
        valuation_multiple: '0.8-1.2 倍年营收',
        key_assets,
      },
    ],
  ),
);
