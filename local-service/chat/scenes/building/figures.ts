/*
 * Four calculators for construction contracts, each of which reads its amounts and percentages out
 * of the question and returns a finished Markdown answer. They share no state and can be called in
 * any order. The first three ask for the missing figures and still state the rules when an input
 * is absent or zero; the one for retention money always answers and adds a sum only if it finds an
 * amount.
 */
import {
  amountAfter,
  amountBefore,
  cents,
  firstAmount,
  percent,
  shareOf,
  yuan,
} from '#local-service/chat/facts.ts';
import type { Question } from '#local-service/chat/scene.ts';

/** 材料调差: only what lies beyond the agreed range is paid. */
export function priceAdjustment({ text }: Question): string {
  const base = amountAfter(text, ['基期价?', '基准价', '投标价', '合同价', '原来']);
  const now = amountAfter(text, ['现在', '施工期价?', '信息价', '涨到', '跌到', '结算价']);
  // The lookaheads keep a t that begins a Latin word, and the 方 of 方案, from passing as units.
  const amount = amountBefore(text, '吨|t(?![a-z])|立方米?|m³|方(?!案)|米');
  const range = shareOf(text, ['约定', '风险幅度', '风险范围', '幅度']) ?? 0.05;
  const rule = `**规则**：涨跌在 ${percent(range)} 以内的不调；超过的，只调超过的那一部分。基期价取投标截止前 28 天所在月的信息价，施工期价按当月信息价和工程量加权。`;
  // Zero counts as missing too, which also keeps the division by base below from failing.
  if (!base || !now || !amount)
    return `告诉我**基期价、施工期价和用量**，我算出该调的价差。

${rule}`;
  const rises = now >= base;
  // The edge of the agreed range on the side to which the price moved. With a base of 4,000 and
  // 5%, it is 4,200 for a rise and 3,800 for a fall.
  const edge = cents(base * (rises ? 1 + range : 1 - range));
  // Clamped at zero from either side, so a move inside the range pays nothing. From 4,000 to 4,500
  // leaves 300 per unit, or 30,000 for 100 tonnes; a fall to 3,600 leaves −200.
  const beyond = cents(rises ? Math.max(0, now - edge) : Math.min(0, now - edge));
  const sum = cents(beyond * amount);
  return `**${sum === 0 ? `没有超过 ${percent(range)}，不调` : `应${rises ? '调增' : '调减'} ${yuan(Math.abs(sum))}`}。**

| 步骤 | 计算 | 结果 |
|---|---|---:|
| 涨跌幅 | (${now} − ${base}) ÷ ${base} | ${percent((now - base) / base)} |
| 不调的界线 | ${base} × (1 ${rises ? '+' : '−'} ${percent(range)}) | ${yuan(edge)} |
| 每单位调差 | ${now} − ${edge} | ${yuan(beyond)} |
| **价差** | × ${amount} | **${yuan(sum)}** |

价差另计增值税，一般不再取管理费和利润。

${rule}`;
}

/** 核减额, 核减率 and what such an audit costs. */
export function settlementAudit({ text }: Question): string {
  const claimed = amountAfter(text, ['送审价?', '报审价?', '申报']);
  const allowed = amountAfter(text, ['审定价?', '核定价?', '审完', '审到']);
  const habits = `**审核费现在由双方商定**，常见的写法是基本费（送审价的 0.1%—0.3%）加效益费（核减额的 3%—5%）。不少合同约定：核减率超过 5% 的部分，效益费由施工单位承担。`;
  if (!claimed || !allowed)
    return `把**送审价和审定价**发给我，我算核减额和核减率；上传结算书和合同，可以先看最容易核减的几处。

1. 工程量重复计算：梁柱节点、扣减门窗洞口。
2. 签证和图纸重复计价。
3. 综合单价套高、材料价没有按信息价。
4. 措施费按实际没有发生。

${habits}`;
  // With 5,000,000 claimed and 4,600,000 allowed, the cut is 400,000 or 8%, and the fee at the
  // upper 5% named in habits is 20,000.
  const cut = cents(claimed - allowed);
  return `**核减 ${yuan(cut)}，核减率 ${percent(cut / claimed)}。**

| 项目 | 金额 |
|---|---:|
| 送审价 | ${yuan(claimed)} |
| 审定价 | ${yuan(allowed)} |
| **核减额** | **${yuan(cut)}** |

${habits}

按上限估，效益费是 ${yuan(cents(cut * 0.05))}。`;
}

/** 进度款 */
export function progressPayment({ text }: Question): string {
  const price = amountAfter(text, ['合同价款?', '合同额', '总价', '造价']);
  const done = shareOf(text, ['做到', '完成', '进度到', '做了', '形象进度']);
  // Without a stated ratio, the 80% that the rules give as the floor for public projects is used.
  const paid = shareOf(text, ['进度款付?', '付', '支付比例', '按']) ?? 0.8;
  const rules = `- 报进度款要附：已完工程量、签证单、监理签字。签证按当期一起付，不要留到结算。
- 发包人收到后 14 天内核实并支付；拖过期的，从逾期那天起算利息。
- 政府机关、事业单位和国有企业的项目，进度款不低于已完工程价款的 80%。`;
  if (!price || !done)
    return `告诉我**合同价、完成的比例和合同约定的付款比例**，我算出这一期该收多少。

${rules}`;
  // This is the running total and not the current instalment: 10,000,000 × 60% × 80% gives
  // 4,800,000, from which the reader subtracts earlier payments.
  return `**累计应收进度款 ${yuan(cents(price * done * paid))}，减去前几期已收的，就是这一期。**

合同价 ${yuan(price)} × 完成 ${percent(done)} × 支付 ${percent(paid)}

${rules}`;
}

/** 质量保证金 */
export function retention({ text }: Question): string {
  // Falls back to the first amount in the text when no label fits. Without any amount, the
  // sentence with the sum is left out.
  const stated = amountAfter(text, ['合同价款?', '结算价', '总价']) ?? firstAmount(text);
  const share = shareOf(text, ['质保金', '保证金', '保修金']) ?? 0.03;
  return `**缺陷责任期满就该退，责任期一般 1 年，最长 2 年，从竣工验收合格那天起算。** ${stated ? `结算价 ${yuan(stated)} 的 ${percent(share)} 是 ${yuan(cents(stated * share))}。` : ''}

1. 到期后书面申请返还。发包人 14 天内核实，没有异议的再过 14 天内付清。
2. 质保金不得超过结算总价的 3%；已经交了履约保证金的，不得同时再扣。
3. 责任期满不等于保修期满：防水还要保 5 年，但不能为此扣着钱。`;
}
