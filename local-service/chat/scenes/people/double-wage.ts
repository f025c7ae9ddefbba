/*
 * Computes the extra wages owed for work without a written contract from the monthly wage and the
 * months worked. If either is missing, the opening gives the formula and asks for them. The rules
 * and the list of evidence follow in both cases.
 */
import { amountAfter, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { courtRule, law } from '../legal/sources.ts';

/** The first month is free, and after a year there is a contract without end. */
const MOST = 11;

export const doubleWage: Scene = {
  kinds: ['legal', 'hr'],
  words: '双倍工资 二倍工资 没签劳动合同 未签劳动合同 没有签劳动合同 没签合同 未签合同',
  answer({ text }) {
    const salary = amountAfter(text, ['月薪', '月工资', '工资', '薪资']);
    const worked = monthsIn(text);
    // 7 months worked count as 6, so 9,500 a month gives 57,000. From 12 months on the count stays
    // at 11, and it never drops below 0.
    const months = Math.max(0, Math.min(MOST, (worked ?? 0) - 1));
    const sum =
      salary && worked
        ? `**二倍工资差额是 ${yuan(salary * months)}**（${yuan(salary)} × ${months} 个月）。`
        : '**二倍工资差额 = 月工资 × 没签合同的月数，第一个月不算，最多 11 个月。** 告诉我月工资和工作了多久，我算出金额。';
    return prose`${sum}

- 从用工满一个月的次日开始算，到补签合同的前一天或者满一年为止。${worked ? `干了 ${worked} 个月，能算的是 ${months} 个月。` : ''}
- 不满一个月的部分，按实际工作日折算。
- 满一年还没签的，视为已经订立无固定期限劳动合同，不再继续计算二倍工资。
- 仲裁时效一年。各地对起算点的做法不同，越早申请，能保住的月份越多。

**证据**：工资流水、社保记录、工牌和考勤、入职时的聊天。公司说“是员工不肯签”的，要由公司证明。`;
  },
  sources: [
    law('中华人民共和国劳动合同法 第十条、第八十二条', 0.97),
    courtRule('关于审理劳动争议案件适用法律问题的解释（二） 第六条、第七条'),
  ],
  confidence: 0.94,
};
