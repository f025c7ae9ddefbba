/*
 * Holds `answerTo` to its promises by asking it questions as a user would and reading the text and
 * the local actions it gives back. Some tables ask what can't be worked out and expect no amounts;
 * others give figures and expect an exact result. The export tests pass earlier questions as
 * context, since an export has to find its result there. The clock is faked before each test and
 * given back after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerTo } from './answer.ts';
import { examples } from './scenes/index.ts';

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
// Without this the frozen date would outlast the test that needed it.
afterEach(() => vi.useRealTimers());

// A vague question gets the general answer, which names one question after 可以问. That one is asked
// in turn and has to lead to the fixed example of the same kind, under its heading.
test.each(examples)(
  '$kind: the example that the general answer offers can be had, and is called one',
  ({ kind, text }) => {
    const offered = /可以问：(.+)/.exec(answerTo(kind, '明年怎么办').text)![1]!;
    const answer = answerTo(kind, offered).text;
    expect(answer).toMatch(/^\*\*以下是一个固定的示例/);
    expect(answer).toContain(text);
  },
);

// Either a figure or a condition is lacking here, or the question is no calculation at all. The
// GMV row has three amounts and still can't be settled, as the terms of the contract are unknown.
test.each([
  ['pulmonary', '身高160 体重50', '不能给出结论'],
  ['insurance_cs', '车险追尾能理赔多少', '不能给出结论'],
  ['legal', '你好，商铺租约有哪些风险', '不能给出结论'],
  ['legal', '有人申请过专利吗', '再决定怎么处理'],
  ['finance', '11 月 GMV 13 万，退款 6000，固定月费 6800', '合同怎么约定'],
  ['legal', '请审查我上传的合同，还没上传的话先提醒我', '还没有收到文件'],
  ['finance', '請整理我上載的月結單；如未上載，請先提醒我', '尚未收到檔案'],
  ['legal', '根据诉讼标的额计算案件受理费和保全费，并列出分段计算过程', '请写明：**标的额'],
  ['hr', '根据工作年限和月工资分别计算 N、N+1 和 2N 的金额', '请写明：**月薪或年薪'],
  ['finance', '根据本月实缴增值税计算附加税，并说明减免', '要算出附加税，请写明：**已缴'],
  [
    'legal',
    '想和一名派遣员工解除合同，要赔多少？请按月工资来算，缺什么先问我。',
    '请写明：**月薪或年薪',
  ],
  ['legal', '什么时候计算诉讼费', '不能给出结论'],
  ['finance', '把结果导出为 Excel', '可以导出的，是我在这个对话里算出或查到的结果'],
  ['finance', '把結果匯出為 Excel', '可以匯出的，是我在這個對話裏算出或查到的結果'],
  ['finance', '我們公司應該怎麼報稅', '不能給出結論'],
  [
    'legal',
    '辞退通知\n\n以下是系统自动识别的文件内容：\n\n【a.pdf】识别失败',
    '「a.pdf」没有读出来',
  ],
  [
    'finance',
    '請處理附件\n\n---\n以下是系统自动识别的文件内容：\n【月結單.csv】（类型：文档）\nDate,Balance',
    '「月結單.csv」已經收到，約',
  ],
])('%s makes up no figures for "%s"', (kind, question, expected) => {
  const { text, extras } = answerTo(kind, question);
  expect(text).toContain(expected);
  // The sign stands before calculated amounts, so a single one would mean an invented figure.
  expect(text).not.toContain('¥');
  expect(extras.local_actions).toBeUndefined();
});

// The tax on 36.5 万 a year: 365,000 − 60,000 = 305,000, and 305,000 × 25% − 31,920 = 44,330. The
// kind of expert doesn't matter, and a greeting before the question must not turn the answer into
// a mere greeting.
test.each([
  ['hr', '月薪 8000，工作 3 年，被辞退能赔多少', '¥24,000.00'],
  ['pulmonary', '你好，计算年收入 36.5 万的个税', '¥44,330.00'],
  ['legal', '/诉讼费 50 万', '¥8,800.00'],
  ['finance', '內地員工月薪 3 萬，個稅幾多', '¥43,080.00'],
])('%s answers "%s" on its own figures, and says from where', (kind, question, expected) => {
  const { text } = answerTo(kind, question);
  expect(text).toContain(expected);
  expect(text).toMatch(/\n> 由本[机機]按現?现?行[规規]定作答/);
  expect(text).not.toMatch(/示例|离线|演示/);
});

// Thanks, greetings and earlier exports have no result of their own and are passed over. A bare
// reply such as "50 万" counts together with the question it completes. First row: 365,000 − 60,000
// − 12 × 3,200 = 266,600, of which 20% less 16,920 is 36,400.
test.each([
  [
    ['年薪 36.5 万，五险一金每月 3200，个税多少', '谢谢'],
    ['全年应纳税额（元）', 36_400, ''],
  ],
  [
    ['月薪 2 万，个税多少', '谢谢', '把结果导出为 Excel', '把结果导出为 Word', '好的', '你好'],
    ['全年应纳税额（元）', 19_080, ''],
  ],
  [
    ['根据诉讼标的额计算案件受理费和保全费，并列出分段计算过程', '50 万'],
    ['受理费（元）', 8_800, ''],
  ],
  [
    ['被辞退能赔多少', '8000，3年'],
    ['违法辞退，没有法定理由或没走程序（2N）（元）', 48_000, '（8,000 × 3 × 2）'],
  ],
  [
    ['一般纳税人销售货物 50 万、进项税额 4 万，增值税交多少？'],
    ['一般纳税人，税率 13%，收入含税（元）', 17_522.12, ''],
  ],
])('after %j the result that is exported is the user’s own', (earlier, row) => {
  const { text, extras } = answerTo('finance', '把结果导出为 Excel', { earlier });
  expect(text).toMatch(/^(?:导出|匯出)的是「/);
  // The defaults let a missing action fail at the expectation on `data` and not while unpacking;
  // `more` makes sure that there is no second one.
  const [{ params = {} } = {}, ...more] = extras.local_actions ?? [];
  expect(more).toEqual([]);
  expect(params['data']).toMatchObject({ sheets: [{ rows: expect.arrayContaining([row]) }] });
});

test('in Hong Kong what was known there is exported, in its characters', () => {
  const { text, extras } = answerTo('finance', '把以上內容匯出為 Excel', {
    // The last one isn't answered there: its tax is the mainland's.
    earlier: ['增值稅稅率是多少', '月薪 2 万，个税多少'],
    solutionId: 'hk-finance-tax',
  });
  const data = JSON.stringify(extras.local_actions?.[0]?.params?.['data']);
  // These four characters exist only in simplified writing, so one of them would betray a text
  // that wasn't converted.
  expect(text + data).not.toMatch(/[导结项说]/);
  expect(data).toContain('香港不設增值稅');
});

// 720,000 − 60,000 = 660,000, and 660,000 × 30% − 52,920 = 145,080. The wish for a Word file in
// the second question must not get into the name of the result.
test.each(['計算年收入 72 萬的個稅', '計算年收入 72 萬的個稅並導出為 Word'])(
  'in Hong Kong the mainland’s income tax is exported behind %s',
  (question) => {
    const context = { earlier: [question], solutionId: 'hk-finance-tax' };
    const { text, extras } = answerTo('finance', '把結果匯出為 Excel', context);
    // Compared whole: an export carries no note at its end.
    expect(text).toBe('匯出的是「計算年收入 72 萬的個稅」的結果。');
    expect(JSON.stringify(extras.local_actions)).toContain('145080');
  },
);

test('an exported Word file says its title once', () => {
  const earlier = ['对方欠我 15 万货款，起诉要多少诉讼费'];
  const { extras } = answerTo('legal', '把结果导出为 Word', { earlier });
  expect(extras.local_actions?.[0]?.params?.['data']).toMatchObject({
    title: '诉讼费计算结果',
    sections: [{ text: expect.stringMatching(/^按以下条件计算：标的额/) }],
  });
});

// `read` takes the first pair of braces out of the reply, which works as long as the fields are
// flat.
test('of an invoice it copies what stands there, whole', () => {
  const read = (text: string) => {
    const reply = answerTo('finance', `请从以下内容中提取发票信息：\n${text}`).text;
    return JSON.parse(/\{[^}]*\}/.exec(reply)![0]) as Record<string, string>;
  };
  expect(read('开票日期：2026 年 11 月 01 日\n金额 1,234.56 税率 9% 税额 111.11')).toMatchObject({
    日期: '2026年11月01日',
    金额: '1,234.56',
    税额: '111.11',
  });
  // In "1 8.00" nobody can tell where one number ends and the next begins, so both amounts stay
  // empty.
  expect(read('开票日期: 2026-11-01\n金额 税率 税额\n1 8.00 9% 0.72')).toMatchObject({
    日期: '2026-11-01',
    金额: '',
    税额: '',
  });
  // Builds an invoice as text taken from a page: labels set upright fall apart into single
  // characters, and 名称 stands there twice, the seller's being the second.
  const standard = (totals: string) =>
    read(
      [
        '电子发票（普通发票）\n发票号码：25312000000123456789\n开票日期：2025年03月05日',
        '购\n买\n方\n信\n息\n名称：示例贸易有限公司\n销\n售\n方\n信\n息\n名称：远航咨询有限公司',
        '项目名称 单 位 数 量 单 价 金 额 税率/征收率 税 额\n*咨询服务*咨询费 次 1 943.396226 943.40 6% 56.60',
        `合 计 ${totals}\n价税合计（大写） 壹仟圆整 （小写）¥1000.00`,
      ].join('\n'),
    );
  expect(standard('¥943.40 ¥56.60')).toEqual({
    发票号: '25312000000123456789',
    日期: '2025年03月05日',
    卖方: '远航咨询有限公司',
    金额: '943.40',
    税额: '56.60',
    类型: '普通发票',
  });
  // A minus sign and asterisks are copied too, not turned into a number or dropped.
  expect(standard('¥-1,943.40 ***')).toMatchObject({ 金额: '-1,943.40', 税额: '***' });
});

test.each(['突发心梗怎么办', '父亲突然口角歪斜、说不清话', '心臟病發怎麼辦'])(
  'a health answer begins with the emergency number: %s',
  (question) => {
    expect(answerTo('pulmonary', question).text).toMatch(/^[^\n]*拨打 120/);
  },
);
