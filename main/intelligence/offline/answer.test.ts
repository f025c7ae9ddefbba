/*
 * Runs whole questions through the offline rules and pins what comes back: the topic and
 * confidence from `classifyIntent`, then the source, references and wording from
 * `generateOfflineAnswer`. The calls go through the real rules without mocks, so a changed
 * keyword, reply or calculator can fail rows in several tables. The tests hold no shared state;
 * just the one on an ended relief sets the clock. The later tests feed replies back in, following
 * a hint until it ends in a calculation.
 */
import { describe, expect, test, vi } from 'vitest';
import { generateOfflineAnswer } from './answer.ts';
import { classifyIntent } from './classify.ts';
import { META_REPLIES } from './replies.ts';

// The last column lists the matched keywords in their expected order, parted by blanks. Near
// misses belong here on purpose: 88 alone is `__meta__`, while 88 万 is `__unknown__`.
test.each([
  ['劳动合同纠纷怎么处理', 'legal', 0.62, 'contract', '合同 劳动 合同纠纷'],
  ['帮我算一下 50 万的诉讼费', 'legal', 0.52, 'calc_litigation_fee', '诉讼 诉讼费'],
  ['发票和招聘', 'finance', 0.21, undefined, '发票'],
  ['社保缴费', 'hr', 0.37, undefined, '社保'],
  ['vat是多少', 'finance', 0.31, undefined, 'VAT'],
  ['增值税是多少', 'finance', 0.31, 'calc_vat', 'VAT'],
  ['history', '__unknown__', 0.1, undefined, ''],
  ['网络侵权', 'legal', 0.19, undefined, '侵权'],
  ['88 万', '__unknown__', 0.1, undefined, ''],
  ['88', '__meta__', 0.95, undefined, ''],
  ['你好，帮我算个税', '__meta__', 0.95, undefined, ''],
  ['Thanks!', '__meta__', 0.95, undefined, ''],
])('%s is a question for %s', (question, agentId, confidence, subIntent, words) => {
  const intent = classifyIntent(question);
  // Splitting an empty column gives one empty string, which the filter drops, so these rows demand
  // no keywords at all. The array has to match in full: an extra keyword fails too.
  expect(intent).toMatchObject({
    agentId,
    matchedKeywords: words.split(' ').filter(Boolean),
    localHandleable: agentId === '__meta__' || Boolean(subIntent?.startsWith('calc_')),
  });
  // Checked apart, because `toMatchObject` wants a key to exist even where its expected value is
  // undefined.
  expect(intent.subIntent).toBe(subIntent);
  expect(intent.confidence).toBeCloseTo(confidence, 2);
});

// Guidance carries half the confidence of the intent: 0.62 for 劳动合同纠纷怎么处理 becomes 0.31. 发票和招聘
// reaches just 0.21, below the 0.3 that guidance needs, and falls back to 0.1.
test.each([
  // question, source, confidence, reference, better online
  ['你好，帮我算个税', 'pattern', 0.95, undefined, false],
  ['你好，50 万的诉讼费是多少', 'calc', 0.98, 'calc_litigation_fee', false],
  ['标的 0 元的诉讼费', 'calc', 0.98, 'calc_litigation_fee', false],
  ['社保缴费', 'knowledge', 0.85, 'social_insurance', true],
  ['VAT是多少', 'knowledge', 0.95, 'vat_rate_general', false],
  ['离婚财产 50 万，诉讼费多少', 'knowledge', 0.95, 'litigation_fee_table', false],
  ['企业所得税优惠', 'knowledge', 0.68, 'cit_rate', true],
  ['vat是多少', 'pattern', 0.16, undefined, true],
  ['劳动合同纠纷怎么处理', 'pattern', 0.31, undefined, true],
  ['CURB-65 评分', 'pattern', 0.19, undefined, true],
  ['写一份增值税申报说明', 'pattern', 0.23, undefined, true],
  ['发票和招聘', 'fallback', 0.1, undefined, true],
  ['', 'fallback', 0.1, undefined, true],
])('%s is answered by %s', (question, source, confidence, reference, suggestOnline) => {
  const answer = generateOfflineAnswer(question);
  expect(answer).toMatchObject({ source, suggestOnline, references: reference ? [reference] : [] });
  // One digit allows a difference of 0.05, so that 0.31 × 0.5 = 0.155 passes as 0.16.
  expect(answer.confidence).toBeCloseTo(confidence, 1);
});

test.each([
  ['增值税税率是多少', '一般纳税人的增值税税率为'],
  ['增值稅稅率是多少', '香港不設增值稅'],
])('%s is answered in its own characters', (question, beginning) => {
  expect(generateOfflineAnswer(question).text).toContain(beginning);
});

