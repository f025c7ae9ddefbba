/*
 * Works out the value-added tax of a general taxpayer for one period, with the surcharges and the
 * booking entry. The question's text yields sales, purchases, input tax and rate; reckon turns
 * them into output, input and tax due, and the scene lays these out in tables. A question about a
 * small taxpayer goes to another scene before anything is reckoned. Missing sales turn the whole
 * reply into a marked example, whereas missing purchases beside real sales count as nothing
 * bought.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { smallTaxpayer } from './small-taxpayer.ts';

/** The rate that the question names, or that its trade usually has. */
function rateIn(text: string): number {
  // The lookbehind refuses a figure that is the tail of a longer one, so neither 16% nor 1.6% is
  // read as 6%.
  const named = /(?<![\d.])(13|9|6)\s*%/.exec(text);
  if (named) return Number(named[1]) / 100;
  // Trades at 9% are tested before those at 6%, so a question with both 建筑 and 设计 gets 9%.
  // Whatever matches neither list gets 13%.
  if (/运输|物流|建筑|施工|不动产|房租|农产品/.test(text)) return 0.09;
  return /服务业?|咨询|设计|软件开发|技术服务|培训|广告/.test(text) ? 0.06 : 0.13;
}

/**
 * Input tax given in the question wins over purchases, which are otherwise multiplied by 13%
 * whatever the rate on sales. In the example 1,000,000 × 13% gives 130,000 of output and 600,000 ×
 * 13% gives 78,000 of input, so 52,000 is due.
 */
function reckon(text: string) {
  const stated = amountAfter(text, ['销售额', '收入', '销售', '开票', '销项发票']);
  const bought = amountAfter(text, ['采购', '进货', '成本', '买了']);
  const inputTax = amountAfter(text, ['进项税额', '进项税', '进项']);
  const rate = rateIn(text);
  const example = stated === undefined;
  const sales = stated ?? 1_000_000;
  const output = cents(sales * rate);
  // Only the example may invent what was bought.
  const input = inputTax ?? cents((bought ?? (example ? 600_000 : 0)) * 0.13);
  // A surplus of input tax is carried forward and not paid out, so the tax stops at zero. Output
  // and input are returned as well, because the reply shows the surplus from them.
  const due = cents(Math.max(0, output - input));
  return { example, sales, rate, output, input, inputTax, bought, due };
}

export const vat: Scene = {
  kinds: ['finance'],
  words: '增值税 销项 进项 一般纳税人 开票 专票 留抵 vat',
  reckons: true,
  answer(question) {
    const { text } = question;
    // A text that also names 一般纳税人 stays here, since it may only compare the two kinds.
    if (/小规模/.test(text) && !text.includes('一般纳税人')) return smallTaxpayer.answer(question);
    const { example, sales, rate, output, input, inputTax, bought, due } = reckon(text);
    const share = `${cents(rate * 100)}%`;
    // City construction tax, education surcharge and local education surcharge, in the order in
    // which the table reads them by index. They are based on the tax due, not on sales: 52,000
    // gives 3,640, 1,560 and 1,040, in total 58,240 with the tax. Each goes through cents before
    // the sum, so that the total agrees with the rows.
    const surcharge = [0.07, 0.03, 0.02].map((part) => cents(due * part));
    const total = cents(due + surcharge.reduce((a, b) => a + b, 0));
    // Tells the asker that input was taken as zero. Comparing with undefined keeps a stated zero
    // from counting as missing, and the example has purchases of its own.
    const noInput = !example && inputTax === undefined && bought === undefined;
    return prose`${example ? `你没有写销售额，下面用销售额 ${yuan(sales)}、采购 ${yuan(600_000)} 举例。` : ''}按一般纳税人、税率 ${share} 计算，**本期应交增值税 ${yuan(due)}**，连同附加一共 ${yuan(total)}。${noInput ? '你没有写进项，这里先按没有进项计算；有多少进项税额就少缴多少。' : ''}

| 项目 | 计算 | 金额 |
|---|---|---:|
| 销项税额 | ${yuan(sales)} × ${share} | ${yuan(output)} |
| 进项税额 | ${inputTax === undefined ? `${yuan(example ? 600_000 : (bought ?? 0))} × 13%` : '按你给的税额'} | ${yuan(input)} |
| **应交增值税** | 销项 − 进项 | **${yuan(due)}** |
| 城市维护建设税（市区 7%） | ${yuan(due)} × 7% | ${yuan(surcharge[0]!)} |
| 教育费附加 | ${yuan(due)} × 3% | ${yuan(surcharge[1]!)} |
| 地方教育附加 | ${yuan(due)} × 2% | ${yuan(surcharge[2]!)} |
${output < input ? `\n进项比销项多 ${yuan(cents(input - output))}，留到下期抵扣。\n` : ''}
**确认收入时的分录**

| 借或贷 | 科目 | 金额 |
|:-:|---|---:|
| 借 | 应收账款 | ${yuan(cents(sales + output))} |
| 贷 | 主营业务收入 | ${yuan(sales)} |
| 贷 | 应交税费—应交增值税（销项税额） | ${yuan(output)} |

**申报前核对三项**

1. 金额都按不含税价计算。合同写含税价的，先除以 ${cents(1 + rate)}。
2. 进项发票要先确认用途；用于免税项目、集体福利和个人消费的部分不能抵扣，要转出。
3. 服务业多数适用 6%，运输和建筑 9%。混着卖的分开核算，否则从高适用。`;
  },
  sources: [
    {
      title: '中华人民共和国增值税法',
      authority: '全国人民代表大会常务委员会，2026 年 1 月 1 日起施行',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.94,
      retrieval_method: 'hybrid',
    },
    {
      title: '关于增值税小规模纳税人减免增值税政策的公告（2023 年第 19 号）',
      authority: '财政部、税务总局',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.9,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.91,
  workflow: {
    suggested_task_type: 'vat_return',
    workflow_name: '增值税申报准备',
    workflow_description: '取数、核对发票、生成申报底稿',
    message: '要不要我把本期发票核对一遍，并生成申报底稿？',
    confidence: 'medium',
    steps: [
      { id: 'invoices', name: '汇总发票' },
      { id: 'match', name: '核对进项' },
      { id: 'sheet', name: '申报底稿' },
      { id: 'confirm', name: '会计确认' },
    ],
  },
};
