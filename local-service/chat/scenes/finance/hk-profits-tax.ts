/*
 * Calculates Hong Kong profits tax in two tiers and doubles it for the first bill, which includes
 * an equal provisional payment. The reply is in traditional characters, but the labels searched
 * for cover both scripts.
 */
import { amountAfter } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const FIRST = 2_000_000;
const hkd = (amount: number) => `HK$${amount.toLocaleString('en-US')}`;

export const hkProfitsTax: Scene = {
  kinds: ['finance'],
  words: '利得稅 利得税 香港 兩級制 两级制 暫繳稅 暂缴税 評稅',
  reckons: true,
  answer({ text }) {
    const stated = amountAfter(text, ['利潤', '利润', '盈利', '溢利', '賺了?', '赚了?']);
    const profit = stated ?? 5_000_000;
    // Each rate applies only to its own slice, so crossing the limit causes no jump. The example
    // of 5,000,000 gives 165,000 + 495,000 = 660,000, and a first bill of 1,320,000.
    const low = Math.round(Math.min(profit, FIRST) * 0.0825);
    const high = Math.round(Math.max(0, profit - FIRST) * 0.165);
    return prose`${stated === undefined ? '你沒有寫利潤，以下舉例計算。' : ''}應評稅利潤 ${hkd(profit)}，**按兩級制利得稅為 ${hkd(low + high)}**；首次報稅連同同額暫繳稅，要準備 ${hkd((low + high) * 2)}。

| 級別 | 計算 | 稅款 |
|---|---|---:|
| 首 HK$2,000,000 | ${hkd(Math.min(profit, FIRST))} × 8.25% | ${hkd(low)} |
| 其餘利潤 | ${hkd(Math.max(0, profit - FIRST))} × 16.5% | ${hkd(high)} |
| **合計** | | **${hkd(low + high)}** |

暫繳稅按上年度利潤預收，可抵銷下年度稅款，一般分兩期：先繳 75%，三個月後再繳 25%。預計利潤少於上年度九成的，可在繳款期前 28 日申請緩繳。

以上按有限公司計算，未計當年度的一次性寬減。集團內有關連實體的，只可由其中一間選用兩級制，其他公司一律按 16.5%。

**報稅前要準備**

1. 經審計的財務報表及利得稅計算表
2. 離岸收入的合約、談判及履約地點證明；申索離岸免稅時，稅務局多會逐筆查問
3. 與內地關連公司的交易，核對轉移定價文件是否需要編製`;
  },
  sources: [
    {
      title: '《稅務條例》（第 112 章）',
      authority: '香港特別行政區',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.92,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.9,
  traditional: true,
};
