import { SOLUTIONS } from './solutions.generated.ts';

type Solution = (typeof SOLUTIONS)[number];

interface Pitch {
  /** Words with blanks between that point to this trade. */
  words: string;
  /** What it takes over, in a few words. */
  covers: string;
  team: string[];
  question: string;
}

const pitches: Record<Solution['id'], Pitch> = {
  'labor-dispatch': {
    words: '劳务 派遣 外包 用工 招工 社保 工资 人力资源公司',
    covers: '用工合规、薪酬社保和劳动争议',
    team: ['劳动法专家', '薪酬核算专家', '用工合规专家'],
    question: '派遣员工超过用工总量的 10% 怎么办？',
  },
  'law-firm': {
    words: '律师 律所 法律 法务 诉讼 仲裁 案件 官司 合同 维权 讨薪',
    covers: '案件、合同和文书',
    team: ['诉讼分析专家', '合同审查专家', '律所财务专家'],
    question: '客户被口头辞退，能要多少赔偿？',
  },
  'finance-tax-service': {
    words: '财税 记账 报税 会计 代账 审计 发票 财务',
    covers: '记账、报税、审计和筹划',
    team: ['税务专家', '会计专家', '审计专家'],
    question: '本月销售额 50 万、采购 30 万，增值税交多少？',
  },
  'hk-finance-tax': {
    words: '香港 香港会计师 香港會計師 利得稅 利得税 跨境 轉移定價',
    covers: '利得稅、審計及跨境稅務',
    team: ['利得稅專家', '審計專家', '轉移定價專家'],
    question: '公司盈利 800 萬港元，利得稅是多少？',
  },
  'construction-cost': {
    words: '造价 工程 建筑 清单 定额 预算 结算审核 施工',
    covers: '估算、清单和结算审核',
    team: ['估算专家', '清单专家', '结算审核专家'],
    question: '1.5 万平方米的厂房大概要多少钱？',
  },
  'clinic-respiratory': {
    words: '诊所 医院 医生 健康 呼吸 肺 门诊 营养 健身 就医',
    covers: '就医准备、营养和锻炼',
    team: ['就医顾问', '营养顾问', '运动顾问'],
    question: '咳嗽两周了，要不要去医院？',
  },
  'smb-operations': {
    words: '开公司 做生意 个体户 工作室 个人的公司 中小企业 小公司 老板 创业 个体户 开店 小微 经营',
    covers: '财务、合同、人事和客服',
    team: ['财务专家', '法务专家', '人事专家'],
    question: '公司利润 280 万，企业所得税怎么交？',
  },
  'study-abroad-consulting': {
    words: '留学 出国 签证 雅思 托福 申请学校 海外读书',
    covers: '选校、文书和签证',
    team: ['选校顾问', '文书顾问', '签证顾问'],
    question: '明年九月去英国读硕士，现在该做什么？',
  },
  'education-training': {
    words: '培训 教育 教培 课程 招生 学校 老师 补习 辅导班',
    covers: '招生、续费和退费',
    team: ['招生专家', '教务专家', '合同专家'],
    question: '家长上了 12 课时要退费，该退多少？',
  },
  'ecommerce-brand-service': {
    words: '电商 网店 开店 卖货 带货 品牌 淘宝 天猫 京东 抖音 拼多多 小红书 直播 代运营 tp 亚马逊',
    covers: '客服、投放和品牌结算',
    team: ['客服专家', '增长专家', '结算专家'],
    question: '品牌这个月 GMV 100 万，该收多少服务费？',
  },
  'insurance-operations': {
    words: '保险 理赔 保单 续保 团险 核保 保费',
    covers: '核保、理赔和续保',
    team: ['理赔专家', '核保专家', '续保专家'],
    question: '住院花了 5 万，医保报销 2.2 万，能赔多少？',
  },
  'investment-research': {
    words: '投资 投研 股票 基金 证券 研究员 研报 私募 估值',
    covers: '行业研究、估值和风险',
    team: ['估值专家', '行业专家', '风险专家'],
    question: '怎么给一家制造业公司做估值？',
  },
  'professional-service-marketing': {
    words: '营销 推广 获客 内容 公众号 小红书 市场部 广告',
    covers: '内容、投放和线索',
    team: ['内容专家', '投放专家', '线索专家'],
    question: '律所的公众号这周写什么？',
  },
  'acquisition-growth': {
    words: '并购 收购 买公司 整合 尽职调查 尽调',
    covers: '标的筛选、尽调和整合',
    team: ['并购专家', '尽调专家', '整合专家'],
    question: '收购一家代账公司要查什么？',
  },
  'government-procurement': {
    words: '招标 投标 标书 政府采购 招投标 采购代理',
    covers: '标书、评审和合规',
    team: ['标书专家', '合规专家', '报价专家'],
    question: '标书里哪些地方最容易废标？',
  },
  'agriculture-tech': {
    words: '农业 种植 养殖 农技 合作社 补贴 大棚',
    covers: '农技推广和补贴申报',
    team: ['农技专家', '补贴专家', '财务专家'],
    question: '合作社可以申请哪些补贴？',
  },
  'real-estate-management': {
    words: '房产 中介 物业 租房 卖房 经纪 业主 小区',
    covers: '房源、合同和物业投诉',
    team: ['经纪专家', '合同专家', '物业客服专家'],
    question: '业主投诉漏水，物业要不要赔？',
  },
  'ip-agency': {
    words: '专利 商标 知识产权 版权 著作权 代理师',
    covers: '专利、商标和答复审查意见',
    team: ['专利专家', '商标专家', '年费专家'],
    question: '商标被驳回，还有多少天可以复审？',
  },
  'tax-agency': {
    words: '税务师 税务代理 税筹 汇算 涉税 鉴证 报税 代账',
    covers: '申报、鉴证和涉税风险',
    team: ['申报专家', '筹划专家', '稽查应对专家'],
    question: '月薪 2 万，一年个税多少？',
  },
  'pharmaceutical-compliance': {
    words: '医药 药品 药厂 注册申报 gmp 医疗器械 临床试验',
    covers: '注册申报和生产合规',
    team: ['注册专家', '质量专家', '法规专家'],
    question: '变更原料药供应商要不要重新申报？',
  },
  'logistics-supply-chain': {
    words: '物流 仓库 仓储 运输 供应链 货运 快递 车队',
    covers: '运输、仓储和成本',
    team: ['运输专家', '仓储专家', '成本专家'],
    question: '运输途中货物损坏由谁赔？',
  },
  'capital-markets': {
    words: '上市 ipo 券商 投行 信披 再融资 董秘 资本市场',
    covers: '上市辅导、信息披露和再融资',
    team: ['上市辅导专家', '信披专家', '再融资专家'],
    question: '准备上市，第一年先整改什么？',
  },
  'oem-manufacturing': {
    words: '工厂 制造 代工 oem odm 出口 外贸 生产 机械',
    covers: '合同、出口退税和工厂用工',
    team: ['企业法务', '企业财务', '人力资源'],
    question: '出口退税一般多久能到账？',
  },
  'legacy-erp-ai': {
    words: 'erp 老系统 用友 金蝶 信息化 系统改造 数字化',
    covers: '财务审计、合同扫描和薪酬核查',
    team: ['企业财务', '企业法务', '人力资源'],
    question: '怎么从现有系统里找出异常凭证？',
  },
};

export type Offer = Solution & Pitch;

export const offers = SOLUTIONS.map((solution): Offer => ({
  ...solution,
  ...pitches[solution.id],
}));