describe('guidance', () => {
  test('names the words, the expert, and how to ask for a calculation', () => {
    expect(generateOfflineAnswer('个税怎么交').text).toBe(
      [
        '我理解你的问题涉及「个税」，属于 **财务专家** 的服务范围。',
        '',
        '当前处于离线模式，这类深度分析需要联网使用完整的 AI 能力。',
        '',
        '如果你想进行计算，请提供具体数值，例如："帮我算一下 50 万的诉讼费"。',
        '',
        '连接网络后，财务专家可以为你提供专业的分析和建议。',
      ].join('\n'),
    );
  });

  // Each row has a gap or a trap: 20 万 may be a month's or a year's pay, 65 belongs to a name, and
  // 2000 may be just a part of the 3000.
  test.each([
    ['20 万的个税', '要算出个税，请写明：**月薪或年薪**'],
    ['N+1，工资 1 万', '要算出补偿金，请写明：**工作年限**'],
    ['工作 3 年，公司裁员，补偿多少', '要算出补偿金，请写明：**月薪或年薪**。'],
    ['CURB-65 评分', '请联网后把各项结果告诉专家'],
    ['/时效', '这项计算需要逐项填写'],
    ['员工起诉要求赔偿 12 万，诉讼费多少', '劳动争议每件 10 元'],
    ['月薪 2 万，五险一金 3000（社保 2000），个税多少', '请写明：**五险一金的总数**。'],
  ])('%s: numbers that leave room for doubt get no figure', (question, hint) => {
    const { source, text } = generateOfflineAnswer(question);
    expect(source).toBe('pattern');
    expect(text).toContain(hint);
  });
});

// The same words change their source with the solution. Under `hk-finance-tax` the mainland
// calculation comes back once the question names 深圳.
test.each([
  ['law-firm', '賠償金 2N，月薪 9000，工作 3 年', 'calc'],
  ['hk-finance-tax', '賠償金 2N，月薪 9000，工作 3 年', 'pattern'],
  ['hk-finance-tax', '深圳員工月薪 9000，工作 3 年，賠償金 2N', 'calc'],
  ['hk-finance-tax', '加班費怎麼算', 'pattern'],
  ['hk-finance-tax', '/calc 个税', 'pattern'],
  ['hk-finance-tax', '企业所得税优惠', 'fallback'],
  ['hk-finance-tax', '增值稅稅率是多少', 'knowledge'],
  ['law-firm', '加班費怎麼算', 'knowledge'],
])('in %s, %s is answered by %s', (solutionId, question, source) => {
  const answer = generateOfflineAnswer(question, { solutionId });
  expect(answer.source).toBe(source);
  // Compares both ways: guidance and fallback must carry the Hong Kong remark here, and calculated
  // or prepared answers must not.
  expect(answer.text.includes('按香港處理')).toBe(source === 'pattern' || source === 'fallback');
});

test.each([
  ['公司利润 80 万，企业所得税多少', 'cit_rate'],
  ['工龄 12 年年假几天', 'annual_leave'],
  ['春节加班几倍工资', 'overtime_rate'],
  ['货款的诉讼时效多久', 'statute_limitations'],
  ['什么是 N+1', 'labor_n1'],
  ['小规模税率是多少', 'vat_rate_general'],
  ['欠款过了三年还能起诉吗', 'statute_limitations'],
  ['2028 年增值税税率', 'vat_rate_general'],
  ['2018 年个税税率', undefined],
  ['盗窃过了三年还能起诉吗', undefined],
  ['行政诉讼时效多久', undefined],
  ['实习生年假几天', undefined],
  ['新加坡年假几天', undefined],
  ['香港加班费怎么算', undefined],
  ['美国企业所得税税率多少', undefined],
  ['劳务报酬个税税率', undefined],
])('a prepared answer is for its own matter and place: %s', (question, id) => {
  // An empty list also rules out a calculation, since that would put its calculator's name among
  // the references.
  expect(generateOfflineAnswer(question).references).toEqual(id ? [id] : []);
});

test('of two questions the one without an answer is named, and a condition is none', () => {
  const wages = '月薪 8000 工作 3 年被辞退能赔多少';
  const { text } = generateOfflineAnswer(`${wages}，赔偿要交个税吗`);
  // 8000 × 3 years. The second question must not cost the first its figure, whereas the pregnancy
  // below may change the sum and so withholds it.
  expect(text).toContain('¥24,000.00');
  expect(text).toContain('没有回答，请单独再问：赔偿要交个税吗');
  const both = generateOfflineAnswer('月薪 2 万个税多少；标的 50 万诉讼费多少');
  expect(both.references).toEqual(['calc_iit', 'calc_litigation_fee']);
  expect(generateOfflineAnswer(`${wages}，怀孕能多赔吗`).text).not.toContain('¥24,000.00');
});

