/*
 * Answers questions about settling accounts with a brand: it takes the turnover from the question,
 * or a sample figure, and works out what the brand owes this month. settle does all the
 * arithmetic. Both the written answer and the spreadsheet action call it with the same question,
 * so their figures agree.
 */
import { amountAfter, cents, yuan } from '../../chat/facts.ts';
import { prose, type Question, type Scene } from '../../chat/scene.ts';

/**
 * The fee and the advance feed the sum, the table and the spreadsheet alike. The 12% and 8% are
 * also written out in the answer, so a changed rate must be changed there too.
 */
const FIXED = 15_000;
const ADVANCE = 20_000;

function settle({ text }: Question) {
  // The sample turnover of 1,284,300 gives a refund of 154,116, a base of 1,130,184, a commission
  // of 90,414.72 and 85,414.72 due.
  const gmv = amountAfter(text, ['gmv', '销售额', '成交额', '流水']) ?? 1_284_300;
  const refund = cents(gmv * 0.12);
  const base = cents(gmv - refund);
  const commission = cents(base * 0.08);
  // Not held at zero: a turnover of 50,000 earns a commission of 3,520, and the advance then
  // leaves -1,480.
  return { gmv, refund, base, commission, due: cents(commission + FIXED - ADVANCE) };
}

export const brandSettlement: Scene = {
  kinds: ['cs', 'growth', 'finance', 'sales'],
  words: '品牌 结算 佣金 gmv 对账 代运营 退货率 费率 台账',
  answer(question) {
    const { gmv, refund, base, commission, due } = settle(question);
    return prose`本月应向品牌方收取 **${yuan(due)}**。费率没有写明，先按退款 12%、佣金 8% 示范，改动任意一项我重新计算。

| 项目 | 计算 | 金额 |
|---|---|---:|
| 成交额（GMV） | 平台后台导出 | ${yuan(gmv)} |
| 减：退款 | 12% | ${yuan(refund)} |
| 结算基数 | | ${yuan(base)} |
| 佣金 | 8% | ${yuan(commission)} |
| 固定服务费 | 每月 | ${yuan(FIXED)} |
| 减：已预付 | | ${yuan(ADVANCE)} |
| **本月应收** | | **${yuan(due)}** |

**对不上时，先查这三处**

1. 跨月退款：按退款发生月冲减，还是按原订单月冲减，合同里只能有一种口径。
2. 平台券和品牌券：平台承担的部分通常仍算成交额，品牌承担的不算。
3. 运费险、达人佣金由谁承担。

导出的订单可以这样核对，只看两边金额不一致的：

~~~sql
SELECT o.order_no, o.paid - COALESCE(r.refunded, 0) AS ours, s.amount AS settled
FROM orders o
LEFT JOIN refunds r ON r.order_no = o.order_no
JOIN settlement s ON s.order_no = o.order_no
WHERE ABS(o.paid - COALESCE(r.refunded, 0) - s.amount) > 0.01
ORDER BY o.order_no;
~~~

核对无误后再开票，发票内容写“服务费”，不要把代收的货款开进去。`;
  },
  sources: [
    {
      title: '品牌代运营服务合同 第六条 结算（演示）',
      authority: '合同库',
      source_type: 'custom',
      reliability: 'medium',
      confidence: 0.86,
      retrieval_method: 'vector',
      file_path: '合同库/品牌代运营/示例品牌.pdf',
    },
  ],
  confidence: 0.78,
  team: {
    mode: 'parallel',
    experts: [
      { id: 'ledger', label: '台账专家', ms: 700 },
      { id: 'settle', label: '结算专家', ms: 1000 },
      { id: 'orders', label: '订单核对专家', ms: 1500, error: '平台订单接口超时，已改用导出文件' },
    ],
  },
  // The advance is entered as a negative amount, so that the sheet's total equals the amount due:
  // 90,414.72 + 15,000 - 20,000 = 85,414.72.
  actions: (question) => [
    {
      type: 'docgen',
      label: '生成结算单',
      params: {
        format: 'xlsx',
        title: '品牌结算单',
        data: {
          title: '品牌结算单（演示）',
          theme: 'finance',
          sheets: [
            {
              name: '结算',
              headers: [
                { text: '项目', key: 'item', width: 24 },
                { text: '金额（元）', key: 'amount', width: 16 },
              ],
              rows: [
                { item: '佣金', amount: settle(question).commission },
                { item: '固定服务费', amount: FIXED },
                { item: '已预付', amount: -ADVANCE },
              ],
              totals: { amount: 'sum' },
            },
          ],
        },
      },
    },
  ],
};
