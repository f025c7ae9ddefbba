/*
 * Answers questions about advertising wording. A verdict on the words found in the question comes
 * first, followed by a fixed table of rewrites and a weekly content plan. The verdict is the part
 * that varies: termsIn picks out the terms, and each finding becomes a paragraph of its own.
 */
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { termsIn } from '../selling/ad-terms.ts';

/** Begins with the words that were asked about, if there are any. */
function verdict(text: string): string {
  // A finding joins the terms that share one reason and one law, so a single paragraph can name
  // several words. With no finding, the general advice stands in.
  const found = termsIn(text);
  if (found.length === 0) return '发布前先把极限词改掉。';
  return found
    .map(({ terms, why, law }) => `**「${terms.join('」「')}」不要写**：${why}（${law}）。`)
    .join('\n\n');
}

export const adWords: Scene = {
  kinds: ['growth', 'cs', 'legal'],
  words:
    '广告 极限词 违禁词 文案 种草 小红书 抖音 标题 营销 内容 投放 获客 详情页 合规检查 最低价 最高级 国家级 顶级 第一品牌',
  answer: ({ text }) => prose`
${verdict(text)}

《广告法》第九条禁止使用“国家级”“最高级”“最佳”等用语，违反的对广告主罚款 20 万元以上 100 万元以下。

| 原来的写法 | 问题 | 改成 |
|---|---|---|
| 全网最低价 | 绝对化，也很难证明 | 本店近 30 天最低价 |
| 行业第一品牌 | 绝对化 | 服务过 320 家门店 |
| 三天见效 | 保证效果 | 多数用户在两周内反馈有改善 |
| 顶级专家团队 | 绝对化 | 8 位执业十年以上的律师 |

数据要能拿出来源；引用的调查要写明出处、时间和样本。

**一周的内容可以这样排**

| 周一 | 周三 | 周五 |
|---|---|---|
| 客户常问的一个问题 | 一个做完的案例 | 本周的政策变化 |

标题先写具体的人和具体的结果，比如“开了三家店，才知道这项费用可以退”。每篇只讲一件事，结尾只放一个行动。
  `,
  sources: [
    {
      title: '中华人民共和国广告法 第九条、第五十七条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.82,
};