// The columns are the conversation, the understood part, the doubtful part and the link to the
// form. Messages are parted by " > ", the last being the question.
test.each([
  [
    '这个月销售额 45 万，进货 30 万，增值税多少',
    '不含税销售额 ¥450,000.00',
    '「进货 30 万」',
    'calc_vat?sales=450000',
  ],
  [
    '月薪 18000 社保 2000 每月扣 3000 房贷 个税多少',
    '月薪 ¥18,000.00，五险一金 ¥2,000.00',
    '「每月扣 3000 房贷」',
    'calc_iit?salary=18000&insurance=2000',
  ],
  [
    '含税 113 万，税率 13%，不含税多少',
    '含税销售额 ¥1,130,000.00，税率 13%',
    '「不含税多少」',
    'calc_vat?amount=1130000&rate=0.13',
  ],
  ['小规模交了 5000 增值税，附加税多少', undefined, '「小规模交了 5000 增值税」', 'calc_vat?'],
  [
    '员工违约，合同 20 万，违约金 2 万，起诉要交多少诉讼费',
    undefined,
    '「员工违约，合同 20 万，违约金 2 万，起诉要交多少诉讼费」',
    'calc_litigation_fee?',
  ],
  ['税后月薪 1 万 5，个税多少', undefined, '「税后月薪 1 万 5」', 'calc_iit?'],
  [
    '已还 5 万，还欠 10 万，诉讼费多少',
    undefined,
    '「已还 5 万」、「还欠 10 万」',
    'calc_litigation_fee?',
  ],
  [
    '合同金额 50 万，违约金 5 万，诉讼费多少',
    undefined,
    '「合同金额 50 万」、「违约金 5 万」',
    'calc_litigation_fee?',
  ],
  [
    '月薪 15000，个税多少 > 社保公司交 3000',
    '月薪 ¥15,000.00',
    '「社保公司交 3000」',
    'calc_iit?salary=15000',
  ],
  [
    '2021 年 3 月入职，2024 年 6 月离职，月薪 8000，补偿多少',
    '月工资 ¥8,000.00',
    '「2024 年 6 月离职」',
    'calc_labor_compensation?monthly_salary=8000',
  ],
  [
    '年薪 20 万，社保 1500，个税多少',
    '年收入 ¥200,000.00',
    '¥1,500.00 是什么',
    'calc_iit?yearly=200000',
  ],
])(
  'only what is clear was understood, and goes along to the calculator’s form: %s',
  (conversation, known, unclear, form) => {
    const earlier = conversation.split(' > ');
    // `pop` takes the question off the list before the call, so `earlier` holds just the messages
    // that came before it.
    const { text, suggestOnline } = generateOfflineAnswer(earlier.pop()!, { earlier });
    // The match runs to the end of the line, so nothing more may be listed as understood. Without
    // such a line it is undefined, as the rows with no known part expect.
    expect(/(?<=已看懂：).+/.exec(text)?.[0]).toBe(known);
    expect(text).toContain(`不能确定：${unclear}\n`);
    // The closing bracket pins the end of the link: a value that is in doubt must not slip into
    // the form as a further parameter.
    expect(text).toContain(`。[也可以打开计算器逐项填写。](kiv://calc/${form})`);
    // Quoted clauses are words the rules can't place, which the online version may. The last row
    // lacks only the meaning of a figure, which the user can tell.
    expect(suggestOnline).toBe(unclear.startsWith('「'));
  },
);

test('a relief that has ended is said to have', () => {
  // Months count from 0, so this is March 2028. Only `Date` is faked; a question that names 2027
  // itself must get no such remark.
  vi.useFakeTimers({ now: new Date(2028, 2, 1), toFake: ['Date'] });
  expect(generateOfflineAnswer('企业所得税税率').text).toContain('2023 至 2027 年');
  expect(generateOfflineAnswer('2027 年企业所得税税率').text).not.toContain('2023 至 2027 年');
  vi.useRealTimers();
});

test('a greeting lists what works offline, and its sample questions do', () => {
  const samples = [...META_REPLIES.greeting.matchAll(/"(.+?)"/g)].map(([, sample]) => sample);
  expect(samples).toEqual(['VAT 税率是多少？', '帮我算一下诉讼费']);
  expect(generateOfflineAnswer('VAT 税率是多少？').source).toBe('knowledge');
});

test.each([
  ['个税税率', 'calc_iit'],
  ['经济补偿怎么算', 'calc_labor_compensation'],
  ['诉讼费怎么算', 'calc_litigation_fee'],
  ['取费怎么算', 'calc_cost_fee'],
])('following the hint under %s ends in a calculation', (question, calculator) => {
  // Takes the command between the backticks of the first reply. The reply to that command lists
  // examples, and the first of them must calculate as it stands.
  const command = /`(\/calc .+)`/.exec(generateOfflineAnswer(question).text)?.[1] ?? '';
  const example = /^- (.+)/m.exec(generateOfflineAnswer(command).text)?.[1] ?? '';
  expect(generateOfflineAnswer(example).references).toEqual([calculator]);
});
