/*
 * Estimates company income tax and stamp duty as a share of revenue, leaving VAT open because it
 * depends on input tax.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const taxBurden: Scene = {
  kinds: ['finance'],
  words: '税负率 整体税负 综合税负 税负测算',
  reckons: true,
  answer({ text }) {
    const stated = amountAfter(text, ['年收入', '收入', '销售额']);
    const sales = stated ?? 10_000_000;
    // Without a stated profit 8% of sales is assumed, even when the sales were given.
    const profit = amountAfter(text, ['利润总额', '利润']) ?? cents(sales * 0.08);
    // Decided by profit alone; the closing lines of the answer name the headcount and asset
    // conditions.
    const small = profit <= 3_000_000;
    const income = cents(profit * (small ? 0.05 : 0.25));
    // Small companies pay half. Sales of 10,000,000 with the assumed profit of 800,000 give 1,500
    // here and 40,000 of income tax.
    const stamp = cents(sales * 0.0003 * (small ? 0.5 : 1));
    const share = (part: number) => `${((part / sales) * 100).toFixed(2)}%`;
    return prose`${stated ? '' : `你没有写收入，下面用收入 ${yuan(sales)}、利润 ${yuan(profit)} 举例。`}**不含增值税，现在能算出的税负率是 ${share(income + stamp)}**；增值税要有进项税额才能算，把全年已缴的增值税发给我就能合计。

| 税种 | 计算 | 税额 | 占收入 |
|---|---|---:|---:|
| 企业所得税 | ${yuan(profit)} × ${small ? '5%（小型微利）' : '25%'} | ${yuan(income)} | ${share(income)} |
| 印花税 | 销售合同 ${yuan(sales)} × 0.03%${small ? ' × 50%' : ''} | ${yuan(stamp)} | ${share(stamp)} |
| 增值税和附加 | （销项 − 进项）× 112% | 待补 | 待补 |

> 税负率 = 全年实际缴纳的税款 ÷ 不含税收入

增值税税负率各行业差别很大，比较时用同行业、同地区、同规模的数字，并且看连续三年的走势；突然变低，先查进项有没有集中抵扣。

小型微利要同时满足：所得额不超过 300 万元、从业人数不超过 300 人、资产总额不超过 5,000 万元。`;
  },
  confidence: 0.84,
};
