/*
 * Works out VAT and its surcharges for a small-scale taxpayer from the sales in the question.
 * reckon does all the arithmetic, and the answer only words the result, or gives the general rules
 * when no sales are stated.
 */
import { asksSpecial, cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { prose, type Question, type Scene } from '#local-service/chat/scene.ts';

function reckon({ text }: Question) {
  const sales = firstAmount(text);
  const quarter = /季/.test(text);
  // Any 季 in the text selects the quarterly limit; otherwise the monthly one applies.
  const limit = quarter ? 300_000 : 100_000;
  const within = (sales ?? 0) <= limit;
  const special = asksSpecial(text);
  // Above the limit the whole of the sales is taxed, not just the excess. Special invoices are
  // taxed even below it: 280,000 in a quarter then costs 2,800.
  const vat = within && !special ? 0 : cents((sales ?? 0) * 0.01);
  // Halved for small taxpayers; the two education levies fall away below the limit.
  const city = cents(vat * 0.07 * 0.5);
  // Depends on the limit and not on the VAT, so those special invoices still carry no education
  // levies. For 400,000 in a quarter, VAT is 4,000, city tax 140 and the levies 60 + 40, in total
  // 4,240.
  const education = within ? 0 : cents(vat * 0.03 * 0.5) + cents(vat * 0.02 * 0.5);
  return { sales, quarter, limit, within, special, vat, city, education };
}

export const smallTaxpayer: Scene = {
  kinds: ['finance'],
  words: '小规模 征收率 免征增值税 起征点',
  answer(question) {
    const { sales, quarter, limit, within, special, vat, city, education } = reckon(question);
    const period = quarter ? '本季度' : '本月';
    const rules = prose`**小规模纳税人的规则**（执行到 2027 年底）

- 季度销售额不超过 30 万元（按月申报的 10 万元），开普通发票的部分免征增值税。
- 开了专用发票的部分不免，按 1% 缴；超过限额的，全部按 1% 缴。
- 城建税、教育费附加、地方教育附加、印花税和房产税等减半。`;
    // Without sales, reckon has counted with 0, so its results must not be shown. A stated 0 goes
    // on to the full table.
    if (sales === undefined) return rules;
    return prose`**${period}销售额 ${yuan(sales)}，${vat === 0 ? '增值税免征，应缴 ¥0.00' : `应缴增值税 ${yuan(vat)}`}。** ${
      special && within
        ? '没有超过限额，但专用发票不能免税。'
        : `${within ? '没有超过' : '超过了'}${quarter ? '季度 30 万元' : '每月 10 万元'}的限额。`
    }

| ${period}申报 | 计算 | 金额 |
|---|---|---:|
| 增值税 | ${vat === 0 ? `不超过 ${yuan(limit, 0)}，普通发票免征` : `${yuan(sales)} × 1%`} | ${yuan(vat)} |
| 城市维护建设税（市区） | ${vat === 0 ? '随增值税' : `${yuan(vat)} × 7% × 50%`} | ${yuan(city)} |
| 教育费附加和地方教育附加 | ${within ? '不超过限额，免征' : `${yuan(vat)} × 5% × 50%`} | ${yuan(cents(education))} |
| **合计** | | **${yuan(cents(vat + city + education))}** |

金额按不含税价计算；含税价先除以 1.01。${quarter ? '' : '多数小规模纳税人按季申报，要看整个季度的合计是否超过 30 万元。'}免税也要申报。

同期还要看：企业所得税按季预缴，工资个税每月扣缴，购销合同的印花税按季或按次申报。

${rules}`;
  },
  sources: [
    {
      title: '关于增值税小规模纳税人减免增值税政策的公告（2023 年第 19 号）',
      authority: '财政部、税务总局，执行至 2027 年 12 月 31 日',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'rule',
    },
    {
      title: '关于进一步支持小微企业和个体工商户发展有关税费政策的公告（2023 年第 12 号）',
      authority: '财政部、税务总局',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.9,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.94,
};
