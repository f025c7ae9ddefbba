/*
 * Quotes a commission rate from monthly sales, staff cost and return rate. Each of these that the
 * question lacks gets a default, and the answer lists the defaults it used, so the reader can see
 * what the quote rests on.
 */
import { amountAfter, cents, percent, shareOf, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const COST = 30_000;
const RETURNED = 0.15;

export const commissionQuote: Scene = {
  kinds: ['sales', 'finance', 'cs', 'growth'],
  words: '报几个点 收几个点 佣金报 几个点 才不亏 接不接 新品牌 找我们代运营',
  answer({ text }) {
    const stated = amountAfter(text, ['卖了?', 'gmv', '销售额', '月销', '流水']);
    const sold = stated ?? 800_000;
    const told = amountAfter(text, ['人力', '成本', '工资']);
    const cost = told ?? COST;
    const returned = shareOf(text, ['退货率?', '退款率?']);
    const net = cents(sold * (1 - (returned ?? RETURNED)));
    const least = cost / net;
    // Multiples of the break-even rate, rounded up to the next half percent so that no offer falls
    // below it. 30,000 ÷ 680,000 = 4.41% gives 4.5%, 6%, 7% and 9%; the answer recommends the
    // third.
    const offers = [1, 1.25, 1.5, 2].map((times) => Math.ceil(least * times * 200) / 200);
    const assumed = [
      stated === undefined && `每月成交 ${yuan(sold, 0)}`,
      told === undefined && `每月投入的人力 ${yuan(cost, 0)}`,
      returned === undefined && `退货率 ${percent(RETURNED)}`,
    ].filter(Boolean);
    return prose`**低于 ${percent(least)} 就亏，建议报 ${percent(offers[2]!)}，再加每月保底。**${assumed.length > 0 ? `\n\n你没有写的，先按这样算：${assumed.join('，')}。` : ''}

盈亏点 = 每月成本 ÷ 扣掉退货的成交额 = ${yuan(cost)} ÷ ${yuan(net)}

| 佣金 | 每月收 | 扣掉人力 |
|---:|---:|---:|
${offers.map((rate) => `| ${percent(rate)} | ${yuan(cents(net * rate))} | ${yuan(cents(net * rate - cost))} |`).join('\n')}

**签之前要谈下来的**

1. 每月保底服务费，至少够付专职客服的工资。
2. 佣金基数只扣退款，不扣平台券和达人佣金。
3. 投放费由品牌方直接充值，不要代垫。
4. 提前解约要结清当月，并留 30 天交接。`;
  },
  confidence: 0.84,
};
