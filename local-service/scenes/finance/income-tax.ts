/*
 * Estimates a year's income tax and take-home pay from a monthly salary. Figures missing from the
 * question get defaults; the monthly surplus after deductions is multiplied by twelve and passed
 * to yearlyTax, which picks the bracket. The answer shows the rate and quick deduction it returns,
 * so the reader can redo the sum.
 */
import { amountAfter, cents, yuan } from '../../chat/facts.ts';
import { prose, type Scene } from '../../chat/scene.ts';

/** 《个人所得税法》附表一 */
const BRACKETS: [upTo: number, rate: number, quick: number][] = [
  [36_000, 0.03, 0],
  [144_000, 0.1, 2_520],
  [300_000, 0.2, 16_920],
  [420_000, 0.25, 31_920],
  [660_000, 0.3, 52_920],
  [960_000, 0.35, 85_920],
  [Infinity, 0.45, 181_920],
];

export function yearlyTax(taxable: number) {
  // Brackets must stay in ascending order, as the first whose limit isn't exceeded is taken;
  // Infinity ensures a match. The quick deduction keeps the tax continuous: at 36,000 both 3% and
  // 10% - 2,520 give 1,080.
  const [, rate, quick] = BRACKETS.find(([upTo]) => taxable <= upTo)!;
  return { rate, quick, tax: cents(Math.max(0, taxable * rate - quick)) };
}

export const incomeTax: Scene = {
  kinds: ['finance', 'hr'],
  words: '个人所得税 个税 工资税 专项附加 汇算清缴 年终奖 税后 到手',
  answer({ text }) {
    const salary = amountAfter(text, ['月薪', '工资', '月收入', '税前']) ?? 20_000;
    const insurance = amountAfter(text, ['五险一金', '社保', '公积金']) ?? cents(salary * 0.175);
    const extra = amountAfter(text, ['专项附加', '附加扣除']) ?? 3_000;
    // The defaults give (20,000 - 5,000 - 3,500 - 3,000) × 12 = 102,000, taxed 10,200 - 2,520 =
    // 7,680. A salary below the deductions gives 0, not a negative base.
    const taxable = cents(Math.max(0, (salary - 5_000 - insurance - extra) * 12));
    const { rate, quick, tax } = yearlyTax(taxable);
    // The 5,000 and the extra deductions lower only the tax base; they aren't money spent, so they
    // stay in the take-home pay: 198,000 - 7,680 = 190,320.
    const kept = cents((salary - insurance) * 12 - tax);
    return prose`月薪 ${yuan(salary)} 的话，**全年个税 ${yuan(tax)}，平均每月 ${yuan(cents(tax / 12))}**；扣掉五险一金和个税，全年到手 ${yuan(kept)}。

| 全年 | 计算 | 金额 |
|---|---|---:|
| 工资收入 | ${yuan(salary)} × 12 | ${yuan(salary * 12)} |
| 减除费用 | ¥5,000.00 × 12 | ${yuan(60_000)} |
| 五险一金个人部分 | ${yuan(insurance)} × 12 | ${yuan(cents(insurance * 12))} |
| 专项附加扣除 | ${yuan(extra)} × 12 | ${yuan(extra * 12)} |
| **应纳税所得额** | | **${yuan(taxable)}** |
| **应纳税额** | × ${cents(rate * 100)}% − ${quick.toLocaleString('en-US')} | **${yuan(tax)}** |

单位按累计预扣法扣税，所以年初扣得少、年底扣得多，全年合计不变。

想在表格里批量算，把应纳税所得额放在 A2，用这一条公式：

~~~excel
=ROUND(MAX(0, A2*{0.03,0.1,0.2,0.25,0.3,0.35,0.45}-{0,2520,16920,31920,52920,85920,181920}), 2)
~~~

**能省税的地方**

- 专项附加扣除每年 12 月确认一次，子女教育、赡养老人、房贷或房租最容易漏报。
- 年终奖可以单独计税，也可以并入全年收入，两种都算一遍再选；单独计税的办法执行到 2027 年底。
- 次年 3 月 1 日到 6 月 30 日做汇算清缴，多退少补。`;
  },
  sources: [
    {
      title: '中华人民共和国个人所得税法 第三条、第六条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.97,
      retrieval_method: 'rule',
    },
    {
      title: '个人所得税专项附加扣除暂行办法',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.89,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.95,
};
