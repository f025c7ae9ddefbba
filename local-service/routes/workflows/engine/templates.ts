/**
 * Describes the work that can be started: templates grouped by kind, workflows shared by several
 * agents, and market listings, all as constant data. A template is the pattern for a run: its
 * steps are copied into the run, and its id stays there as the run's type. The views later go back
 * from that type to the template for the deliverable, the price and the hours by hand. Editing a
 * template therefore changes what finished runs report, but not the steps they hold.
 */
export interface Template {
  /**
   * Must be unique, since templateOf takes the first match. Renaming it cuts existing runs off
   * from their template, and the views then fall back to a plain document, a price of 0 and one
   * hour saved.
   */
  id: string;
  name: string;
  description: string;
  /** Which expert it belongs to. */
  kind: string;
  /**
   * Listed in the order in which a run works through them. The wording of a name steers the run:
   * one containing 复核, 确认, 审批 or 签发 waits for a person, so "confirm 会计确认" stops while "match 核对进项"
   * passes after its fixed time.
   */
  steps: { id: string; name: string }[];
  /**
   * Becomes the single result of a completed run, with the title marked as a demonstration.
   */
  deliverable: { type: string; title: string };
  /** What the same work takes by hand. */
  humanHours: number;
  /**
   * Zero makes the deliverable not billable; a higher value is passed on as its billable amount.
   */
  price: number;
  /**
   * The description repeats the cron text for people, as in "0 9 5 * *" and 9:00 on the 5th of
   * each month. Neither is derived from the other, so change them together.
   */
  schedule?: { cron: string; description: string };
  canary?: number;
}

/** Steps are written as "id name, id name". */
const steps = (text: string) =>
  text.split(',').map((step) => {
    // Trimming comes first because the blank after a comma would otherwise become an empty id.
    // "score 风险评分" gives id "score" and name "风险评分"; text after a second blank is dropped, so a
    // name can hold neither blanks nor commas.
    const [id = '', name = ''] = step.trim().split(' ');
    return { id, name };
  });

/**
 * Order within a kind matters to runsOf, which gives an account without runs one per template,
 * dated one more day back each time, and closes the open steps of the first. For finance,
 * vat_return is dated one day back and fully done, monthly_report two days back.
 */
