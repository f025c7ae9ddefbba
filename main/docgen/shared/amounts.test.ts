/*
 * Runs whole columns through the steps that a table goes through: `addCell` tallies each cell,
 * `holdsAmounts` judges the column from the tally, and `amountIn` reads the single texts. An
 * expected `false` means that the column as a whole holds no amounts, while `undefined` marks one
 * cell without a readable amount.
 */
import { expect, test } from 'vitest';
import { addCell, amountIn, holdsAmounts, noCells } from './amounts.ts';

test.each<[column: string, cells: (string | number)[], amounts: (number | undefined)[] | false]>([
  [
    '金额',
    ['1,000.00', '(6.5)', '-¥100.00', '２００', '100.00-', '\u202D1,000\u202C', '约 3 万', '007'],
    [1000, -6.5, -100, 200, -100, 1000, undefined, undefined],
  ],
  ['金额（万元）', ['1.5', '30000元', '2 万元'], [1.5, 3, 2]],
  ['金额（港元）', ['HK$1,000', '$5', 'US$5'], [1000, 5, undefined]],
  ['电话费', ['100', '(20)'], [100, -20]],
  ['数量', [5, '(10)', '1,200'], [undefined, -10, 1200]],
  ['余额', ['1,000.00 借', '200.00 贷'], [undefined, undefined]],
  ['费用', ['房租', '水电'], false],
  ['1月', ['1200', '800.5', '补缴'], [1200, 800.5, undefined]],
  ['开户行', ['6222021001', '6222021002'], false],
  ['银行账户', ['1001', '1002'], false],
  ['分店', ['001', '12'], false],
  ['年度', ['2024'], false],
  ['条款', ['(1)', '(2)'], false],
  ['条款', ['1.1', '1.10'], false],
  ['项目', ['房租', '水电'], false],
  ['序号', ['1', '10'], [1, 10]],
  ['序号', ['1', '1.10'], false],
  ['Amount', ['HK$1,000', 'US$5'], [undefined, undefined]],
  ['备注', ['100', '补发', '离职'], false],
  ['功率', ['5W', '10k'], false],
])('%s of %j', (column, values, amounts) => {
  const cells = noCells();
  for (const value of values) addCell(cells, value, column);
  // Cells that are numbers already need no reading, so the 5 under 数量 shows as `undefined` though
  // it counts as an amount.
  const read = (value: string | number) =>
    typeof value === 'string' ? amountIn(value, column) : undefined;
  expect(holdsAmounts(column, cells) && values.map(read)).toEqual(amounts);
});
