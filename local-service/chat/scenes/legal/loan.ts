/*
 * Advises someone who lent money and wants it back, going by the sum lent, whether there is a
 * written note, and how long ago it was. The note changes the opening, and the age adds a warning
 * about time limits. A known sum adds the court fee, taken from the same scale as the scene on
 * litigation costs.
 */
import { amountAfter, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { courtRule, law } from './sources.ts';
import { courtFee } from './litigation-fee.ts';

export const loan: Scene = {
  kinds: ['legal'],
  words: '民间借贷 借条 欠条 欠我钱 借款 借出 借给 借钱 转账记录',
  answer({ text }) {
    const lent = amountAfter(text, ['借出去?了?', '借给', '借款', '借了', '转账']);
    // The lookbehind keeps 没有借条 from counting as a note. At most three characters may stand
    // between verb and note, as in 写了一张借条.
    const signed = /(?<!没)(?:有|写了|打了|签了)[^，。]{0,3}[借欠]条/.test(text);
    // 36 months are the three years of the limitation period. With no time given it counts as 0,
    // and the warning is left out.
    const isOld = (monthsIn(text) ?? 0) >= 36;
    // The fee is worked out only when a sum was found: 50,000 costs 50 + 40,000 × 2.5% = 1,050.
    // Otherwise the reply asks for the sum.
    return prose`**${signed ? '能起诉，有借条再配上转账记录，证据就齐了。' : '能起诉，有转账记录就有了基础；胜负多半看对方怎么抗辩。'}**${isOld ? '先查时效：写了还款日的，从那天起三年；中间催过或者还过一部分的重新算；没写还款日的，随时可以要。' : ''}对方不认账时，举证分三步走：

| 步骤 | 谁来证明 | 证明什么 |
|---|---|---|
| 1 | 你 | 钱确实转给了对方：银行回单、账户实名 |
| 2 | 对方 | 如果他说这笔钱是还旧账、货款或者赠与，要拿出证据 |
| 3 | 你 | 对方拿出证据以后，你还要证明双方是借贷关系 |

**起诉前补这些证据**

1. 发消息对账：写明“你某月某日向我借的某某元，什么时候还”，对方只要认可就补上了借条。
2. 找出转账备注、借钱时的聊天和录音、对方付过利息或者还过一部分的记录。
3. 夫妻一方借的，看钱有没有用于共同生活，决定是否一起起诉。

**利息**：没有约定利息的视为没有利息，逾期后可以按一年期 LPR 要资金占用费；约定的利率最高支持到合同成立时一年期 LPR 的四倍。

${lent ? `标的 ${yuan(lent, 0)}，案件受理费 ${yuan(courtFee(lent).total)}，适用简易程序减半。` : '把借款金额告诉我，我再算受理费和利息。'}`;
  },
  sources: [
    courtRule('关于审理民间借贷案件适用法律若干问题的规定 第十六条、第二十五条、第二十八条', 0.96),
    law('中华人民共和国民法典 第六百七十九条、第六百八十条', 0.91),
  ],
  confidence: 0.9,
};
