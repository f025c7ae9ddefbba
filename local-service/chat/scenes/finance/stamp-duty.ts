/*
 * Answers questions on stamp duty by picking a tax item from the words of the question and
 * multiplying its rate by the amount named there. The table is searched from the top, so the order
 * of its rows decides which item a mixed question gets. The reply shows the tax, its half for
 * small businesses and the calculation, while the list of rates in its text is written out by hand
 * and has to be kept in step with the table.
 */
import { cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** 《印花税法》税目税率表 */
const RATES: [words: RegExp, name: string, rate: number][] = [
  [/租赁|租房|房租/, '租赁合同', 0.001],
  [/借款|贷款/, '借款合同', 0.00005],
  [/保管|仓储/, '保管、仓储合同', 0.001],
  [/财产保险/, '财产保险合同', 0.001],
  [/账簿|实收资本|注册资本|资本公积/, '营业账簿', 0.00025],
  [/股权转让|房屋转让|土地使用权/, '产权转移书据', 0.0005],
  [/承揽|加工/, '承揽合同', 0.0003],
  [/工程|施工/, '建设工程合同', 0.0003],
  [/运输/, '运输合同', 0.0003],
  [/技术/, '技术合同', 0.0003],
  [/./, '买卖合同', 0.0003],
];

export const stampDuty: Scene = {
  kinds: ['finance'],
  words: '印花税 贴花',
  reckons: true,
  answer({ text }) {
    // Without an amount the sum is worked on 1,000,000, and the reply says that this is an
    // example.
    const stated = firstAmount(text);
    const amount = stated ?? 1_000_000;
    // The first matching row wins: a question with both 租房 and 技术 is taxed as a lease. The last
    // pattern accepts any character, so it has to stay last; it makes a sale the default, where
    // 1,000,000 × 0.0003 gives 300.
    const [, name, rate] = RATES.find(([words]) => words.test(text))!;
    const tax = cents(amount * rate);
    // Capital that is not paid in bears no tax, so this returns before the usual reply. It uses
    // the rate for account books directly, because 认缴 alone does not select that row.
    if (/没实缴|未实缴|没有实缴|认缴/.test(text))
      return `**没有实缴的部分不缴印花税。** 营业账簿按实收资本和资本公积计税，实缴到账的当年再按 0.025% 缴：${yuan(amount)} 全部到账时是 ${yuan(cents(amount * 0.00025))}，小微企业减半。`;
    // Four decimals keep the smallest rate visible, 0.00005 becoming 0.005%, and Number drops the
    // trailing zeros, so 0.0300 is shown as 0.03.
    const share = `${Number((rate * 100).toFixed(4))}%`;
    return prose`${stated ? '' : `你没有写金额，下面用 ${yuan(amount)} 举例。`}**${name} ${yuan(amount)}，印花税 ${yuan(tax)}**；小规模纳税人、小型微利企业和个体工商户减半，缴 ${yuan(cents(tax / 2))}。

> ${yuan(amount)} × ${share} = ${yuan(tax)}

| 税目 | 税率 |
|---|---:|
| 买卖、承揽、建设工程、运输、技术合同 | 0.03% |
| 租赁、保管、仓储、财产保险合同 | 0.1% |
| 借款合同 | 0.005% |
| 股权、房屋和土地使用权转让书据 | 0.05% |
| 营业账簿（实收资本和资本公积） | 0.025% |

- 合同列明不含税价的，按不含税价计算；没有分开列明的，按全额计算。
- 双方都要缴。电子合同也要缴；个人在网店下的订单免税。
- 减半执行到 2027 年底。`;
  },
  sources: [
    {
      title: '中华人民共和国印花税法 附：印花税税目税率表',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.96,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.95,
};
