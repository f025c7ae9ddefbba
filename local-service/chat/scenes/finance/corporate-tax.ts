/*
 * Compares the tax on a company's yearly profit at the effective 5% for small enterprises with the
 * general 25%. Only the profit is tested here; the limits on staff and assets are listed for the
 * reader to check.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const corporateTax: Scene = {
  kinds: ['finance'],
  words: '企业所得税 所得税 小微企业 小型微利 利润总额 季度预缴',
  reckons: true,
  answer({ text }) {
    const stated = amountAfter(text, ['利润总额', '利润', '应纳税所得额', '盈利', '赚了?']);
    const profit = stated ?? 2_400_000;
    // The limit itself still counts as small. The rate covers the whole profit, so 3,000,000 costs
    // 150,000, but one yuan more costs about 750,000.
    const small = profit <= 3_000_000;
    const tax = cents(profit * (small ? 0.05 : 0.25));
    return prose`${stated === undefined ? '你没有写利润，下面举例计算。' : ''}应纳税所得额 ${yuan(profit)}，**${small ? `符合小型微利条件时缴 ${yuan(tax)}` : `超过 300 万元，按 25% 缴 ${yuan(tax)}`}**。

小型微利企业要同时满足三个条件：

- 年度应纳税所得额不超过 300 万元
- 从业人数不超过 300 人，劳务派遣用工也算在内
- 资产总额不超过 5,000 万元

| 方案 | 税负 | 税额 |
|---|---|---:|
| 小型微利 | 减按 25% 计入所得额，再按 20% 计算，实际 5% | ${small ? yuan(tax) : '不适用'} |
| 一般企业 | 25% | ${yuan(cents(profit * 0.25))} |

临界点要当心：多赚一元，税额会从 15 万元跳到 75 万元。利润接近 300 万元时，年底前先核对暂估成本、应计奖金和坏账，再决定收入确认的时点，但不能把当年的收入故意拖到下一年。

季度预缴按累计利润计算，再减去前几个季度已经预缴的税款；次年 5 月 31 日前汇算清缴。`;
  },
  sources: [
    {
      title: '关于进一步支持小微企业和个体工商户发展有关税费政策的公告（2023 年第 12 号）',
      authority: '财政部、税务总局，执行至 2027 年 12 月 31 日',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.9,
};
