/*
 * Works out from a single question whether an ad campaign earned money. When spend or sales can't
 * be read, the answer asks for the figures; otherwise returns come off the sales first, and the
 * ROI, the break-even margin and the profit table all rest on that net figure.
 */
import { amountAfter, cents, percent, shareOf, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const MARGINS = [0.2, 0.3, 0.4, 0.5];

const gain = (net: number, spend: number, margin: number) => {
  const left = cents(net * margin - spend);
  return left < 0 ? `亏 ${yuan(-left)}` : `赚 ${yuan(left)}`;
};

export const campaignRoi: Scene = {
  kinds: ['growth', 'cs', 'sales', 'finance'],
  words:
    'roi 投产比 投入产出 投了 花了 投放 投流 千川 直通车 成交 赚了没有 双十一 双11 618 大促 退货率',
  answer({ text }) {
    const spent = amountAfter(text, ['花了', '投了', '投放', '广告费', '投入', '消耗', '推广费']);
    const sold = amountAfter(text, ['成交额?', '卖了', 'gmv', '销售额', '带来']);
    if (spent === undefined || sold === undefined) {
      return prose`把三个数发给我：**投了多少、成交多少、退货率多少**，我算出扣掉退货的 ROI 和盈亏。

先看两条线：

- ROI = 扣掉退货的成交额 ÷ 投放费用。
- 保本 ROI = 1 ÷ 毛利率。毛利率 40% 的货，ROI 要到 2.5 才不亏；25% 的要到 4。`;
    }
    const returned = shareOf(text, ['退货率?', '退款率?']) ?? 0;
    const margin = shareOf(text, ['毛利率?', '利润率?']);
    const net = cents(sold * (1 - returned));
    // The margin at which gross profit just equals the spend: 120,000 spent on 600,000 sold with
    // 22% returned leaves 468,000 net, hence 25.64%.
    const needed = spent / net;
    // A margin given in the question makes a single row; without one, the rates in MARGINS are set
    // side by side.
    const margins = margin === undefined ? MARGINS : [margin];
    return prose`**扣掉退货，ROI 是 ${cents(net / spent)}**${returned > 0 ? `（没扣退货是 ${cents(sold / spent)}）` : '。你没有写退货率，这里没有扣退货'}。**毛利率高于 ${percent(needed)} 才赚钱。**

| | 计算 | 金额 |
|---|---|---:|
| 净成交 | ${yuan(sold)}${returned > 0 ? ` × (1 − ${percent(returned)})` : ''} | ${yuan(net)} |
| 投放 | | ${yuan(spent)} |

| 毛利率 | 毛利 | 扣掉投放 |
|---:|---:|---:|
${margins.map((share) => `| ${percent(share)} | ${yuan(cents(net * share))} | ${gain(net, spent, share)} |`).join('\n')}

这里还没有算平台扣点、赠品和发货退货的运费，也要从毛利里扣。

**下一场怎么分预算**

1. 按计划分开看：净 ROI 低于 ${cents(1 / (margin ?? 0.4))} 的先停，钱挪给最高的两条。
2. 退货率比店铺平均高出一半的素材，多半是图文和实物不符，先改素材。
3. 预热期的费用也算进这一场，不然 ROI 会虚高。`;
  },
  confidence: 0.86,
};
