/*
 * Worked examples with figures from tax, payroll, construction, investment, insurance, education
 * and health. Apart from the building estimate, the sums are typed into the text, so a change to a
 * question means redoing its answer by hand. The building estimate is put together once, when the
 * module loads, from the reference price and the cost composition of the calculator, and so
 * follows any change to those rates. Its total row prints the full amount and does not add up the
 * rows, so the two agree only while the rates sum to 1.
 */
import { COMPOSITION, REF_PRICES } from '#main/calc/rates/construction.ts';
import type { Example } from './scene.ts';

/** With a formula, and a workflow that is only suggested. */
export const vat: Example = {
  kind: 'finance',
  question: '一般纳税人本月不含税销售额 50 万元、采购 30 万元，税率都是 13%，要交多少增值税？',
  text: `**在这个例子里，本期应交增值税 ¥26,000.00。**

500,000 × 13% − 300,000 × 13% = 26,000

| 项目 | 金额 |
|---|---:|
| 销项税额 | ¥65,000.00 |
| 进项税额 | ¥39,000.00 |
| **应交增值税** | **¥26,000.00** |

申报前核对两项：金额都按不含税价计算；用于免税项目、集体福利和个人消费的进项要转出。`,
  sources: [
    {
      title: '中华人民共和国增值税法',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.91,
  workflow: {
    suggested_task_type: 'vat_return',
    workflow_name: '增值税申报准备',
    workflow_description: '取数、核对发票、生成申报底稿',
    message: '要不要我把本期发票核对一遍，并生成申报底稿？',
    confidence: 'medium',
    steps: [
      { id: 'invoices', name: '汇总发票' },
      { id: 'match', name: '核对进项' },
      { id: 'sheet', name: '申报底稿' },
      { id: 'confirm', name: '会计确认' },
    ],
  },
};

/** Experts one after another. */
export const overtime: Example = {
  kind: 'hr',
  question: '月薪 8,700 元，标准工时制，休息日加班 8 小时且没有补休，加班费是多少？',
  text: `**在这个例子里，加班费是 ¥800.00。**

1. 小时工资：8,700 ÷ 21.75 ÷ 8 = 50 元。
2. 休息日加班又不能安排补休的，按 200% 支付：50 × 8 × 2 = 800 元。`,
  confidence: 0.9,
  team: {
    mode: 'sequential',
    experts: [
      { id: 'attendance', label: '考勤专家', ms: 700 },
      { id: 'payroll', label: '薪酬核算专家', ms: 900 },
    ],
  },
};

/**
 * Unlike the typed amounts in the other examples, this doesn't force two decimals: 80000 becomes
 * ¥80,000. Amounts with a fraction show at most three digits after the point, the default of
 * toLocaleString.
 */
const yuan = (amount: number) => `¥${amount.toLocaleString('en-US')}`;
/** By the prices that the program itself estimates with. */
const FACTORY = 1000 * REF_PRICES.building;

/** Experts who share the work out. */
export const buildingEstimate: Example = {
  kind: 'cost',
  question: '1,000 平方米的钢结构厂房，造价怎么估算？',
  text: `**在这个例子里，估算造价 ${yuan(FACTORY)}。** 参考单价每平方米 ${yuan(REF_PRICES.building)}，不分结构形式，实际要用工程所在地的当期数据。

| 项目 | 金额 |
|---|---:|
${Object.values(COMPOSITION)
  .map(({ name, rate }) => `| ${name} | ${yuan(FACTORY * rate)} |`)
  .join('\n')}
| **合计** | **${yuan(FACTORY)}** |`,
  confidence: 0.66,
  team: {
    mode: 'fan_out',
    experts: [
      { id: 'index', label: '指标估算专家', ms: 900 },
      { id: 'quota', label: '定额专家', ms: 1600 },
      { id: 'market', label: '材料价格专家', ms: 1200 },
    ],
  },
};

/** Low confidence, a source that is out of date, and an expert who fails. */
export const valuation: Example = {
  kind: 'invest',
  question: '每股收益 2 元，同行的市盈率在 15 到 20 倍之间，怎么估值？',
  text: `**在这个例子里，参考区间是每股 30 到 40 元**：2 × 15 = 30，2 × 20 = 40。

同行的倍数来自一份已经过期的资料，结论的把握不大。先核实盈利能否持续，再用现金流折现对照。

**下一步：模拟交易验证闭环。** 先建一笔模拟单，用之后的价格检验这个判断。`,
  sources: [
    {
      title: '行业估值比较（演示）',
      source_type: 'research',
      reliability: 'low',
      confidence: 0.48,
      expired: true,
    },
  ],
  confidence: 0.46,
  team: {
    mode: 'parallel',
    experts: [
      { id: 'value', label: '估值专家', ms: 1200 },
      { id: 'quotes', label: '行情专家', ms: 900, error: '本机服务没有行情数据' },
    ],
  },
};

/**
 * The same subtraction that the insuranceClaim scene performs, here with all three amounts given
 * in the question.
 */
export const medicalClaim: Example = {
  kind: 'insurance_cs',
  question: '住院花了 5 万元，医保报销 2.2 万元；医疗险免赔额 1 万元、全额赔付，能理赔多少？',
  text: `**在这个例子里，可以理赔 ¥18,000.00**：50,000 − 22,000 − 10,000 = 18,000。

这里假定费用都在保障范围内。实际以保单的等待期、免赔额和除外责任为准。`,
  confidence: 0.8,
};

/**
 * 9,600 ÷ 48 = 200 per lesson, and 48 − 12 = 36 lessons remain, so 36 × 200 = 7,200.
 */
export const courseRefund: Example = {
  kind: 'education',
  question: '学费 9,600 元共 48 课时，上了 12 课时，按比例退费是多少？',
  text: `**在这个例子里，应退 ¥7,200.00**：每课时 200 元，还剩 36 课时。

赠送的课时和教材费怎么处理，要看合同的约定。`,
  confidence: 0.84,
};

/**
 * 65 ÷ 2.89 is 22.49, shown as 22.5. That falls in the band from 18.5 to below 24 that the weight
 * scene calls normal.
 */
export const bodyMass: Example = {
  kind: 'pulmonary',
  question: '身高 170 厘米、体重 65 公斤的成年人，体重指数（BMI）怎么算？',
  text: `**在这个例子里，体重指数是 22.5**：65 ÷ 1.70²。

体重指数只是筛查指标，不能代替医生的诊断。`,
  confidence: 0.86,
};
