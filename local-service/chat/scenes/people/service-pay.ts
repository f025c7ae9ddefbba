/*
 * Shows what a company withholds from a fee paid to an individual, and what is paid out.
 * servicePayTax returns the intermediate figures along with the tax, and the answer fills its
 * table from them. With no amount in the question, 10,000 serves as the example and the answer
 * says so.
 */
import { cents, firstAmount, percent, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** 劳务报酬所得预扣率表 */
const STEPS: [upTo: number, rate: number, quick: number][] = [
  [20_000, 0.2, 0],
  [50_000, 0.3, 2_000],
  [Infinity, 0.4, 7_000],
];

function servicePayTax(pay: number) {
  // The minimum keeps the taxable part at zero for fees under 800.
  const deducted = pay <= 4_000 ? Math.min(pay, 800) : cents(pay * 0.2);
  const taxable = cents(pay - deducted);
  // Needs STEPS in ascending order; Infinity catches the rest, which justifies the `!`. A fee of
  // 30,000 leaves 24,000 taxable, so the second step applies: 24,000 × 0.3 − 2,000 = 5,200.
  const [, rate, quick] = STEPS.find(([upTo]) => taxable <= upTo)!;
  return { deducted, taxable, rate, quick, tax: cents(taxable * rate - quick) };
}

export const servicePay: Scene = {
  kinds: ['finance', 'hr'],
  words: '劳务费 劳务报酬 兼职 主播 达人 讲课费 翻译费 设计费',
  answer({ text }) {
    const stated = firstAmount(text);
    const pay = stated ?? 10_000;
    const { deducted, taxable, rate, quick, tax } = servicePayTax(pay);
    return prose`${stated === undefined ? `你没有写金额，下面用 ${yuan(pay)} 举例。` : ''}**付给个人劳务费 ${yuan(pay)}，公司要代扣个税 ${yuan(tax)}，实付 ${yuan(cents(pay - tax))}。**

| 步骤 | 计算 | 金额 |
|---|---|---:|
| 减除费用 | ${pay <= 4_000 ? '不超过 4,000 元，减 800' : `${yuan(pay)} × 20%`} | ${yuan(deducted)} |
| 预扣的基数 | | ${yuan(taxable)} |
| **预扣个税** | × ${percent(rate)}${quick > 0 ? ` − ${quick.toLocaleString('en-US')}` : ''} | **${yuan(tax)}** |

同一个月分几次付给同一个人的，合起来算一次。谈的是“税后到手”的，要倒算出税前金额再扣。

**公司入账要留三样**：合同、转账记录、发票。单次超过起征点的，请对方到税务局代开劳务费发票。

对方次年 3 月 1 日到 6 月 30 日汇算清缴，多扣的会退回去。每天坐班、听你管理的，其实是员工，要签劳动合同、交社保。`;
  },
  sources: [
    {
      title: '个人所得税扣缴申报管理办法（试行）第八条',
      authority: '税务总局公告 2018 年第 61 号',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.94,
};
