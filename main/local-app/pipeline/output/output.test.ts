/*
 * Checks what the builders of workbooks, reports and slides make of a datum, without writing any
 * file. Each test wraps its datum with `content`, calls a builder and compares the payload it
 * returns.
 */
import { expect, test } from 'vitest';
import type { Content } from './content.ts';
import { buildDocxPayload } from './report.ts';
import { buildPptxPayload } from './slides.ts';
import { buildXlsxPayload } from './workbook.ts';

const content = (datum: unknown, more: Partial<Content> = {}): Content => ({
  datum,
  title: '报告',
  theme: 'kiv',
  warnings: [],
  ...more,
});

/**
 * The failed item stands first and has no `answer`, so a builder that judged the list by its first
 * item would miss that these are answers. Both names shown later are the last part of `filePath`.
 */
const answers = [
  { index: 0, input: { filePath: '/合同/甲.pdf' }, error: '文件已损坏', success: false },
  {
    index: 1,
    input: { filePath: '/合同/乙.pdf' },
    answer: '# 结论\n\n-  可签\n#### 附注',
    success: true,
  },
];

test('a first item that failed costs the others nothing', () => {
  expect(buildXlsxPayload(content(answers)).sheets).toMatchObject([
    {
      name: '分析结果',
      rows: [
        [1, '甲.pdf', '文件已损坏', '失败'],
        [2, '乙.pdf', '结论\n• 可签\n附注', '完成'],
      ],
    },
  ]);
  const [, answered] = answers;
  // The finished answer is added again so that one of the two is not last: only that one is
  // followed by a page break. The file name takes heading level 1, so `#` moves to level 2, and
  // `####` right below it becomes 3 instead of keeping its gap.
  expect(buildDocxPayload(content([...answers, answered])).sections.slice(0, 8)).toEqual([
    { type: 'heading', level: 1, text: '甲.pdf' },
    { type: 'paragraph', text: '未能完成：文件已损坏' },
    { type: 'heading', level: 1, text: '乙.pdf' },
    { type: 'heading', level: 2, text: '结论' },
    { type: 'bullets', items: ['可签'] },
    { type: 'heading', level: 3, text: '附注' },
    { type: 'pagebreak' },
    { type: 'heading', level: 1, text: '乙.pdf' },
  ]);
});

/**
 * Holds a nested list and a boolean, the values that would show up as JSON if they were not put
 * into words.
 */
const invoice = { 发票号: '001', 明细: [{ 品名: '咨询', 数量: 1 }], 已付: false };

test.each([
  ['one answer', content({ answer: '好', rawData: {} }), '分析结果', [[1, '', '好', '完成']]],
  ['a text', content('甲'), '结果', [[1, '甲']]],
  [
    'records',
    content([{ a: 1 }, { b: [2] }]),
    '数据',
    [
      [1, ''],
      ['', '2'],
    ],
  ],
  [
    'a table with the names of our own fields',
    content([{ text: '问', answer: '答' }], { columns: ['text', 'answer'] }),
    '数据',
    [['问', '答']],
  ],
  [
    'answers that came as JSON',
    content([{ index: 0, input: 'a', answer: '{}', success: true, ...invoice }]),
    '分析结果',
    [[1, 'a', '001', '品名：咨询；数量：1', false, '', '完成']],
  ],
])('the sheet of %s', (_, given, name, rows) => {
  expect(buildXlsxPayload(given).sheets).toMatchObject([{ name, rows }]);
});

test.each<[string, unknown, unknown[]]>([
  ['a JSON answer', invoice, ['发票号', '001', '明细', '品名：咨询；数量：1', '已付', '否']],
  ['rows', [{ 客户: '甲', 金额: 1.5 }], ['甲', '1.5']],
])('a report of %s shows no JSON', (_, datum, cells) => {
  // The rows get `columns`, which keeps a single record a table row with its headers. The invoice
  // has none and becomes a table of names and contents.
  const given = content(datum, Array.isArray(datum) ? { columns: ['客户', '金额'] } : {});
  const [section] = buildDocxPayload(given).sections;
  expect(section?.table?.rows.flat()).toEqual(cells);
});

test('a chapter that only has further headings gets its slide', () => {
  // The first heading has no text before the next one, yet needs a slide of its own.
  const given = content({
    answer: '# 三、结论\n\n## 3.1 可签\n\n甲\n\n## 3.2 明细\n\n| 项 |\n|---|\n| 乙 |',
  });
  const titles = buildPptxPayload(given).slides?.map(({ title }) => title);
  expect(titles).toEqual(
    ['三、结论', '3.1 可签', '3.2 明细'].map((name) => expect.stringContaining(name)),
  );
});

test('slides stop at twenty items, and say so', () => {
  const given = content(Array.from({ length: 25 }, (_, at) => `要点${at + 1}`));
  // Each text makes one slide, so from index 19 on there are the twentieth item and the closing
  // notice.
  expect(buildPptxPayload(given).slides?.slice(19)).toEqual([
    { title: '第 20 项', content: '要点20' },
    { title: '请注意', content: '共 25 项，演示文稿只列出了前 20 项' },
  ]);
  // The builder adds to the array it was given, which is how the caller learns of the five items
  // left out.
  expect(given.warnings).toHaveLength(1);
});
