/*
 * Tells whether a claim is still within the three years for bringing a suit, and how to prove that
 * a reminder restarted them. A due date in the question gives an exact last day, a number of
 * months only an estimate, and neither leads to a request for the dates. The advice after that
 * verdict is the same in each case.
 */
import { dayIn, dayName, monthsIn, today, yearsLater } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { courtRule, law } from './sources.ts';

/**
 * The replies also say 三年 in words, so changing this number alone would make text and result
 * disagree.
 */
const YEARS = 3;

function verdict(text: string): string {
  const due = dayIn(text);
  if (due !== undefined) {
    // The comparison with today is strict, so a period that ends today still counts as open.
    const end = yearsLater(due, YEARS);
    return `从 ${dayName(due)}到期起算，三年届满日是 **${dayName(end)}**，${end < today() ? '**已经过了**；中间催过款或者对方还过款的，从那天重新算三年。' : '现在还没有过。'}`;
  }
  // Reached only without a date, which is the more exact of the two.
  const months = monthsIn(text);
  if (months === undefined) return '告诉我到期日和每次催款的日期，我算出届满的那一天。';
  // 30 months overdue leave 36 − 30 = 6. At exactly 36 nothing is left, and the claim is reported
  // as expired.
  const left = YEARS * 12 - months;
  return left > 0
    ? `到期已经 ${months} 个月，三年的时效**只剩大约 ${left} 个月**，现在起诉来得及。`
    : `到期已经 ${months} 个月，三年的时效**已经届满**；中间催过款或者对方还过款的，从那天重新算三年。`;
}

export const limitation: Scene = {
  kinds: ['legal'],
  words: '诉讼时效 时效 时效中断 催款 微信上催 催过 还能起诉',
  answer: ({ text }) => prose`${verdict(text)}

**微信催款可以中断时效，但要证明三件事**

1. 收消息的就是对方本人或者公司的经办人：账号实名、手机号、以前的往来。
2. 消息已经到达：对方回过话最好，没回也要保留原手机里的记录，不要只留截图。
3. 内容是在要这一笔钱，写明了金额或者合同。

每中断一次，三年从那时重新计算。对方还过一部分、签过对账单或者答应还款，同样重新计算。

**现在就做**：再发一次书面催款，用 EMS 寄到合同写明的地址，并在面单上写清内容。时效届满后法院照样受理，但对方一旦提出抗辩，请求会被驳回。

劳动争议申请仲裁的时效是一年；在职期间拖欠工资的不受一年限制，离职后要在一年内提出。`,
  sources: [
    law('中华人民共和国民法典 第一百八十八条、第一百九十五条', 0.97),
    courtRule('关于审理民事案件适用诉讼时效制度若干问题的规定 第八条', 0.92),
    law('劳动争议调解仲裁法 第二十七条', 0.85),
  ],
  confidence: 0.93,
};
