/*
 * Answers the forms for customer service, marketing, sales and insurance claims. Both advertising
 * checks go through `forbiddenIn`, which turns the groups found by `termsIn` into a readable
 * verdict. The calculators derive ratios, scores and payouts from the entered figures, guarding
 * their divisions against zero, while the remaining handlers return prepared texts.
 */
import { termsIn } from './ad-terms.ts';
import { DEMO, fixed, percent, tools } from './tool.ts';

/**
 * A word repeated under one rule counts once, since `termsIn` has already removed duplicates. 「最佳」
 * twice and 「永久」 once make a count of 2, with two reasons and two articles.
 */
function forbiddenIn(text: string) {
  const found = termsIn(text);
  const count = found.reduce((sum, { terms }) => sum + terms.length, 0);
  if (count === 0) return { 结论: '没有发现违禁词' };
  return {
    结论: `发现 ${count} 个需要修改的词`,
    问题词: found.map(({ terms, why }) => `${terms.join('、')}（${why}）`).join('\n'),
    legal_basis: found.map(({ law }) => law).join('、'),
  };
}

const REPLIES: Record<string, string> = {
  pre_sale:
    '您好，这款有现货，今天 16 点前下单当天发出。您平时主要在什么场合用？我帮您选一下规格。',
  after_sale: '您好，给您添麻烦了。请拍一张有问题的地方，我确认后马上为您安排补发或者退款。',
  complaint: '非常抱歉让您有不好的体验，这件事由我负责到底，今天 18 点前给您明确的处理结果。',
  refund: '您好，退货申请已经通过。仓库收到后当天验货，48 小时内原路退款。',
};

const PROMISES: Record<string, number> = { standard: 0.95, premium: 0.97, vip: 0.99 };

const LEAD: Record<string, number> = { micro: 10, small: 20, medium: 35, large: 45 };

export const sellingTools = tools({
  '/api/cs/ai/response-generate': ({ text }) => ({
    回复: REPLIES[text('scenario', 'pre_sale')] ?? REPLIES.pre_sale!,
    客户说: text('customer_message', '-'),
    说明: DEMO,
  }),
  '/api/cs/calc/sla': ({ number, text }) => {
    const [all, late] = [number('total_tickets'), number('breached_tickets')];
    // An unlisted tier is held to the standard 95 %. With 200 tickets, 10 may be late; if 6
    // already are, 4 remain. Once the allowance is used up, the remainder stays at zero.
    const promised = PROMISES[text('sla_tier', 'standard')] ?? 0.95;
    return {
      达成率: percent(all - late, all),
      承诺: percent(promised),
      结论: all > 0 && (all - late) / all >= promised ? '达到承诺' : '没有达到承诺',
      还可超时: `${Math.max(0, Math.floor(all * (1 - promised)) - late)} 单`,
    };
  },
  '/api/cs/ai/product-compliance': ({ text }) =>
    forbiddenIn(`${text('product_title')} ${text('product_desc')}`),
  '/api/growth/ai/extreme-words': ({ text }) => forbiddenIn(text('text')),
  '/api/growth/calc/campaign-roi': ({ number }) => {
    const [spend, gmv] = [number('ad_spend'), number('gmv')];
    // Returns are taken off before both ratios: sales of 10,000 at 5 % leave 9,500, so spending
    // 1,900 gives a return of 5 and a cost share of 20 %.
    const net = gmv * (1 - number('return_rate', 5) / 100);
    return {
      投入产出比: spend ? fixed(net / spend) : '-',
      扣除退货后成交额: fixed(net),
      费用占比: percent(spend, net),
    };
  },
  '/api/growth/calc/channel-roi': ({ number, text }) => {
    const [spend, leads, won] = [number('spend'), number('leads'), number('conversions')];
    return {
      渠道: text('channel', '-'),
      投入产出比: spend ? fixed(number('revenue') / spend) : '-',
      每条线索成本: leads ? fixed(spend / leads) : '-',
      每个客户成本: won ? fixed(spend / won) : '-',
      转化率: percent(won, leads),
    };
  },
  '/api/growth/ai/monthly-report': ({ text }) => ({
    品牌: text('brand_name', '-'),
    月份: text('month', '-'),
    成交额: '¥1,284,300，比上月增长 8%（演示）',
    主要变化: '短视频带来的新客增加，老客复购下降 3 个百分点',
    下月重点: '给 60 天没有下单的老客发一次专属优惠',
    说明: DEMO,
  }),
  '/api/growth/ai/content-calendar': ({ text }) => ({
    行业: text('industry', '-'),
    周一: '回答客户最常问的一个问题',
    周三: '讲一个做完的案例，写清数字',
    周五: `围绕「${text('selling_points', '你的卖点')}」做一条短视频`,
    发布平台: text('platforms', '公众号、小红书'),
    说明: DEMO,
  }),
  '/api/sales/calc/lead-score': ({ text }) => {
    const engagement = { high: 50, medium: 30, low: 10 }[text('engagement', 'high')] ?? 10;
    // The highest score is 45 + 50 = 95. Grade A needs `high` engagement and at least a `medium`
    // company, since `large` with `medium` engagement reaches only 75.
    const score = (LEAD[text('company_size', 'micro')] ?? 10) + engagement;
    return {
      score,
      grade: score >= 80 ? 'A' : score >= 50 ? 'B' : 'C',
      interpretation:
        score >= 80 ? '今天就联系' : score >= 50 ? '本周内联系' : '先发资料，下月再看',
    };
  },
  '/api/insurance_cs/consult/calculate/claims': (form) => {
    const { number } = form;
    // Three kinds of form share this path and are told apart by the fields they send: an insured
    // sum means disability, a loss amount means a vehicle claim, and anything else is treated as
    // medical.
    if (form.has('insured_amount')) {
      // Level 1 pays 100 % and each further level 10 points less, so level 3 pays 80 % and level
      // 10 pays 10 %.
      const share = (11 - Number(form.text('disability_level', '1'))) / 10;
      return { 赔付金额: fixed(number('insured_amount') * share), 赔付比例: percent(share) };
    }
    if (form.has('loss_amount')) {
      const loss = number('loss_amount');
      const compulsory = Math.min(loss, number('compulsory_limit', 200_000));
      // Liability applies only to what exceeds the compulsory cover. A loss of 300,000 at 0.7 pays
      // 200,000 + 70,000 = 270,000.
      const rest = (loss - compulsory) * Number(form.text('liability_ratio', '1.0'));
      return {
        赔付金额: fixed(compulsory + rest),
        交强险: fixed(compulsory),
        商业险: fixed(rest),
        提示: '20 万元是交强险各项限额的合计；只有车损等财产损失的，限额请填 2000',
      };
    }
    // Deductions larger than the bill give zero, not a negative payout. A bill of 10,000 less
    // 2,000 and 1,000 leaves 7,000, of which 0.8 pays 5,600.
    const covered = Math.max(
      0,
      number('total_medical') - number('self_pay') - number('deductible'),
    );
    const rate = Number(form.text('reimburse_rate', '0.8'));
    return {
      赔付金额: fixed(covered * rate),
      formula: `（总费用 − 自费 − 免赔额）× ${percent(rate)}`,
      提示: '以保单条款为准',
    };
  },
});
