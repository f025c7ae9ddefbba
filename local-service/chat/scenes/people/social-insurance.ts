/*
 * Estimates what an employer pays each month on a contribution base, as a low and a high figure.
 * SHARES drives both the table rows and the two totals. The pension amount in the opening uses its
 * own 0.16, which has to be kept in step with the first row. Without a base in the question, 6,000
 * is used and the answer says so.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** Only the pension has one rate everywhere; the other rates are set by each city. */
const SHARES: [name: string, from: number, to: number, own: string][] = [
  ['养老保险', 0.16, 0.16, '8%'],
  ['医疗保险（含生育）', 0.05, 0.1, '2% 左右'],
  ['失业保险', 0.005, 0.008, '0.2%—0.5%'],
  ['工伤保险', 0.002, 0.019, '不用交'],
  ['住房公积金', 0.05, 0.12, '和单位一样'],
];

/**
 * Equal ends are written once, so the pension shows one value instead of a range.
 */
const span = (from: number, to: number, write: (value: number) => string) =>
  from === to ? write(from) : `${write(from)}—${write(to)}`;

export const socialInsurance: Scene = {
  kinds: ['hr', 'finance'],
  words:
    '交社保 缴社保 社保基数 缴费基数 社保比例 公积金比例 缴费比例 缴纳比例 公司出多少 单位出多少 单位承担 单位和个人 各交多少',
  answer({ text }) {
    const stated = amountAfter(text, ['基数', '工资', '月薪']);
    const base = stated ?? 6_000;
    const part = (share: number) => yuan(cents(base * share));
    // `end` is a column of SHARES: 1 adds the low rates, 2 the high ones. On 6,000 that is 26.7 %
    // = 1,602 and 40.7 % = 2,442.
    const total = (end: 1 | 2) => cents(SHARES.reduce((sum, row) => sum + base * row[end], 0));
    return prose`${stated === undefined ? `你没有写基数，下面用 ${yuan(base, 0)} 举例。` : ''}**基数 ${yuan(base)}，公司每月大约出 ${yuan(total(1), 0)} 到 ${yuan(total(2), 0)}**，其中养老保险 ${part(0.16)} 是全国统一的。我手上没有各城市当年的比例，下面给的是常见范围。

| 项目 | 单位比例 | 单位每月 | 个人 |
|---|---|---:|---|
${SHARES.map(([name, from, to, own]) => `| ${name} | ${span(from, to, (share) => `${cents(share * 100)}%`)} | ${span(from, to, part)} | ${own} |`).join('\n')}

- 基数按上年度月平均工资申报，低于当地下限的按下限交。${yuan(base, 0)} 有没有低于下限，查当地社保局每年 7 月前后公布的数。
- 准确的比例在电子税务局的“社保费申报”里能看到。
- 按最低基数申报、实际工资更高的，员工投诉后要补缴，还要加滞纳金。`;
  },
  sources: [
    {
      title: '降低社会保险费率综合方案（国办发〔2019〕13 号）',
      authority: '国务院办公厅',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.88,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.76,
};
