/*
 * Joins the generated list of solutions with hand-written sales texts: search words, a short scope
 * and a sample question. The solution id ties the two together, and its literal type lets the
 * compiler check that no text is missing. The joined list is built once, when the module loads.
 */
import { SOLUTIONS } from './solutions.generated.ts';

/**
 * The ids are literal types because the list is declared as const. With plain strings, the Record
 * below would accept a missing or misspelt trade.
 */
type Solution = (typeof SOLUTIONS)[number];

/**
 * Since blanks separate the words, a phrase must be written without one inside. Latin words are in
 * lower case, such as ipo and gmp, and new ones should match that.
 */
interface Pitch {
  /** Words with blanks between that point to this trade. */
  words: string;
  /** What it takes over, in a few words. */
  covers: string;
  /** One that the chat answers with figures, or has an example for. */
  question: string;
}

/**
 * Adding a solution to the generated list fails to compile until it has an entry here, and so does
 * an entry whose id has left the list. Words may belong to several trades: 报税 stands under both
 * finance-tax-service and tax-agency, so a hit does not settle on one offer.
 */
const pitches: Record<Solution['id'], Pitch> = {
  'labor-dispatch': {
    words: '劳务 派遣 外包 用工 招工 社保 工资 人力资源公司',
    covers: '用工合规、薪酬社保和劳动争议',
    question: '员工月薪 6000，工作 2 年被辞退，能要多少补偿？',
  },
  'law-firm': {
    words: '律师 律所 法律 法务 诉讼 仲裁 案件 官司 合同 维权 讨薪',
    covers: '案件、合同和文书',
    question: '客户月薪 9000，工作三年半被口头辞退，能要多少赔偿？',
  },
  'finance-tax-service': {
    words: '财税 记账 报税 会计 代账 审计 发票 财务',
    covers: '记账、报税、审计和筹划',
    question: '一般纳税人销售货物 50 万、进项税额 4 万，增值税交多少？',
  },
  'hk-finance-tax': {
    words: '香港 香港会计师 香港會計師 利得稅 利得税 跨境 轉移定價',
    covers: '利得稅、審計及跨境稅務',
    question: '內地員工月薪 3 萬，個稅是多少？',
  },
  'construction-cost': {
    words: '造价 工程 建筑 清单 定额 预算 结算审核 施工',
    covers: '估算、清单和结算审核',
    question: '1.5 万平方米的厂房，造价大概多少？',
  },
  'clinic-respiratory': {
    words: '诊所 医院 医生 健康 呼吸 肺 门诊 营养 健身 就医',
    covers: '就医准备、营养和锻炼',
    question: '身高 170 厘米、体重 65 公斤的成年人，体重指数（BMI）怎么算？',
  },
  'smb-operations': {
    words: '开公司 做生意 个体户 工作室 个人的公司 中小企业 小公司 老板 创业 开店 小微 经营',
    covers: '财务、合同、人事和客服',
    question: '小店是小规模纳税人，这个季度收入 40 万，增值税多少？',
  },
  'study-abroad-consulting': {
    words: '留学 出国 签证 雅思 托福 申请学校 海外读书',
    covers: '选校、文书和签证',
    question: '学费 9,600 元共 48 课时，上了 12 课时，按比例退费是多少？',
  },
  'education-training': {
    words: '培训 教育 教培 课程 招生 学校 老师 补习 辅导班',
    covers: '招生、续费和退费',
    question: '学费 9,600 元共 48 课时，上了 12 课时，按比例退费是多少？',
  },
  'ecommerce-brand-service': {
    words: '电商 网店 开店 卖货 带货 品牌 淘宝 天猫 京东 抖音 拼多多 小红书 直播 代运营 tp 亚马逊',
    covers: '客服、投放和品牌结算',
    question: '客户说快递三天没有更新，怎么回复？',
  },
  'insurance-operations': {
    words: '保险 理赔 保单 续保 团险 核保 保费',
    covers: '核保、理赔和续保',
    question: '住院花了 5 万元，医保报销 2.2 万元；医疗险免赔额 1 万元、全额赔付，能理赔多少？',
  },
  'investment-research': {
    words: '投资 投研 股票 基金 证券 研究员 研报 私募 估值',
    covers: '行业研究、估值和风险',
    question: '每股收益 2 元，同行的市盈率在 15 到 20 倍之间，怎么估值？',
  },
  'professional-service-marketing': {
    words: '营销 推广 获客 内容 公众号 小红书 市场部 广告',
    covers: '内容、投放和线索',
    question: '投放花了 2 万元，带来 8 万元销售额，毛利率 30%，划算吗？',
  },
  'acquisition-growth': {
    words: '并购 收购 买公司 整合 尽职调查 尽调',
    covers: '标的筛选、尽调和整合',
    question: '对方欠尾款 300 万，起诉要多少诉讼费？',
  },
  'government-procurement': {
    words: '招标 投标 标书 政府采购 招投标 采购代理',
    covers: '标书、评审和合规',
    question: '1000 平方米的厂房项目，造价怎么估算？',
  },
  'agriculture-tech': {
    words: '农业 种植 养殖 农技 合作社 补贴 大棚',
    covers: '农技推广和补贴申报',
    question: '公司今年利润 80 万，企业所得税交多少？',
  },
  'real-estate-management': {
    words: '房产 中介 物业 租房 卖房 经纪 业主 小区',
    covers: '房源、合同和物业投诉',
    question: '公司是一般纳税人，不含税收入 50 万，增值税多少？',
  },
  'ip-agency': {
    words: '专利 商标 知识产权 版权 著作权 代理师',
    covers: '专利、商标和答复审查意见',
    question: '客户欠服务费 8 万，起诉要多少诉讼费？',
  },
  'tax-agency': {
    words: '税务师 税务代理 税筹 汇算 涉税 鉴证 报税 代账',
    covers: '申报、鉴证和涉税风险',
    question: '客户销项 104000、进项 52000，增值税交多少？',
  },
  'pharmaceutical-compliance': {
    words: '医药 药品 药厂 注册申报 gmp 医疗器械 临床试验',
    covers: '注册申报和生产合规',
    question: '员工年终奖 5 万，个税多少？',
  },
  'logistics-supply-chain': {
    words: '物流 仓库 仓储 运输 供应链 货运 快递 车队',
    covers: '运输、仓储和成本',
    question: '客户说快递三天没有更新，怎么回复？',
  },
  'capital-markets': {
    words: '上市 ipo 券商 投行 信披 再融资 董秘 资本市场',
    covers: '上市辅导、信息披露和再融资',
    question: '年薪 80 万，个税交多少？',
  },
  'oem-manufacturing': {
    words: '工厂 制造 代工 oem odm 出口 外贸 生产 机械',
    covers: '合同、出口退税和工厂用工',
    question: '工人月薪 8700，休息日加班 8 小时，加班费是多少？',
  },
  'legacy-erp-ai': {
    words: 'erp 老系统 用友 金蝶 信息化 系统改造 数字化',
    covers: '财务审计、合同扫描和薪酬核查',
    question: '员工月薪 8700，休息日加班 8 小时，加班费怎么算？',
  },
};

export type Offer = Solution & Pitch;

/**
 * The order is that of SOLUTIONS, not of the texts above. The pitch is spread last, so a field
 * name used on both sides would take its value from the pitch; at present the names do not
 * overlap.
 */
export const offers = SOLUTIONS.map((solution): Offer => ({
  ...solution,
  ...pitches[solution.id],
}));
