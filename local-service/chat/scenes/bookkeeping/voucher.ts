/*
 * Answers how something is booked, with the journal entry and the papers to attach. Entries that
 * recur monthly are tried first and returned as fixed steps without amounts. Otherwise the text is
 * matched to a kind of expense, and the amount is split into net and input tax where the tax can
 * be deducted.
 */
import { asksSpecial, cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/**
 * One kind of expense, with the account to debit and what the answer says about it.
 */
interface Entry {
  words: RegExp;
  name: string;
  debit: string;
  /**
   * Left out where the bank account is credited; welfare goes through wages payable instead.
   */
  credit?: string;
  /** Input tax on it can't be deducted, whatever the invoice. */
  taxStays?: true;
  papers: string;
  mind?: string;
}

/**
 * The first match wins, so order matters: 食堂采购 is welfare and not goods, and 设备租赁 is rent and not
 * a fixed asset. Put narrower meanings before broader ones.
 */
const ENTRIES: Entry[] = [
  {
    words: /宿舍|食堂|团建|节日|体检|福利/,
    name: '职工福利',
    debit: '管理费用—职工福利费',
    credit: '应付职工薪酬—职工福利费',
    taxStays: true,
    papers: '合同或采购单、发票、付款回单、受益员工名单',
    mind: '专门用于集体福利，取得专票也不能抵扣进项。付款时再借记应付职工薪酬，贷记银行存款。生产工人的部分记入生产成本。福利费在工资总额 14% 以内税前扣除。',
  },
  {
    words: /招待|请客|吃饭|餐费|烟酒/,
    name: '业务招待',
    debit: '管理费用—业务招待费',
    taxStays: true,
    papers: '餐饮发票、付款回单、事由和人员说明',
    mind: '餐饮的进项不能抵扣。税前按发生额的 60% 扣除，且不超过当年收入的 5‰。',
  },
  {
    words: /房租|租金|租赁|租办公/,
    name: '办公室房租',
    debit: '管理费用—租赁费',
    papers: '租赁合同、发票、付款回单',
    mind: '一次付几个月的，先记入预付账款，再按月转入费用。',
  },
  {
    words: /电脑|设备|固定资产|汽车|打印机|空调/,
    name: '购入固定资产',
    debit: '固定资产',
    papers: '合同、发票、验收单、付款回单',
    mind: '次月开始计提折旧。',
  },
  {
    words: /采购|进货|原材料|商品|货物/,
    name: '购入货物',
    debit: '库存商品（材料记入原材料）',
    papers: '合同、发票、入库单、付款回单',
  },
  {
    words: /运费|快递|物流/,
    name: '运费',
    debit: '销售费用—运输费',
    papers: '发票、运单、付款回单',
  },
  {
    words: /差旅|机票|高铁|住宿|出差/,
    name: '差旅费',
    debit: '管理费用—差旅费',
    papers: '报销单、行程单或车票、住宿发票',
  },
  {
    words: /手续费|利息/,
    name: '银行手续费和利息',
    debit: '财务费用',
    taxStays: true,
    papers: '银行回单、发票',
    mind: '贷款利息和直接相关的费用不能抵扣进项。',
  },
  {
    words: /办公用品|文具|耗材/,
    name: '办公用品',
    debit: '管理费用—办公费',
    papers: '发票、明细清单、付款回单',
  },
];

/** Entries that are the same every month, whatever the amount. */
const MONTHLY: [words: RegExp, title: string, ...lines: [debit: string, credit: string][]][] = [
  [
    /计提工资|工资.*计提|发工资|工资.*分录/,
    '工资分两步',
    ['管理费用（生产工人记入生产成本）—工资', '应付职工薪酬—工资'],
    ['应付职工薪酬—工资', '银行存款；其他应付款—个人社保、公积金；应交税费—应交个人所得税'],
  ],
  [
    /社保|公积金/,
    '社保和公积金分两步',
    ['管理费用—社会保险费、住房公积金（单位部分）', '应付职工薪酬—社会保险费、住房公积金'],
    ['应付职工薪酬（单位部分）；其他应付款（个人部分）', '银行存款'],
  ],
  [
    /结转损益|损益结转|结转本年/,
    '月末把损益类科目全部结平',
    ['主营业务收入等收入类科目', '本年利润'],
    ['本年利润', '主营业务成本、税金及附加、各项费用'],
  ],
  [
    /转出/,
    '进项税额转出，记入原来的成本或费用',
    ['管理费用、应付职工薪酬或待处理财产损溢', '应交税费—应交增值税（进项税额转出）'],
  ],
  [
    /暂估/,
    '月末暂估，下月初用红字冲回，收到发票再按实际入账',
    ['库存商品（不含税暂估价）', '应付账款—暂估应付款'],
    ['库存商品（红字）', '应付账款—暂估应付款（红字）'],
  ],
  [
    /清理|报废|处置/,
    '固定资产清理分三步，最后把清理科目结平',
    ['固定资产清理；累计折旧', '固定资产'],
    ['银行存款', '固定资产清理；应交税费—应交增值税（销项税额）'],
    ['营业外支出或资产处置损益（亏损时）', '固定资产清理'],
  ],
  [
    /预收/,
    '收款时记负债，交货或服务完成时转收入',
    ['银行存款', '预收账款（新准则为合同负债）'],
    ['预收账款', '主营业务收入；应交税费—应交增值税（销项税额）'],
  ],
];

const monthly = (text: string): string | undefined => {
  // Here too the first match wins: a question about 计提工资 that also mentions 社保 gets the wage
  // steps.
  const found = MONTHLY.find(([words]) => words.test(text));
  if (!found) return undefined;
  // The rest pattern takes in however many lines follow the title, and they are numbered as steps
  // in that order.
  const [, title, ...lines] = found;
  return prose`**${title}：**

| 步骤 | 借 | 贷 |
|:-:|---|---|
${lines.map(([debit, credit], i) => `| ${i + 1} | ${debit} | ${credit} |`).join('\n')}

金额以工资表、结算单或盘点表为准，附在凭证后面。`;
};

/**
 * Used when no entry matches; it is reached through `??`, so its own pattern is not tested there.
 */
const OTHER: Entry = {
  words: /./,
  name: '日常费用',
  debit: '管理费用（按用途选明细科目）',
  papers: '发票、付款回单',
};

export const voucher: Scene = {
  kinds: ['finance'],
  words:
    '凭证怎么做 怎么做凭证 做凭证 分录 会计分录 什么科目 哪个科目 入账 记账凭证 办公用品 记什么 计提工资 结转损益 暂估入库 固定资产清理 预收账款',
  answer({ text, own = text }) {
    // Only the user's own question can select a monthly entry. `text` may carry earlier questions
    // as well, and their words would otherwise pull in the wrong steps.
    const known = monthly(own);
    if (known) return known;
    const entry = ENTRIES.find(({ words }) => words.test(text)) ?? OTHER;
    const stated = firstAmount(text);
    const paid = stated ?? 1_130;
    // The first percentage in the text is taken as the tax rate; without one it is 13%.
    const rate = Number(/(\d+(?:\.\d+)?)\s*%/.exec(text)?.[1] ?? 13) / 100;
    // Tax is split off only when a special invoice is meant, the text does not speak of a small
    // taxpayer, and the kind of expense allows deduction. Meals thus stay whole even with a
    // special invoice.
    const special = asksSpecial(text) && !text.includes('小规模') && !entry.taxStays;
    // The amount is read as including tax: 1,130 ÷ 1.13 is 1,000, which leaves 130 of tax.
    const net = special ? cents(paid / (1 + rate)) : paid;
    // Taken as the difference and not calculated from the rate, so that the two debits add up to
    // the credit after rounding. It is zero when nothing is split off, and then the tax row is
    // dropped.
    const tax = cents(paid - net);
    return prose`${stated ? `**${entry.name} ${yuan(paid)}，按下面的分录入账。**` : `你没有写金额，下面用${entry.name} ${yuan(paid)} 举例。`}

| 借或贷 | 科目 | 金额 |
|:-:|---|---:|
| 借 | ${entry.debit} | ${yuan(net)} |
${tax > 0 ? `| 借 | 应交税费—应交增值税（进项税额） | ${yuan(tax)} |\n` : ''}| 贷 | ${entry.credit ?? '银行存款'} | ${yuan(paid)} |

${special ? `${yuan(paid)} 是含税价：${yuan(paid)} ÷ ${cents(1 + rate)} = ${yuan(net)}，税额 ${yuan(tax)}。只有一般纳税人能抵扣；小规模纳税人全额记入费用或成本。` : entry.taxStays ? '' : '这里按普通发票或小规模纳税人全额入账。一般纳税人取得专用发票的，税额单独记入进项税额。'}

**附在凭证后面**：${entry.papers}。${entry.mind ? `\n\n**注意**：${entry.mind}` : ''}`;
  },
  sources: [
    {
      title: '增值税会计处理规定（财会〔2016〕22 号）',
      authority: '财政部',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.92,
};
