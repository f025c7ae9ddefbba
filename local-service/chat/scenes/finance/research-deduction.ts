/*
 * Shows how much corporate tax the extra deduction for research spending saves at three tax rates,
 * followed by the conditions for claiming it.
 */
import { amountAfter, cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const researchDeduction: Scene = {
  kinds: ['finance'],
  words: '研发投入 研发费用 研发支出 加计扣除 研发加计 a107012',
  answer({ text }) {
    // An amount next to a research label is preferred over the first amount in the text.
    const stated =
      amountAfter(text, ['研发投入', '研发费用', '研发支出', '研发']) ?? firstAmount(text);
    const spent = stated ?? 1_000_000;
    // The extra deduction equals the spending itself, so the saving is simply spending times rate:
    // 1,000,000 saves 250,000 at 25%.
    const saved = (rate: number) => yuan(cents(spent * rate));
    return prose`${stated ? '' : `你没有写金额，下面用 ${yuan(spent)} 举例。`}研发费用 ${yuan(spent)} 全部合规的话，**再加计扣除 ${yuan(spent)}，按 25% 税率少缴 ${saved(0.25)}**。

| 企业 | 税率 | 少缴的所得税 |
|---|---:|---:|
| 一般企业 | 25% | ${saved(0.25)} |
| 高新技术企业 | 15% | ${saved(0.15)} |
| 小型微利企业 | 实际 5% | ${saved(0.05)} |

利润不够扣的，变成亏损结转以后年度，当年省不到这么多。

**能不能扣，先过这几关**

1. 批发零售、住宿餐饮、租赁和商务服务、房地产、娱乐业和烟草制造业不适用。
2. 每个项目有立项决议，研发人员兼做别的，按工时分摊。
3. 差旅、会议等其他相关费用不超过可加计总额的 10%；委托境内研发按实际发生额的 80% 计入。
4. 汇算清缴填 A107012，辅助账和立项文件留存十年。`;
  },
  sources: [
    {
      title: '关于进一步完善研发费用税前加计扣除政策的公告（2023 年第 7 号）',
      authority: '财政部、税务总局',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.93,
};
