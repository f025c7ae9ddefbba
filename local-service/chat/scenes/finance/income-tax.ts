/*
 * Turns a monthly salary into the yearly income tax, the take-home pay and the amounts withheld
 * month by month. The answer first gathers salary, insurance and extra deductions, filling gaps
 * with assumptions that it lists in the reply. It then reduces them to a monthly taxable amount,
 * from which the yearly tax, the running total for part of a year and the withholding table are
 * all derived through yearlyTax, so they agree with one another.
 */
import { amountAfter, cents, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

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

/**
 * The rate applies to the whole amount, and the quick deduction makes up for the lower brackets:
 * 138,000 × 10% − 2,520 = 11,280. The Infinity row ensures that find has a match.
 */
export function yearlyTax(taxable: number) {
  const [, rate, quick] = BRACKETS.find(([upTo]) => taxable <= upTo)!;
  return { rate, quick, tax: cents(Math.max(0, taxable * rate - quick)) };
}

/** 专项附加扣除 that the question names without a sum; per month. */
const REASONS: [words: RegExp, name: string, sum: number][] = [
  [/([两二2])个?(小孩|孩子|娃|子女)/, '两个孩子', 4_000],
  [/小孩|孩子|娃|子女/, '一个孩子', 2_000],
  [/赡养老人|老人|父母/, '赡养老人（独生子女）', 3_000],
  [/房贷|住房贷款/, '住房贷款利息', 1_000],
  [/租房|住房租金/, '住房租金（省会和大城市）', 1_500],
];

function extraDeduction(text: string) {
  // A stated sum overrides everything guessed from words, even when it is 0.
  const stated = amountAfter(text, ['专项附加扣除', '专项附加', '附加扣除']);
  if (stated !== undefined) return { extra: stated, why: '专项附加扣除' };
  // "那没有小孩呢" goes before what was said earlier.
  const denied = (words: RegExp) => new RegExp(`(没有?|无|不用)(${words.source})`).test(text);
  // Skips the row for one child when the row for two also matches, or 两个孩子 would count as 6,000
  // instead of 4,000. This relies on those two being the first rows of REASONS, in that order.
  const named = REASONS.filter(
    ([words], i) => words.test(text) && !denied(words) && !(i === 1 && REASONS[0]![0].test(text)),
  );
  return {
    extra: named.reduce((sum, [, , more]) => sum + more, 0),
    why:
      named.length > 0 ? `专项附加：${named.map(([, name]) => name).join('、')}` : '专项附加扣除',
  };
}

/** What the employer withholds, month by month: months with the same sum stand together. */
function withheld(monthly: number) {
  // Tax on the income of the year so far. Month 0 gives 0, so January needs no special case.
  const upTo = (month: number) => yearlyTax(cents(monthly * month)).tax;
  const groups: { from: number; to: number; tax: number }[] = [];
  for (let month = 1; month <= 12; month++) {
    // Each month pays the difference between two running totals. At 11,500 taxable a month, that
    // is 345 for months 1 to 3, 1,045 in month 4 and 1,150 from month 5, together 11,280.
    const tax = cents(upTo(month) - upTo(month - 1));
    const last = groups.at(-1);
    if (last?.tax === tax) last.to = month;
    else groups.push({ from: month, to: month, tax });
  }
  return groups;
}

const months = ({ from, to }: { from: number; to: number }) =>
  from === to ? `${from} 月` : `${from}—${to} 月`;

export const incomeTax: Scene = {
  kinds: ['finance', 'hr'],
  words: '个人所得税 个税 工资税 专项附加 汇算清缴 税后 到手',
  reckons: true,
  answer({ text }) {
    const stated = amountAfter(text, ['月薪', '工资', '月收入', '税前']);
    const salary = stated ?? 20_000;
    const paid = amountAfter(text, ['五险一金', '社保', '公积金']);
    const insurance = paid ?? cents(salary * 0.175);
    const { extra, why } = extraDeduction(text);
    // Stops at zero when the deductions exceed the salary. The default salary gives 20,000 − 5,000
    // − 3,500 = 11,500.
    const monthly = cents(Math.max(0, salary - 5_000 - insurance - extra));
    const taxable = cents(monthly * 12);
    const { rate, quick, tax } = yearlyTax(taxable);
    // The extra deductions only lower the tax; they are not taken out of the pay, so they don't
    // appear here.
    const kept = cents((salary - insurance) * 12 - tax);
    // Conditions that don't hold leave false in the list, and the filter removes it before
    // joining.
    const assumed = [
      stated === undefined && `月薪 ${yuan(salary)}`,
      paid === undefined && `五险一金 ${yuan(insurance)}（工资的 17.5%）`,
      extra === 0 && !/附加/.test(text) && '没有专项附加扣除',
    ].filter(Boolean);
    // A number of months matters only when the question asks about a running total. Six months at
    // 11,500 give 69,000 and a tax of 4,380.
    const span = /累计|前/.test(text) ? monthsIn(text) : undefined;
    // The Excel formula below repeats the rates and quick deductions of BRACKETS, and the table
    // repeats the 5,000 a month, so they must change together.
    return prose`月薪 ${yuan(salary)} 的话，**全年个税 ${yuan(tax)}，平均每月 ${yuan(cents(tax / 12))}**；扣掉五险一金和个税，全年到手 ${yuan(kept)}。${
      span && span < 12
        ? `**前 ${span} 个月累计扣 ${yuan(yearlyTax(cents(monthly * span)).tax)}。**`
        : ''
    }${assumed.length > 0 ? `\n\n你没有写的，先按这样算：${assumed.join('，')}。` : ''}

| 全年 | 计算 | 金额 |
|---|---|---:|
| 工资收入 | ${yuan(salary)} × 12 | ${yuan(salary * 12)} |
| 减除费用 | ¥5,000.00 × 12 | ${yuan(60_000)} |
| 五险一金个人部分 | ${yuan(insurance)} × 12 | ${yuan(cents(insurance * 12))} |
| ${why} | ${yuan(extra)} × 12 | ${yuan(extra * 12)} |
| **应纳税所得额** | | **${yuan(taxable)}** |
| **应纳税额** | × ${cents(rate * 100)}% − ${quick.toLocaleString('en-US')} | **${yuan(tax)}** |

单位按累计预扣法扣税，年初扣得少、年底扣得多。每月实际扣的是：

| 月份 | 每月扣税 |
|---|---:|
${withheld(monthly)
  .map((group) => `| ${months(group)} | ${yuan(group.tax)} |`)
  .join('\n')}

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
