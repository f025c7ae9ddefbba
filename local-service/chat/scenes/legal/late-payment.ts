/*
 * Helps a creditor with an overdue payment, either with a draft of a lawyer's letter or with
 * advice on the agreed penalty. Debt, days overdue and daily rate are read from the question. When
 * both debt and days are known, a table sets the agreed penalty beside what a court would grant.
 * Rates are in percent throughout, daily for the contract and yearly for the LPR, so the formulas
 * divide by 100 or by 36,500. The reader for daily rates also serves the contract review.
 */
import { amountAfter, amountBefore, cents, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Question, type Scene } from '#local-service/chat/scene.ts';
import { courtRule, law } from './sources.ts';

/** An example; the real one is published every month. */
const LPR = 3;

/**
 * The divisor is 365 days times 100, as the rate is in percent. 100,000 at 4.5% for 90 days comes
 * to about 1,109.59.
 */
const interest = (owed: number, yearlyPercent: number, days: number) =>
  cents((owed * yearlyPercent * days) / 36_500);

/** "日千分之三", "每日 0.5‰", "每天 1%": percent for a day. */
export function dailyRate(text: string): number | undefined {
  const found =
    /(?:每(?:逾期|延迟)一[日天]|[每按][日天]|(?<!\d)日(?=\s*[\d百千万]))[^。；\n]{0,16}?(?:(百|千|万)分之([一二三四五六七八九十\d.]+)|([\d.]+)\s*([%‰]))/.exec(
      text,
    );
  if (!found) return undefined;
  const [, parts, share = '', figure, sign] = found;
  // ‰ is a tenth of %, so 0.5‰ is returned as 0.05.
  if (figure) return sign === '%' ? Number(figure) : Number(figure) / 10;
  // Number gives NaN for a Chinese numeral, and its place in the string is then its value: 三
  // stands at index 3.
  const number = Number(share) || '零一二三四五六七八九十'.indexOf(share);
  // Brings hundredths, thousandths and ten-thousandths to percent: 千分之三 is 3 / 10 = 0.3, 万分之五 is 5
  // / 100 = 0.05.
  return number / { 百: 1, 千: 10, 万: 100 }[parts!]!;
}

function read({ text }: Question) {
  const owed = amountAfter(text, ['拖欠货款', '货款', '欠款', '拖欠', '欠了?', '尾款', '租金']);
  const months = monthsIn(text);
  // Days named in the question win. Otherwise a month counts as 30 days, so three months are 90;
  // with neither, days stays undefined and no table is made.
  const days = amountBefore(text, '[天日]') ?? (months && months * 30);
  return { owed, days, rate: dailyRate(text) };
}

/**
 * Usable with nothing known: a missing debt leaves a blank to fill in, and missing days drop the
 * phrase about the delay.
 */
const letter = (owed: number | undefined, days: number | undefined) => prose`
> **律师函**
>
> ＿＿＿＿公司：
>
> ＿＿律师事务所接受＿＿＿＿公司的委托，就贵司拖欠货款一事致函如下：
>
> 一、双方于＿＿年＿月＿日签订《买卖合同》，委托人已经按约交货，贵司签收无异议。
>
> 二、贵司至今尚欠货款 ${owed ? yuan(owed) : '＿＿＿＿元'}${days ? `，已逾期约 ${days} 天` : ''}。
>
> 三、请贵司在收到本函之日起 **7 日内** 付清上述货款及逾期付款损失。逾期不付，委托人将依法提起诉讼并申请财产保全，由此产生的诉讼费、保全费等由贵司承担。
>
> ＿＿律师事务所　律师：＿＿＿　＿＿年＿月＿日`;

/**
 * The contract's row appears only if a rate was found. For 100,000 over 90 days, 0.3% a day gives
 * 27,000, against about 2,958.90 at four times an LPR of 3%. That gap is what the reply is meant
 * to show.
 */
const penalty = (owed: number, days: number, rate: number | undefined) => prose`
| ${yuan(owed)}，逾期 ${days} 天 | 计算 | 金额 |
|---|---|---:|
${rate ? `| 按合同约定 | 每日 ${rate}%（年化 ${cents(rate * 365)}%） | ${yuan(cents((owed * rate * days) / 100))} |\n` : ''}| 没有约定时，买卖合同的逾期损失 | LPR × 1.5 = 年 ${LPR * 1.5}% | ${yuan(interest(owed, LPR * 1.5, days))} |
| 约定过高时，法院常见的上限 | LPR × 4 = 年 ${LPR * 4}% | ${yuan(interest(owed, LPR * 4, days))} |

一年期 LPR 先按 ${LPR}% 演算，正式计算时换成违约当时公布的数字。`;

export const latePayment: Scene = {
  kinds: ['legal'],
  words: '律师函 催款 拖欠货款 逾期 违约金 违约金过高 滞纳金 日千分之',
  answer(question) {
    const { owed, days, rate } = read(question);
    const wantsLetter = /律师函|催款函|催告函/.test(question.text);
    // Opening, figures and closing advice are separate paragraphs. The letter changes the first
    // and the last, while the table depends on debt and days alone, so a letter can come with a
    // table too.
    return [
      wantsLetter
        ? `**律师函初稿如下，空格处补上合同和送货信息，经办律师核对后盖章寄出：**\n\n${letter(owed, days)}`
        : '**约定的违约金可以主张，但对方可以请求调低：超过实际损失 30% 的，一般会被认定为过高。**',
      owed && days
        ? penalty(owed, days, rate)
        : '告诉我欠款金额和逾期天数，我把约定的违约金和法院可能支持的金额都算出来。',
      wantsLetter
        ? '寄 EMS 并在面单写明“律师函（催收货款）”，保留签收记录：函件到达对方，诉讼时效重新计算。'
        : '要守住违约金，准备好实际损失的证据：贷款利息、向下游赔付的记录、另行采购的差价。',
    ].join('\n\n');
  },
  sources: [
    law('中华人民共和国民法典 第五百七十九条、第五百八十五条'),
    courtRule('关于适用民法典合同编通则若干问题的解释 第六十五条'),
    courtRule('关于审理买卖合同纠纷案件适用法律问题的解释 第十八条', 0.87),
  ],
  confidence: 0.89,
};
