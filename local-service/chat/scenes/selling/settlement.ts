/*
 * Settles a month's commission between an agency and a brand from the figures in a question.
 * settle reads or assumes the figures once for each use; compare then weighs a fixed fee against
 * commission, while bill adds them up and takes off what was prepaid. The action settles the same
 * question again to fill a spreadsheet.
 */
import { amountAfter, cents, percent, shareOf, yuan } from '#local-service/chat/facts.ts';
import { prose, type Question, type Scene } from '#local-service/chat/scene.ts';

const SOLD = ['gmv', '销售额', '成交额?', '流水', '卖了?', '做了'];

/** What the brand owes by the question's own figures; only what is missing is assumed, and said. */
function settle({ text }: Question) {
  const stated = amountAfter(text, SOLD);
  const gmv = stated ?? 1_000_000;
  // Zero when no refund is written, which the threshold below treats the same as a number too
  // small to be a sum.
  const sum = amountAfter(text, ['退了', '退款额?', '退货额?']) ?? 0;
  // "退款 12" is a share, and so is what stands beside no sum.
  const refunded = sum >= 100 ? sum : undefined;
  // A rate is looked for only without a refund sum, so the two are never both deducted. With
  // 1,836,000 sold, 22% becomes a refund of 403,920.
  const returned = refunded === undefined ? shareOf(text, ['退货率?', '退款率?']) : undefined;
  const refund = refunded ?? cents(gmv * (returned ?? 0));
  const named = shareOf(text, ['佣金率?', '佣金比例', '费率', '抽成', '提成']);
  const rate = named ?? 0.08;
  const fixed = amountAfter(text, ['固定服务费', '基础服务费', '固定费用?', '月费', '保底']) ?? 0;
  const paid = amountAfter(text, ['预付款?', '预收', '已付', '已经付']) ?? 0;
  // Commission is owed on sales after refunds: (900,000 − 180,000) × 6% = 43,200.
  const commission = cents((gmv - refund) * rate);
  // Conditions that don't hold leave false in the list, and the filter removes it before the
  // entries are joined.
  const assumed = [
    stated === undefined && `成交额 ${yuan(gmv, 0)}`,
    named === undefined && `佣金 ${percent(rate)}`,
    returned === undefined && refunded === undefined && '没有退款',
  ].filter(Boolean);
  return { gmv, returned, refund, rate, fixed, paid, commission, assumed };
}

type Settlement = ReturnType<typeof settle>;

const said = ({ assumed }: Settlement) =>
  assumed.length > 0 ? `\n\n你没有写的，先按这样算：${assumed.join('，')}。` : '';

/** "月费保底 3 万，或者佣金 6%，哪个划算" */
function compare(settlement: Settlement): string {
  const { gmv, refund, rate, fixed, commission } = settlement;
  // A tie goes to the monthly fee, with a difference of zero. For 420,000 at 6%, commission is
  // 25,200, so a fee of 30,000 wins by 4,800; the two meet at 30,000 ÷ 0.06 = 500,000.
  const better = commission > fixed ? '佣金' : '月费';
  return prose`**这个月收${better}划算，多收 ${yuan(cents(Math.abs(commission - fixed)))}。**${said(settlement)}

| 收法 | 计算 | 金额 |
|---|---|---:|
| 月费 | 每月固定 | ${yuan(fixed)} |
| 佣金 | ${yuan(cents(gmv - refund))} × ${percent(rate)} | ${yuan(commission)} |

**分界点是每月净成交 ${yuan(cents(fixed / rate))}**：低于它收月费，高于它收佣金。

谈合同时不用二选一，写成“每月保底 ${yuan(fixed, 0)}，佣金超过保底的，按佣金结算”。淡季不亏，大促不少拿。`;
}

function bill(settlement: Settlement): string {
  const { gmv, returned, refund, rate, fixed, paid, commission } = settlement;
  // Goes below zero when the prepayment exceeds commission and fee together.
  const due = cents(commission + fixed - paid);
  // Refund, fee and prepayment get a row only when above zero. The refund shows its calculation
  // when it came from a rate; a stated sum has none.
  const rows = [
    ['成交额（GMV）', '', yuan(gmv)],
    refund > 0 && [
      '减：退款',
      returned === undefined ? '' : `${yuan(gmv)} × ${percent(returned)}`,
      yuan(refund),
    ],
    ['佣金', `${yuan(cents(gmv - refund))} × ${percent(rate)}`, yuan(commission)],
    fixed > 0 && ['固定服务费', '每月', yuan(fixed)],
    paid > 0 && ['减：已预付', '', yuan(paid)],
    ['**本月应收**', '', `**${yuan(due)}**`],
  ].filter((row) => row !== false);
  // The commission that the refund costs the agency, 403,920 × 8% = 32,313.60 in the example
  // above. At zero the paragraph on contract wording is left out.
  const lost = cents(refund * rate);
  return prose`**本月应向品牌方收取 ${yuan(due)}。**${said(settlement)}

| 项目 | 计算 | 金额 |
|---|---|---:|
${rows.map((row) => `| ${row.join(' | ')} |`).join('\n')}
${
  lost > 0
    ? `\n**退款该不该扣，看合同怎么写**：写“实际成交额”“扣除退款后”的要扣；写“支付金额”的不扣，可以多收 ${yuan(lost)}。没有写清的，下个月起补一条。\n`
    : ''
}
**对不上时，先查这三处**

1. 跨月退款：按退款发生月冲减，还是按原订单月冲减，合同里只能有一种口径。
2. 平台券和品牌券：平台承担的部分通常仍算成交额，品牌承担的不算。
3. 运费险、达人佣金由谁承担。

两边的订单导成表格后，用这一条公式找差额（A 列订单号，B 列我方金额），不是 0 的就是对不上的：

~~~excel
=ROUND(B2-SUMIFS(品牌方!B:B,品牌方!A:A,A2),2)
~~~

核对无误再开票，内容写“服务费”，不要把代收的货款开进去。`;
}

export const settlement: Scene = {
  kinds: ['cs', 'growth', 'finance', 'sales'],
  words: '品牌 结算 佣金 gmv 对账 代运营 退货率 费率 台账 月费 保底',
  answer(question) {
    const settled = settle(question);
    // Comparing takes both a fixed fee and a word of choice. A fee without such a word is billed
    // on top of the commission.
    const either = settled.fixed > 0 && /划算|还是|或者?|哪[个种]/.test(question.text);
    return either ? compare(settled) : bill(settled);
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
  confidence: 0.88,
  team: {
    mode: 'parallel',
    experts: [
      { id: 'ledger', label: '台账专家', ms: 700 },
      { id: 'settle', label: '结算专家', ms: 1000 },
    ],
  },
  // The prepayment is entered as a negative amount, so the sheet's sum equals commission plus fee
  // minus prepayment, as in bill. Zero amounts are dropped, including the -0 that a missing
  // prepayment yields.
  actions(question) {
    const { commission, fixed, paid } = settle(question);
    const rows = [
      { item: '佣金', amount: commission },
      { item: '固定服务费', amount: fixed },
      { item: '已预付', amount: -paid },
    ].filter(({ amount }) => amount !== 0);
    return [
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
                rows,
                totals: { amount: 'sum' },
              },
            ],
          },
        },
      },
    ];
  },
};
