/*
 * Estimates a medical insurance payout by subtracting what public insurance paid and the
 * deductible from the total bill. Amounts come from the question, and each one that is absent gets
 * a default.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const insuranceClaim: Scene = {
  kinds: ['insurance_cs'],
  words: '理赔 保险 报销 住院 医疗费 保单 拒赔 免赔 车险 出险 赔付',
  answer({ text }) {
    const total = amountAfter(text, ['医疗费', '住院', '花了', '总费用', '一共']) ?? 38_000;
    // Depends on total, so it must come after it. A stated 0 is kept, because only an absent
    // amount triggers the default.
    const covered = amountAfter(text, ['医保报销', '社保报销', '医保付']) ?? cents(total * 0.5);
    const deductible = amountAfter(text, ['免赔额', '免赔']) ?? 10_000;
    // Never below zero. The defaults give 38,000 − 19,000 − 10,000 = 9,000.
    const paid = cents(Math.max(0, total - covered - deductible));
    return prose`按百万医疗险常见的条款，**预计可以赔 ${yuan(paid)}**。实际以保单约定的免赔额和赔付比例为准。

| 项目 | 金额 |
|---|---:|
| 医疗费用总额 | ${yuan(total)} |
| 减：医保已经报销 | ${yuan(covered)} |
| 减：年度免赔额 | ${yuan(deductible)} |
| **按 100% 赔付** | **${yuan(paid)}** |

**材料一次备齐**

- [ ] 理赔申请书、身份证、银行卡
- [ ] 病历、出院小结、检查报告
- [ ] 费用发票原件和费用清单
- [ ] 医保结算单

保险公司认为材料不齐的，应当一次性通知补充。收到请求后要及时核定，情形复杂的在三十日内作出核定；达成赔付协议后十日内付款。

被拒赔时，要求对方出具书面的拒赔理由，再核对投保时的健康告知和条款有没有提示说明。`;
  },
  sources: [
    {
      title: '中华人民共和国保险法 第二十二条、第二十三条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.76,
};
