import ExcelJS from 'exceljs';
import { expect, test } from 'vitest';
import { faultsOf, partsOf } from '../testing/inspect.ts';
import { many, workbook } from '../testing/samples.ts';
import { colLetter } from './cells.ts';
import { generateXlsx } from './xlsx-engine.ts';

async function readBack(sheets: unknown[]): Promise<ExcelJS.Worksheet[]> {
  const bytes = new Uint8Array(await generateXlsx({ sheets }));
  return (await new ExcelJS.Workbook().xlsx.load(bytes.buffer)).worksheets;
}
const sheetOf = async (sheet: object) => (await readBack([sheet]))[0]!;

test('every kind of sheet gives a sound file', async () => {
  const bytes = await generateXlsx(workbook);
  expect(await faultsOf(bytes, 'xlsx')).toEqual([]);
  expect(partsOf(bytes)('xl/sharedStrings.xml')).toContain('😀 _x005F_x0041_');
  expect(await faultsOf(await generateXlsx({ sheets: [] }), 'xlsx')).toEqual([]);
});

test('declared columns get widths, bands, a filter, and totals with their stored values', async () => {
  const sheet = await sheetOf({
    headers: [{ text: '项目' }, { text: '一'.repeat(19), key: 'n' }, { text: '金额', key: 'sum' }],
    rows: many(10, (n) => ({ 项目: `第${n}项`, n, sum: 1_000_000_000.1, other: '无此列' })),
    rawRows: [['不用']],
    totals: { sum: 'sum', n: 'average', missing: 'max' },
  });
  expect(sheet.getRow(12).values).toEqual([
    undefined,
    '合计',
    { formula: 'AVERAGE(B2:B11)', result: 5.5 },
    { formula: 'SUM(C2:C11)', result: 10_000_000_001 },
  ]);
  expect(sheet.autoFilter).toBe('A1:C11');
  expect(sheet.columns.map(({ width }) => width)).toEqual([
    12,
    42,
    expect.toSatisfy((width: number) => width > 18),
  ]);
  expect(sheet.getCell('A2').fill).toMatchObject({ fgColor: { argb: 'FFF1F0FF' } });
  expect(sheet.getCell('A3').fill).toMatchObject({ pattern: 'none' });
  expect(sheet.views).toMatchObject([{ state: 'frozen', ySplit: 1 }]);
});

test('a total in the first column takes the label’s place; without rows there is none', async () => {
  const sheet = { headers: [{ text: '数' }], totals: { 数: 'count' } };
  const filled = await sheetOf({ ...sheet, rows: [[1], ['二'], [3]], autoFilter: false });
  expect(filled.getCell('A5').value).toEqual({ formula: 'COUNT(A2:A4)', result: 2 });
  expect(filled.autoFilter).toBeUndefined();
  expect((await sheetOf(sheet)).rowCount).toBe(1);
});

test('amounts are formatted, and no value becomes a formula or a link', async () => {
  const values = [
    99.5,
    100,
    -150,
    '1234',
    null,
    '=1+1',
    { formula: 'A1' },
    { text: 'a', hyperlink: 'https://a.example' },
  ];
  const sheet = await sheetOf({ rawRows: [['表头'], values], freezeRow: 0 });
  const cells = many(values.length, (n) => sheet.getCell(2, n));
  expect(cells.slice(0, 4).map(({ numFmt, alignment }) => [numFmt, alignment.horizontal])).toEqual([
    [undefined, 'right'],
    ['#,##0.00', 'right'],
    ['#,##0.00', 'right'],
    [undefined, undefined],
  ]);
  expect(cells[4]?.border).toBeUndefined();
  expect(cells.slice(5).map(({ value }) => typeof value)).toEqual(['string', 'string', 'string']);
  expect(sheet.views ?? []).toEqual([]);
});

test('a text too long for a cell goes on below', async () => {
  const long = '😀'.repeat(20_000);
  const sheet = await sheetOf({ rawRows: [['表头'], [long]] });
  const pieces = [sheet.getCell('A2').text, sheet.getCell('A3').text];
  expect(pieces.map(({ length }) => length)).toEqual([32_766, 7234]);
});

test('sheet names that Excel refuses are mended', async () => {
  const long = '长'.repeat(40);
  const sheets = await readBack(
    ['a/b:[c]', 'A_B__C_', "'引号'", '', 'History', long, long].map((name) => ({ name })),
  );
  expect(sheets.map(({ name }) => name)).toEqual([
    'a_b__c_',
    'A_B__C_ (2)',
    '引号',
    'Sheet4',
    'History (2)',
    long.slice(0, 31),
    `${long.slice(0, 27)} (2)`,
  ]);
});

test('column letters', () => {
  expect([1, 26, 27, 52, 702, 703].map(colLetter)).toEqual(['A', 'Z', 'AA', 'AZ', 'ZZ', 'AAA']);
});

test('a total counts numbers written as text, and is no 0 below amounts that it cannot read', async () => {
  const sheet = await sheetOf({
    headers: ['编号', '金额', '概数'].map((text) => ({ text })),
    rows: [
      ['001', '1,200.50', '3 万元'],
      ['002', 300, '5 万元'],
    ],
    totals: { 金额: 'sum', 概数: 'sum' },
  });
  expect(sheet.getRow(2).values).toEqual([undefined, '001', 1200.5, '3 万元']);
  expect(sheet.getRow(4).values).toEqual([
    undefined,
    '合计',
    { formula: 'SUM(B2:B3)', result: 1500.5 },
  ]);
});

test('a column grows for a text that the tallest row would hide', async () => {
  const sheet = await sheetOf({ rawRows: [['说明'], ['应收账款'.repeat(60)]] });
  expect(sheet.getColumn(1).width).toBe(40);
  expect(sheet.getRow(2).height).toBeLessThan(409);
});
