/*
 * Calculates straight-line monthly depreciation from the cost, useful life and residual rate found
 * in the question, with defaults for whatever is not stated.
 */
import { cents, firstAmount, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const depreciation: Scene = {
  kinds: ['finance'],
  words: '折旧 残值 固定资产 使用年限 直线法 摊销',
  reckons: true,
  answer({ text }) {
    // Kept apart from `cost`, so that the answer can say when its cost is only an example.
    const stated = firstAmount(text);
    const cost = stated ?? 60_000;
    const months = monthsIn(text) ?? 60;
    // Reads the rate on either side of the word, as in 残值率 5% or 5% 的残值; hence the two groups.
    const left = /残值[^\d%]{0,6}(\d+(?:\.\d+)?)\s*%|(\d+(?:\.\d+)?)\s*%[^\d]{0,3}残值/.exec(text);
    const rest = Number(left?.[1] ?? left?.[2] ?? (/无残值|没有残值|残值\s*0/.test(text) ? 0 : 5));
    // With the defaults 60,000 less 5% leaves 57,000, which over 60 months is 950 a month.
    const base = cents(cost * (1 - rest / 100));
    return prose`${stated ? '' : `你没有写原值，下面用 ${yuan(cost)} 举例。`}**每月折旧 ${yuan(cents(base / months))}**（直线法，${months} 个月，残值率 ${rest}%）。

| 项目 | 计算 | 金额 |
|---|---|---:|
| 应计折旧总额 | ${yuan(cost)} × (1 − ${rest}%) | ${yuan(base)} |
| **每月折旧** | ${yuan(base)} ÷ ${months} | **${yuan(cents(base / months))}** |

当月增加的固定资产，从次月开始提；当月减少的，当月照提。最后一个月用余额倒挤，尾差不留在账上。

**税法规定的最低年限**：房屋 20 年，机器设备 10 年，器具和家具 5 年，运输工具 4 年，电子设备 3 年。单价不超过 500 万元的设备、器具可以一次性税前扣除，执行到 2027 年底；账上仍按月提折旧。`;
  },
  sources: [
    {
      title: '企业所得税法实施条例 第五十九条、第六十条',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.93,
};
