/*
 * Answers annual leave questions with the table of days and, if the question gives both a wage and
 * a number of days, the pay still owed for leave not taken. Without either figure the opening
 * stays empty and the rules stand alone.
 */
import { amountAfter, amountBefore, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const annualLeave: Scene = {
  kinds: ['hr', 'legal'],
  words: '年假 年休假 带薪 休假',
  answer({ text }) {
    const wage = amountAfter(text, ['月薪', '月工资', '工资', '薪资']);
    const days = amountBefore(text, '天');
    // A wage of 12,000 and 10 days give 12,000 ÷ 21.75 × 10 × 2 = 11,034.48.
    const due =
      wage && days
        ? `**没休的 ${days} 天还能要 ${yuan(cents((wage / 21.75) * days * 2))}**（${yuan(wage)} ÷ 21.75 × ${days} 天 × 200%）。`
        : '';
    return prose`${due}

天数按累计工作年限算，不是按在本公司的年限：

| 累计工作 | 年休假 |
|---|---:|
| 满 1 年不满 10 年 | 5 天 |
| 满 10 年不满 20 年 | 10 天 |
| 满 20 年 | 15 天 |

公司安排不了、员工也没有书面放弃的，未休的每一天按日工资的 300% 付，其中 100% 已经包含在当月工资里，所以另付 200%。`;
  },
  sources: [
    {
      title: '职工带薪年休假条例 第三条、第五条',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.97,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.97,
};
