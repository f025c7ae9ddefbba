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
  const row = Object.fromEntries([...amounts, ...others].map((name) => [name, 8.5]));
  const [source] = sourcesIn([
    { fileName: '表.xlsx', tables: [[row]], origins: [{ unit: '万元' }] },
  ]);
  expect(source?.columns.map(({ name }) => name)).toEqual([
    ...amounts.map((name) => `${name}（万元）`),
    ...others,
  ]);
});
