/*
 * Works out a period's VAT and its three surcharges from the sales and purchases named in the
 * question, and shows the matching bookkeeping entry. Both amounts are taken as excluding tax.
 * Each figure is rounded to cents before the next is built on it, so the printed rows add up to
 * the printed totals.
 */
import { amountAfter, cents, yuan } from '../../chat/facts.ts';
import { prose, type Scene } from '../../chat/scene.ts';

/**
 * The answer also spells out 13% and 1.13, which have to change along with this.
 */
const RATE = 0.13;

export const vat: Scene = {
  kinds: ['finance'],
  words: '增值税 销项 进项 一般纳税人 小规模 开票 专票 留抵 附加税 vat',
  answer({ text }) {
    const sales = amountAfter(text, ['销售额', '收入', '销售', '开票']) ?? 1_000_000;
    // Without purchases, 60% of sales is assumed: 1,000,000 in sales gives 130,000 - 78,000 =
    // 52,000 due.
    const bought = amountAfter(text, ['采购', '进货', '成本', '买了']) ?? cents(sales * 0.6);
    const output = cents(sales * RATE);
    const input = cents(bought * RATE);
    // Never below zero. With sales of 100,000 and purchases of 150,000, nothing is due, the
    // surcharges are zero too, and the answer reports 19,500 - 13,000 = 6,500 as carried forward.
    const due = cents(Math.max(0, output - input));
    // The table reads these by position, so their order must match its rows. On 52,000 they are
    // 3,640, 1,560 and 1,040, which makes 58,240 in total.
    const surcharge = [0.07, 0.03, 0.02].map((rate) => cents(due * rate));
    const total = cents(due + surcharge.reduce((a, b) => a + b, 0));
    return prose`按一般纳税人、适用税率 13% 计算，**本期应交增值税 ${yuan(due)}**，连同附加一共 ${yuan(total)}。

| 项目 | 计算 | 金额 |
|---|---|---:|
| 销项税额 | ${yuan(sales)} × 13% | ${yuan(output)} |
| 进项税额 | ${yuan(bought)} × 13% | ${yuan(input)} |
| **应交增值税** | 销项 − 进项 | **${yuan(due)}** |
| 城市维护建设税（市区 7%） | ${yuan(due)} × 7% | ${yuan(surcharge[0]!)} |
| 教育费附加 | ${yuan(due)} × 3% | ${yuan(surcharge[1]!)} |
| 地方教育附加 | ${yuan(due)} × 2% | ${yuan(surcharge[2]!)} |
${output < input ? `\n进项比销项多 ${yuan(cents(input - output))}，留到下期抵扣。\n` : ''}
**确认收入时的分录**

| 借或贷 | 科目 | 金额 |
|:-:|---|---:|
| 借 | 应收账款 | ${yuan(cents(sales + output))} |
| 贷 | 主营业务收入 | ${yuan(sales)} |
| 贷 | 应交税费—应交增值税（销项税额） | ${yuan(output)} |

**申报前核对三项**

1. 金额都按不含税价计算。合同写含税价的，先除以 1.13。
2. 进项发票要先确认用途；用于免税项目、集体福利和个人消费的部分不能抵扣，要转出。
3. 服务业多数适用 6%，运输和建筑 9%。混着卖的分开核算，否则从高适用。

小规模纳税人不抵扣进项，征收率 3%，现在减按 1%；月销售额不超过 10 万元（按季 30 万元）的免征，执行到 2027 年底。`;
  },
  sources: [
    {
      title: '中华人民共和国增值税法',
      authority: '全国人民代表大会常务委员会，2026 年 1 月 1 日起施行',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'hybrid',
    },
    {
      title: '关于增值税小规模纳税人减免增值税政策的公告（2023 年第 19 号）',
      authority: '财政部、税务总局',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.9,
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
