/*
 * Sets audit materiality from a benchmark amount in the question and derives the two lower
 * thresholds from it.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/**
 * Order is priority, and the first entry is also the fallback. Each `share` is the lower end of
 * the `range` printed beside it.
 */
const BENCHMARKS: [words: string[], name: string, share: number, range: string][] = [
  [['税前利润', '利润总额', '利润'], '税前利润', 0.05, '5%—10%'],
  [['营业收入', '收入'], '营业收入', 0.005, '0.5%—1%'],
  [['总资产', '资产总额'], '总资产', 0.005, '0.5%—1%'],
  [['净资产'], '净资产', 0.01, '1%—2%'],
];

export const materiality: Scene = {
  kinds: ['finance'],
  words: '重要性水平 整体重要性 实际执行的重要性 明显微小错报',
  reckons: true,
  answer({ text }) {
    // The first benchmark with an amount wins: where both profit and revenue are given, profit is
    // used.
    const found = BENCHMARKS.find(([words]) => amountAfter(text, words) !== undefined);
    const [words, name, share] = found ?? BENCHMARKS[0]!;
    const base = amountAfter(text, words) ?? 5_000_000;
    // Without any amount 5% of 5,000,000 gives 250,000; the table then shows 187,500 for
    // performance materiality and 12,500 for trivial misstatements.
    const whole = cents(base * share);
    return prose`${found ? '' : `你没有写基准金额，下面用税前利润 ${yuan(base)} 举例。`}**整体重要性定 ${yuan(whole)}**：${name} ${yuan(base)} 的 ${cents(share * 100)}%。

| 层次 | 计算 | 金额 |
|---|---|---:|
| 财务报表整体 | ${yuan(base)} × ${cents(share * 100)}% | ${yuan(whole)} |
| 实际执行 | × 75% | ${yuan(cents(whole * 0.75))} |
| 明显微小错报 | × 5% | ${yuan(cents(whole * 0.05))} |

**底稿里要写清为什么这样定**

- 盈利稳定的企业用税前利润，微利、亏损或利润大起大落的改用收入或总资产。
- 首次承接、往年调整多、内控弱的，实际执行的重要性取 50%。
- 审计中利润有大的调整，重新计算一遍。

| 基准 | 常用比例 |
|---|---|
${BENCHMARKS.map(([, label, , range]) => `| ${label} | ${range} |`).join('\n')}`;
  },
  sources: [
    {
      title: '中国注册会计师审计准则第 1221 号——计划和执行审计工作时的重要性',
      authority: '财政部',
      source_type: 'standard',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.9,
};
