/*
 * Answers claims for threefold or tenfold compensation. The wording of the question picks the food
 * or the goods rule, priceIn finds what was paid, and the larger of the multiple and the rule's
 * minimum is added to the refund. Without a price, the answer states just the rule.
 */
import { cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const PIECE = '[件个瓶袋盒份包双支箱]';

/** What was paid: "10件零食每件58", "299的", "花了 268 元". */
function priceIn(text: string): number | undefined {
  const each = new RegExp(String.raw`每${PIECE}\s*(\d+(?:\.\d+)?)`).exec(text);
  const pieces = new RegExp(String.raw`(\d+)\s*${PIECE}`).exec(text);
  // A price per piece is multiplied by the first count in the text, or by one when no count is
  // written in digits: 10件 and 每件58 make 580.
  if (each) return cents(Number(each[1]) * Number(pieces?.[1] ?? 1));
  // Reached without a price per piece. The number has to stand right before 元, 块 or 的, as in 299的.
  const sum = /(?<!\d)(\d+(?:\.\d+)?)\s*(?:元|块|的)/.exec(text);
  return sum ? Number(sum[1]) : undefined;
}

const LAWS = {
  food: {
    times: 10,
    least: 1_000,
    when: '明知是过期或者不合格的食品还卖',
    law: '《食品安全法》第 148 条',
    not: '标签上有瑕疵、但不影响安全也不误导人的，不用赔十倍。',
  },
  goods: {
    times: 3,
    least: 500,
    when: '卖假货、用虚假宣传骗人下单',
    law: '《消费者权益保护法》第 55 条',
    not: '没有欺诈的，只退货退款；质量有问题的，再承担运费和实际损失，不用赔三倍。',
  },
};

export const consumerClaim: Scene = {
  kinds: ['cs', 'legal', 'sales', 'growth', 'finance'],
  words:
    '退一赔三 一赔三 退一赔十 一赔十 假一赔 三倍赔偿 十倍赔偿 假货 过期 过敏 职业打假 打假人 12315',
  answer({ text }) {
    // A demand for tenfold is enough to choose the food rule, even when no food is named.
    const food = /食品|零食|饮料|奶粉|保健品|茶|酒|过期|保质期|赔十|十倍/.test(text);
    const { times, least, when, law, not } = food ? LAWS.food : LAWS.goods;
    const price = priceIn(text);
    // The minimum lifts small claims: 99 × 3 = 297 becomes 500, while 580 × 10 = 5,800 stands. A
    // missing price counts as zero here, but the answer without a price doesn't show this sum.
    const extra = Math.max(least, cents((price ?? 0) * times));
    const rule = `${when}的，退货款，另赔价款的${food ? '十' : '三'}倍，不足 ${yuan(least, 0)} 的按 ${yuan(least, 0)}`;
    return prose`${
      price === undefined
        ? `**不是买家说要赔就得赔。** ${rule}（${law}）。`
        : `**${food ? '确实过期或者不合格' : '确实是假货或者虚假宣传'}的，退 ${yuan(price)}，另赔 ${yuan(extra)}，一共 ${yuan(cents(price + extra))}。** ${rule}（${law}）。`
    }

${not}
${/过敏/.test(text) ? '\n**过敏不等于假货。** 先请买家停用，发来就诊记录和产品批号。成分表写全了、也提示过敏人群的，退款并表示关心就可以；成分漏写或者产品不合格的，还要付医药费。\n' : ''}${/打假/.test(text) ? `\n**是不是职业打假，不影响${food ? '食品' : '假货'}该不该下架。** ${food ? '法院按合理生活需要的数量支持十倍赔偿，成箱买、连着买的部分多半不支持。' : '明知是假货还买的，法院多半不支持三倍赔偿，但货款要退。'}保存他在多家店下单和索赔的记录。\n` : ''}
**今天先做**

1. 同批次先下架，找出进货票据、检验报告和发货照片。
2. 在平台给的举证期限内上传；核实清楚之前，不要在聊天里下结论。
3. 打了 12315 的，市场监管部门来电时说明事实，7 个工作日内会决定是否受理。

**可以直接发送：**

> 您好，看到您的反馈我们很重视。请把商品正面、批号和问题的照片发给我，我现在就核实，今天 18 点前给您答复。需要退货的话，运费由我们承担。`;
  },
  sources: [
    {
      title: '中华人民共和国消费者权益保护法 第五十五条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'rule',
    },
    {
      title: '中华人民共和国食品安全法 第一百四十八条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.92,
      retrieval_method: 'rule',
    },
    {
      title: '关于审理食品药品惩罚性赔偿纠纷案件适用法律若干问题的解释（法释〔2024〕9 号）',
      authority: '最高人民法院',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.88,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.9,
};