export const templates: Template[] = [
  {
    id: 'contract_review',
    name: '合同审查',
    description: '逐条评分，给出修订稿和审查意见书',
    kind: 'legal',
    steps: steps(
      'parse 拆分条款, score 风险评分, redline 修订稿, opinion 审查意见书, sign 律师复核',
    ),
    deliverable: { type: 'document', title: '审查意见书' },
    humanHours: 6,
    price: 1800,
  },
  {
    id: 'labour_arbitration',
    name: '劳动仲裁准备',
    description: '从证据清单到仲裁申请书',
    kind: 'legal',
    steps: steps(
      'facts 核对事实, evidence 证据清单, amount 金额核算, draft 起草申请书, review 律师复核',
    ),
    deliverable: { type: 'document', title: '仲裁申请书' },
    humanHours: 8,
    price: 2600,
    canary: 20,
  },
  {
    id: 'vat_return',
    name: '增值税申报准备',
    description: '取数、核对发票、生成申报底稿',
    kind: 'finance',
    steps: steps('invoices 汇总发票, match 核对进项, sheet 申报底稿, confirm 会计确认'),
    deliverable: { type: 'calculation', title: '增值税申报底稿' },
    humanHours: 4,
    price: 600,
    schedule: { cron: '0 9 5 * *', description: '每月 5 日 9:00' },
  },
  {
    id: 'monthly_report',
    name: '月度经营报告',
    description: '汇总收入、成本和应收，写出三条结论',
    kind: 'finance',
    steps: steps('data 汇总数据, compare 同比环比, write 撰写报告'),
    deliverable: { type: 'report', title: '月度经营报告' },
    humanHours: 5,
    price: 800,
    schedule: { cron: '0 10 1 * *', description: '每月 1 日 10:00' },
    canary: 20,
  },
  {
    id: 'refund_batch',
    name: '退款工单批量处理',
    description: '分类、起草回复、标出需要人工的工单',
    kind: 'cs',
    steps: steps('sort 工单分类, reply 起草回复, pick 标出难点, confirm 主管确认'),
    deliverable: { type: 'record', title: '处理清单' },
    humanHours: 3,
    price: 0,
  },
  {
    id: 'lead_discovery',
    name: '线索发现',
    description: '按理想客户画像搜索并分级',
    kind: 'sales',
    steps: steps('search 搜索目标客户, score 匹配度评分, confirm 销售确认'),
    deliverable: { type: 'document', title: '线索清单' },
    humanHours: 4,
    price: 600,
  },
  {
    id: 'call_coaching',
    name: '通话复盘',
    description: '分析通话记录，给出改进话术',
    kind: 'sales',
    steps: steps('analyse 分析通话, script 优化话术, confirm 主管确认'),
    deliverable: { type: 'document', title: '复盘报告' },
    humanHours: 2,
    price: 300,
  },
  {
    id: 'handover_check',
    name: '离职交接核对',
    description: '核对工资、假期、物品和证明，列出未办事项',
    kind: 'hr',
    steps: steps('list 汇总未结事项, pay 核算工资假期, papers 准备离职证明, confirm 人事确认'),
    deliverable: { type: 'record', title: '交接清单' },
    humanHours: 3,
    price: 0,
  },
  {
    id: 'settlement_review',
    name: '结算初审',
    description: '核对送审资料、工程量和单价，列出审减明细',
    kind: 'cost',
    steps: steps(
      'papers 清点资料, quantity 复核工程量, price 核对单价, list 审减明细, confirm 造价师复核',
    ),
    deliverable: { type: 'document', title: '审减明细表' },
    humanHours: 16,
    price: 3000,
  },
  {
    id: 'checkup_reading',
    name: '体检报告整理',
    description: '列出异常指标和需要复查的项目，就诊时带给医生',
    kind: 'pulmonary',
    steps: steps('read 摘录指标, compare 对照参考范围, list 列出复查项目, confirm 本人确认'),
    deliverable: { type: 'document', title: '就诊摘要' },
    humanHours: 1,
    price: 0,
  },
  {
    id: 'study_plan',
    name: '学员阶段计划',
    description: '按成绩和目标倒排每周安排',
    kind: 'education',
    steps: steps('level 汇总成绩, gap 找出差距, plan 排出计划, confirm 老师确认'),
    deliverable: { type: 'document', title: '阶段计划' },
    humanHours: 2,
    price: 500,
  },
  {
    id: 'claim_papers',
    name: '理赔材料核对',
    description: '对照保单列出缺少的材料和要核实的事项',
    kind: 'insurance_cs',
    steps: steps('policy 核对保单, papers 清点材料, ask 起草补件通知, confirm 核赔人确认'),
    deliverable: { type: 'record', title: '补件清单' },
    humanHours: 2,
    price: 0,
  },
  {
    id: 'target_brief',
    name: '标的速览',
    description: '汇总公开资料，列出优势、风险和待核实的问题',
    kind: 'invest',
    steps: steps('collect 汇总资料, figures 核对财务数据, risks 列出风险, confirm 负责人确认'),
    deliverable: { type: 'report', title: '标的速览' },
    humanHours: 6,
    price: 1500,
  },
  {
    id: 'content_week',
    name: '一周内容排期',
    description: '选题、初稿和发布时间',
    kind: 'growth',
    steps: steps('topics 选题, draft 起草, check 检查违禁词, confirm 主管确认'),
    deliverable: { type: 'document', title: '内容排期表' },
    humanHours: 4,
    price: 400,
  },
];

/** Each trade sees its own. */
export const templatesFor = (kind: string): Template[] =>
  templates.filter((one) => one.kind === kind);

/**
 * The agent values are the same strings that templates use as kind. In the sequential entry the
 * order of the steps matches its description, finance before legal.
 */
export const crossWorkflows = [
  {
    id: 'dismissal_review',
    solution_id: 'labor-dispatch',
    name: '辞退方案会审',
    description: '法务看风险，人事看流程，财务算成本',
    mode: 'parallel',
    steps: [{ agent: 'legal' }, { agent: 'hr' }, { agent: 'finance' }],
  },
  {
    id: 'deal_check',
    solution_id: 'law-firm',
    name: '收购标的初筛',
    description: '先看财务，再看合同和用工',
    mode: 'sequential',
    steps: [{ agent: 'finance' }, { agent: 'legal' }],
  },
];

/**
 * The rows mix text and numbers, so each unpacked value is typed as either; String and Number
 * settle the type without changing the value. Ids come from the position, so inserting a row in
 * the middle renumbers those after it and moves the is_fork mark, now on listing-4.
 */
export const listings = [
  ['📑', '租赁合同审查包', '写字楼和商铺租赁的 28 个风险点', 'legal', 4.8, 1260],
  ['🧾', '发票查重', '按号码、金额和日期找出重复报销', 'finance', 4.6, 2140],
  ['📣', '公众号周更', '选题、初稿和配图说明', 'growth', 4.3, 870],
  ['🧰', '试用期考核', '目标、面谈记录和转正意见', 'hr', 4.5, 530],
  ['🏗️', '结算争议清单', '逐项列出双方金额和依据', 'cost', 4.7, 410],
].map(([icon, title, description, category, avg_rating, installs], i) => ({
  listing_id: `listing-${i + 1}`,
  icon: String(icon),
  title: String(title),
  description: `${description}（演示）`,
  category: String(category),
  avg_rating: Number(avg_rating),
  installs: Number(installs),
  is_fork: i === 3,
}));
