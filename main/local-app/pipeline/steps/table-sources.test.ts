/*
 * Checks the names under which columns are later matched: a table's unit is added to columns of
 * money only, and a column without amounts borrows the name that another table gives it, unless
 * amounts or a neighbouring column stand in the way.
 */
import { expect, test } from 'vitest';
import { sourcesIn } from './table-sources.ts';

test('the unit of a title is that of amounts, whichever time they are of, and of no count', () => {
  const amounts = [
    '金额',
    '一月',
    '12月',
    '下月',
    '2024年12月31日',
    '61-90天',
    '本年',
    '上半年',
    '當月',
    '期末数',
  ];
  const others = ['人数', '设计数量', '工作日', '使用年', '税率'];
  // The same 8.5 stands in each column, so only the name can decide which ones get the unit.
  const row = Object.fromEntries([...amounts, ...others].map((name) => [name, 8.5]));
  const [source] = sourcesIn([
    { fileName: '表.xlsx', tables: [[row]], origins: [{ unit: '万元' }] },
  ]);
  expect(source?.columns.map(({ name }) => name)).toEqual([
    ...amounts.map((name) => `${name}（万元）`),
    ...others,
  ]);
});

type Sheet = [unit: string, ...rows: Record<string, unknown>[]];

// An amount under the plain name in one table stops the borrowing in all: 60000 keeps the third
// table at 7月. Where two tables tell a unit, the later spelling wins, hence the narrow brackets of
// 金额(万元).
test.each<[string, Sheet[], names: string[][]]>([
  [
    'takes the name that it has elsewhere',
    [
      ['万元', { '7 月': null }, { '7 月': ' ' }, { '7 月': '—' }, { '7 月': '待定' }, {}],
      ['万元', { '7月': 5 }],
      ['元', { '7月（元）': '' }],
    ],
    [['7月（万元）'], ['7月（万元）'], ['7月（万元）']],
  ],
  [
    'takes it from a header that tells the unit, and what stands below the table fills nothing',
    [
      ['元', { '7月(万元)': 5 }],
      [
        '万元',
        { 项目: '收入', '6月': 4, '7月': '' },
        { 项目: '制表：张三', '7月': '日期：2026-06-30' },
      ],
    ],
    [['7月(万元)'], ['项目', '6月（万元）', '7月(万元)']],
  ],
  [
    'keeps its own where a table has amounts under that',
    [
      ['万元', { '7月': 5 }],
      ['元', { '7月（元）': 60000 }],
      ['万元', { '7月': '-' }],
    ],
    [['7月（万元）'], ['7月（元）'], ['7月']],
  ],
  [
    'keeps its own where its table has the other name',
    [
      ['万元', { 金额: 5 }],
      ['元', { '金额(万元)': 7, 金额: '' }],
      ['元', { 金额: '', '金 额': '' }],
    ],
    [['金额（万元）'], ['金额(万元)', '金额'], ['金额(万元)', '金 额']],
  ],
])('an empty column %s', (_, sheets, names) => {
  // No `columns` are passed, so the keys of each table's first row serve as its columns.
  const sources = sourcesIn(
    sheets.map(([unit, ...rows]) => ({ fileName: '表.xlsx', tables: [rows], origins: [{ unit }] })),
  );
  expect(sources.map(({ columns }) => columns.map(({ name }) => name))).toEqual(names);
});
