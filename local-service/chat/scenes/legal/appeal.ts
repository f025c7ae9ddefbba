/*
 * Tells how long a party has to appeal or sue after receiving a judgment, ruling or arbitral
 * award. The kind of paper found in the question sets the days and the step, and a date of
 * receipt, if there is one, is turned into the last day. Weekends are reckoned here; for public
 * holidays the reply only states the rule.
 */
import { dayIn, dayName, daysLater } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { law } from './sources.ts';

/**
 * Searched from the top, so a question with both 裁定 and 判决 gets the ten days. The answer falls
 * back on the third entry by its index, so a new entry must not displace it.
 */
const DEADLINES = [
  { paper: '仲裁裁决', days: 15, step: '向法院起诉' },
  { paper: '裁定', days: 10, step: '上诉' },
  { paper: '判决', days: 15, step: '上诉' },
];

/** A last day on a weekend moves to the Monday after it. */
function lastDay(served: number, days: number): number {
  // Adding the days to the date of receipt already leaves that day out of the count, as the period
  // starts on the next one.
  const day = daysLater(served, days);
  const weekday = new Date(day).getUTCDay();
  // Saturday (6) moves by two days, Sunday (0) by one, other days by none. Papers received on a
  // Friday with 15 days to go run out on a Saturday, and so on the Monday, 17 days after receipt.
  return daysLater(day, { 6: 2, 0: 1 }[weekday] ?? 0);
}

export const appeal: Scene = {
  kinds: ['legal'],
  words: '上诉 上诉期 不服 判决书 裁定书 仲裁裁决 裁决书 一裁终局 几天内',
  answer({ text }) {
    const { paper, days, step } =
      DEADLINES.find((one) => text.includes(one.paper)) ?? DEADLINES[2]!;
    const served = dayIn(text);
    return prose`**收到${paper}书后 ${days} 天内${step}**，从收到的第二天开始数。${
      served === undefined
        ? '告诉我签收的日期，我算出最后一天。'
        : `${dayName(served)}收到，最后一天是 **${dayName(lastDay(served, days))}**；碰上法定节假日，再顺延到节后第一个工作日。`
    }

| 文书 | 期限 | 做什么 |
|---|---|---|
| 一审判决书 | 15 天 | 上诉 |
| 一审裁定书（不予受理、驳回起诉、管辖异议） | 10 天 | 上诉 |
| 劳动仲裁裁决书 | 15 天 | 向基层法院起诉 |
| 一裁终局的劳动裁决 | 劳动者 15 天，单位 30 天 | 劳动者可以起诉；单位只能向中级法院申请撤销 |

- 期限按**送达**算，不按落款日期；电子送达以到达系统的日期为准，到平台上查一次。
- 双方收到的日期不同，各算各的；都没有上诉，判决才生效。
- 不要等到最后一天：上诉状寄出要留邮戳，网上立案要留提交回执。`;
  },
  sources: [
    law('中华人民共和国民事诉讼法 第八十五条、第一百七十一条', 0.97),
    law('劳动争议调解仲裁法 第四十七条至第五十条', 0.94),
  ],
  confidence: 0.95,
};
