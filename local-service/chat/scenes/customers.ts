/*
 * Ready-made questions with their answers, held as plain data: nothing here is calculated or read
 * from a user's text. Between them they show an answer with actions, one with a spreadsheet to
 * generate, one with a single expert and one with text alone. Figures that appear in both the
 * prose and the parameters are typed twice, so they must be changed together: the quotation's rows
 * of 60,000 and 20,000 have to match the 80,000 in its text.
 */
import type { Example } from './scene.ts';

/**
 * Used for the quoted text, the clipboard and the queued card, so that what is shown is exactly
 * what gets copied or queued.
 */
const REPLY =
  '很抱歉让您久等了。我已经联系快递加急查询，今天 18:00 前给您答复；如果确认丢件，马上为您补发或退款。';

/** With a reply to copy or to queue. */
export const lateParcel: Example = {
  kind: 'cs',
  question: '客户说快递三天没有更新，怎么回复？',
  text: `先回应情绪，再给出办法和明确的时间：

> ${REPLY}`,
  confidence: 0.87,
  actions: [
    { type: 'clipboard_write', label: '复制回复', params: { text: REPLY } },
    {
      type: 'show_copilot_card',
      label: '放进回复队列',
      params: {
        customer_name: '演示客户',
        customer_query: '快递三天没有更新了',
        text: REPLY,
        confidence: 0.87,
      },
    },
  ],
};

/** With an Excel file. */
export const quotation: Example = {
  kind: 'sales',
  question: '年度服务费 6 万元，另收实施费 2 万元，报价单怎么列？',
  text: `**在这个例子里，首年合计 ¥80,000.00，以后每年 ¥60,000.00。**

把一次性费用和年费分开列，并写明是否含税、付款节点和报价的有效期。`,
  confidence: 0.82,
  actions: [
    {
      type: 'docgen',
      label: '生成报价单',
      params: {
        format: 'xlsx',
        title: '报价单',
        data: {
          title: '报价单（演示）',
          theme: 'finance',
          sheets: [
            {
              name: '报价',
              headers: [
                { text: '项目', key: 'item', width: 24 },
                { text: '金额（元）', key: 'amount', width: 16 },
              ],
              rows: [
                { item: '年度服务费', amount: 60_000 },
                { item: '实施费', amount: 20_000 },
              ],
              totals: { amount: 'sum' },
            },
          ],
        },
      },
    },
  ],
};

/** One expert alone. */
export const campaign: Example = {
  kind: 'growth',
  question: '投放花了 2 万元，带来 8 万元销售额，毛利率 30%，划算吗？',
  text: `**在这个例子里，扣除投放后还赚 ¥4,000.00**：80,000 × 30% − 20,000。

投产比是 4，保本需要 1 ÷ 30% ≈ 3.33。退货还没有算进去。`,
  confidence: 0.8,
  team: { mode: 'single', experts: [{ id: 'ads', label: '投放专家', ms: 800 }] },
};

/**
 * The plainest form: a question, a text and a confidence, without actions or experts.
 */
export const minutes: Example = {
  kind: 'transcribe',
  question: '一次客户会谈的录音，整理成纪要是什么样的？',
  text: `**会谈纪要（虚构）**

| 时间 | 发言人 | 要点 |
|---|---|---|
| 00:40 | 客户 | 对方拖欠货款三个月，手里有送货单 |
| 03:15 | 律师 | 先发催款函，同时整理对账记录 |

待办：客户在周五前提供合同原件。`,
  confidence: 0.78,
};
