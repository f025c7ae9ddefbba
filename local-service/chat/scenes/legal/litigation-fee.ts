/*
 * Reckons what it costs to bring a claim to court: the fee for the case, the fee for freezing
 * assets, and the fee for enforcement. Each is a graduated scale in which a rate applies only to
 * the slice of the sum within its band. The sum comes from the question, or else an example is
 * used. The court fee keeps its slices, because the reply shows them line by line; the other two
 * return just a number. The scene on loans uses the court fee as well.
 */
import { amountAfter, amountBefore, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** 《诉讼费用交纳办法》第十三条: what each part of the sum costs. */
const BANDS: [upTo: number, rate: number, name: string][] = [
  [100_000, 0.025, '1 万至 10 万元'],
  [200_000, 0.02, '10 万至 20 万元'],
  [500_000, 0.015, '20 万至 50 万元'],
  [1_000_000, 0.01, '50 万至 100 万元'],
  [2_000_000, 0.009, '100 万至 200 万元'],
  [5_000_000, 0.008, '200 万至 500 万元'],
  [10_000_000, 0.007, '500 万至 1000 万元'],
  [20_000_000, 0.006, '1000 万至 2000 万元'],
  [Infinity, 0.005, '2000 万元以上'],
];

/**
 * For 800,000 the parts are 50, 2,250, 2,000, 4,500 and 3,000, in total 11,800.
 */
export function courtFee(amount: number) {
  // The first 10,000 are covered by the flat 50, so the bands start from there.
  let from = 10_000;
  const parts = [{ name: '不超过 1 万元', sum: '每件', fee: 50 }];
  for (const [upTo, rate, name] of BANDS) {
    const part = Math.min(amount, upTo) - from;
    // Zero or less means that the sum ends below this band, and so below all later ones. A claim
    // of up to 10,000 stops here at once and costs the flat 50.
    if (part <= 0) break;
    parts.push({
      name,
      sum: `${part.toLocaleString('en-US')} × ${cents(rate * 100)}%`,
      fee: cents(part * rate),
    });
    // Each band starts where the last one ended. The table holds upper limits only, so its rows
    // must stay in rising order.
    from = upTo;
  }
  // Adds the fees as they are shown, so the total matches the rows of the table.
  return { parts, total: cents(parts.reduce((sum, { fee }) => sum + fee, 0)) };
}

/**
 * 30 up to 1,000, then 1% up to 100,000 and 0.5% above, with a ceiling of 5,000. For 800,000 that
 * is 30 + 990 + 3,500 = 4,520; the ceiling is reached at 896,000.
 */
function preservationFee(amount: number): number {
  if (amount <= 1_000) return 30;
  const first = Math.min(amount, 100_000) - 1_000;
  return Math.min(5_000, cents(30 + first * 0.01 + Math.max(0, amount - 100_000) * 0.005));
}

/** Paid by the debtor once it has come in. */
function enforcementFee(amount: number): number {
  const bands = [
    [10_000, 500_000, 0.015],
    [500_000, 5_000_000, 0.01],
    [5_000_000, 10_000_000, 0.005],
    [10_000_000, Infinity, 0.001],
  ] as const;
  // A band that the sum does not reach would come out negative and is held at zero, so no early
  // stop is needed. For 800,000 the parts are 7,350 and 3,000, which with the flat 50 make 10,400.
  const part = ([from, to, rate]: (typeof bands)[number]) =>
    Math.max(0, Math.min(amount, to) - from) * rate;
  return cents(50 + bands.reduce((sum, band) => sum + part(band), 0));
}

export const litigationFee: Scene = {
  kinds: ['legal'],
  words: '诉讼费 受理费 执行费 起诉 打官司 诉讼 保全 标的 立案',
  answer({ text }) {
    // A figure behind a word such as 标的 or 欠款 is preferred; any figure before 元 is taken only if
    // there is none.
    const stated =
      amountAfter(text, ['标的', '金额', '欠款', '货款', '欠', '起诉']) ?? amountBefore(text, '元');
    const amount = stated ?? 800_000;
    const { parts, total } = courtFee(amount);
    return prose`${stated ? '' : '你没有写标的额，先按一个例子演算。'}标的 ${yuan(amount, 0)}，**案件受理费 ${yuan(total)}**；适用简易程序或者调解结案的减半，为 ${yuan(cents(total / 2))}。

| 分段 | 计算 | 费用 |
|---|---|---:|
${parts.map(({ name, sum, fee }) => `| ${name} | ${sum} | ${yuan(fee)} |`).join('\n')}
| **合计** | | **${yuan(total)}** |

如果同时申请财产保全，另交 ${yuan(preservationFee(amount))}（最多 5,000 元）。申请执行不用预交，执行到位后由被执行人负担 ${yuan(enforcementFee(amount))}。律师费另按委托合同。

- 费用由原告先预交，最后由败诉方负担，部分胜诉的按比例分担。
- 普通债权的诉讼时效是三年。对方还过款、签过对账单，或者你催收过，时效从那时重新计算。
- 先查对方名下有没有可以执行的财产，再决定要不要保全；保全通常需要提供担保。`;
  },
  sources: [
    {
      title: '诉讼费用交纳办法 第十三条、第十四条',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.97,
      retrieval_method: 'rule',
    },
    {
      title: '中华人民共和国民法典 第一百八十八条、第一百九十五条',
      authority: '全国人民代表大会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.88,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.96,
};
