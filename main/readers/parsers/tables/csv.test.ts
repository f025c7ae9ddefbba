/*
 * Checks how many tables `parseCsv` finds where empty lines part the rows, follow each row or come
 * in great number.
 */
import { expect, test } from 'vitest';
import { parseCsv } from './csv.ts';

const HIRED = ['人员', '姓名,岗位,工资', '张三,工程师,8000', '李四,设计师,9000'];
const BOUGHT = ['设备', '设备,供应商,金额', '服务器,远航,35000', '电脑,启明,5000'];

test.each([
  ['one empty line parts two tables', [...HIRED, '', ...BOUGHT].join('\n'), 2],
  [
    'so it does above others at the end',
    [...HIRED, '', ...BOUGHT, ...Array(9).fill(',,')].join('\n'),
    2,
  ],
  ['one after each line parts none', [...HIRED, ...BOUGHT].join('\r\r\n'), 1],
])('%s', (_, text, count) => {
  expect(parseCsv(text, undefined, Infinity).tables).toHaveLength(count);
});

// No time is measured: only the runner's own timeout tells a slow run.
test('a long list of one column in small groups takes no longer than others', () => {
  const groups = Array.from({ length: 100_000 }, (_, at) => `纸${at}\n${at}\n`);
  expect(parseCsv(groups.join('\n'), undefined, Infinity).tables).toHaveLength(1);
});
