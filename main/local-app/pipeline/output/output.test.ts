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
        ['1', '甲.pdf', '文件已损坏', '失败'],
        ['2', '乙.pdf', answers[1]?.answer, '完成'],
      ],
    },
  ]);
  expect(buildDocxPayload(content(answers)).sections).toEqual([
    { type: 'heading', level: 2, text: '甲.pdf' },
    { type: 'paragraph', text: '未能完成：文件已损坏' },
    { type: 'heading', level: 2, text: '乙.pdf' },
    { type: 'heading', level: 1, text: '结论' },
    { type: 'bullets', items: ['可签'] },
    { type: 'paragraph', text: '#### 附注' },
    { type: 'pagebreak' },
  ]);
});

test.each([
  ['one answer', content({ answer: '好', rawData: {} }), '分析结果', [['1', '', '好', '完成']]],
  ['a text', content('甲'), '结果', [['1', '甲']]],
  [
    'records',
    content([{ a: 1 }, { b: [2] }]),
    '数据',
    [
      ['1', ''],
      ['', '[2]'],
    ],
  ],
  [
    'a table with the names of our own fields',
    content([{ text: '问', answer: '答' }], { columns: ['text', 'answer'] }),
    '数据',
    [['问', '答']],
  ],
])('the sheet of %s', (_, given, name, rows) => {
  expect(buildXlsxPayload(given).sheets).toMatchObject([{ name, rows }]);
});

test('slides stop at twenty items, and say so', () => {
  const given = content(Array.from({ length: 25 }, (_, at) => `要点${at + 1}`));
  expect(buildPptxPayload(given).slides?.slice(19)).toEqual([
    { title: '第 20 项', content: '要点20' },
    { title: '请注意', content: '共 25 项，演示文稿只列出了前 20 项' },
  ]);
  expect(given.warnings).toHaveLength(1);
});
