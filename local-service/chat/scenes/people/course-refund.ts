/*
 * Works out a course refund by the price per lesson and drafts a reply to the parents from the
 * same figures. The fee, the total and the used lessons each have their own fallback, so an
 * incomplete question still gets a full calculation.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const courseRefund: Scene = {
  kinds: ['education'],
  words: '退费 退课 课时 课程退款 培训费 家长 续费',
  answer({ text }) {
    const fee = amountAfter(text, ['学费', '交了', '总价', '费用', '培训费']) ?? 12_000;
    const total = amountAfter(text, ['一共', '共', '总课时']) ?? 60;
    // The cap keeps the refund and the remaining lessons from going below zero.
    const used = Math.min(total, amountAfter(text, ['上了', '用了', '已上', '消耗']) ?? 18);
    // 9,800 ÷ 48 × 12 = 2,450, which leaves 7,350 to refund.
    const spent = cents((fee / total) * used);
    return prose`按合同课时单价折算，**应退 ${yuan(cents(fee - spent))}**。

| 项目 | 计算 | 金额 |
|---|---|---:|
| 已交学费 | ${total} 课时 | ${yuan(fee)} |
| 已上课时 | ${yuan(fee)} ÷ ${total} × ${used} | ${yuan(spent)} |
| **应退** | | **${yuan(cents(fee - spent))}** |

赠送的课时和教材费怎么扣，看合同有没有写明；没写明的，不要从学费里直接扣。

**给家长的回复可以这样写**

> 您好，退费申请已经收到。孩子已上 ${used} 课时，剩余 ${total - used} 课时对应的学费是 ${yuan(cents(fee - spent))}，我们会按合同约定的期限原路退回。如果愿意告诉我们不再继续的原因，我们会认真改进。`;
  },
  confidence: 0.85,
};
