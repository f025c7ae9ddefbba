/*
 * Checks the xlsx engine from the outside: a payload goes into `generateXlsx`, and the bytes are
 * read again with ExcelJS or searched for faults. Most tests go through `readBack` or its short
 * form `sheetOf` for a single sheet, then compare values, formats and layout. Rows, columns and
 * cells count from 1 in ExcelJS, so the header is row 1 and the data begins in row 2.
 */
import ExcelJS from 'exceljs';
import { expect, test } from 'vitest';
import { faultsOf, partsOf } from '../testing/inspect.ts';
import { many, workbook } from '../testing/samples.ts';
import { colLetter } from './cells.ts';
import { generateXlsx } from './xlsx-engine.ts';

async function readBack(sheets: unknown[]): Promise<ExcelJS.Worksheet[]> {
  // The copy has a buffer of its own. The result itself could be a view into a larger one, and
  // `.buffer` would then hand over foreign bytes as well.
  const bytes = new Uint8Array(await generateXlsx({ sheets }));
  return (await new ExcelJS.Workbook().xlsx.load(bytes.buffer)).worksheets;
}
const sheetOf = async (sheet: object) => (await readBack([sheet]))[0]!;

test('every kind of sheet gives a sound file', { tags: 'linux' }, async () => {
  const bytes = await generateXlsx(workbook);
  expect(await faultsOf(bytes, 'xlsx')).toEqual([]);
  // Excel reads `_x0041_` in a text as the letter A. To keep it literal, its first underscore has
  // to be written as `_x005F_`.
  expect(
    partsOf(bytes)('xl/worksheets/sheet1.xml') + partsOf(bytes)('xl/worksheets/sheet2.xml'),
  ).toContain('😀 _x005F_x0041_');
  // Even an empty list must give a valid file, which needs at least one sheet.
  expect(await faultsOf(await generateXlsx({ sheets: [] }), 'xlsx')).toEqual([]);
});

test('declared columns get widths, bands, a filter, and totals with their stored values', async () => {
  // The field `other`, the `rawRows` beside `rows` and the total of a missing column must all
  // leave no trace.
  const sheet = await sheetOf({
    headers: [{ text: '项目' }, { text: '一'.repeat(19), key: 'n' }, { text: '金额', key: 'sum' }],
    rows: many(10, (n) => ({ 项目: `第${n}项`, n, sum: 1_000_000_000.1, other: '无此列' })),
    rawRows: [['不用']],
    totals: { sum: 'sum', n: 'average', missing: 'max' },
  });
  // Ten rows fill rows 2 to 11, so the totals stand in row 12. The average of 1 to 10 is 5.5. The
  // first item is undefined because ExcelJS leaves index 0 empty.
  expect(sheet.getRow(12).values).toEqual([
    undefined,
    '合计',
    { formula: 'AVERAGE(B2:B11)', result: 5.5 },
    { formula: 'SUM(C2:C11)', result: 10_000_000_001 },
  ]);
  // The filter ends at row 11, or sorting would move the totals in among the data.
  expect(sheet.autoFilter).toBe('A1:C11');
  expect(sheet.columns.map(({ width }) => width)).toEqual([
    12,
    42,
    expect.toSatisfy((width: number) => width > 18),
  ]);
  // No theme is given, and the band has the `altRowBg` of the `kiv` theme. Bands begin with the
  // first data row.
  expect(sheet.getCell('A2').fill).toMatchObject({ fgColor: { argb: 'FFF1F0FF' } });
  expect(sheet.getCell('A3').fill).toMatchObject({ pattern: 'none' });
  expect(sheet.views).toMatchObject([{ state: 'frozen', ySplit: 1 }]);
});

test('a total in the first column takes the label’s place; without rows there is none', async () => {
  const sheet = { headers: [{ text: '数' }], totals: { 数: 'count' } };
  const filled = await sheetOf({ ...sheet, rows: [[1], ['二'], [3]], autoFilter: false });
  // Three rows end at row 4, so the total is in A5. COUNT passes over the text "二", which leaves
  // 2.
  expect(filled.getCell('A5').value).toEqual({ formula: 'COUNT(A2:A4)', result: 2 });
  expect(filled.autoFilter).toBeUndefined();
  expect((await sheetOf(sheet)).rowCount).toBe(1);
});

test('no value becomes a formula or a link, and an empty cell has no look', async () => {
  const values = [
    '1234',
    null,
    '=1+1',
    { formula: 'A1' },
    { text: 'a', hyperlink: 'https://a.example' },
  ];
  const sheet = await sheetOf({ rawRows: [['表头'], values], freezeRow: 0 });
  const cells = many(values.length, (n) => sheet.getCell(2, n));
  // The "object" is the null of the empty second cell, as `typeof null` gives that.
  expect(cells.map(({ value }) => typeof value)).toEqual([
    'string',
    'object',
    'string',
    'string',
    'string',
  ]);
  expect(cells[1]?.border).toBeUndefined();
  expect(sheet.views).toMatchObject([{ state: 'normal' }]);
});

// The same 1993 is grouped as a quantity but not as a serial number, and numbers such as years and
// phone numbers stay without separators.
test.each<[string, unknown[], string]>([
  ['金额', [99.5, 100, -1234.56], '#,##0.00'],
  ['税率', [0.065, 0.13], '#,##0.00####'],
  ['数量', [5, 1200, 1993], '#,##0'],
  ['年度', [2024, 2025], '0'],
  ['序号', [1, 2, 1993], '0'],
  ['行', [1992, 1993, 1994], '0'],
  ['手机号', [13_800_138_000], '0'],
])('the numbers of %s are written as its column needs it', async (text, numbers, format) => {
  const sheet = await sheetOf({ headers: [{ text }], rows: numbers.map((number) => [number]) });
  const cells = many(numbers.length, (n) => sheet.getCell(n + 1, 1));
  expect(cells.map(({ numFmt, alignment }) => [numFmt, alignment.horizontal])).toEqual(
    numbers.map(() => [format, 'right']),
  );
});

test('texts of a typed sheet become what they say, codes aside', async () => {
  // Some texts must stay texts: the codes, a 17-digit number that would lose digits beyond the 15
  // that Excel keeps, and 30 February, which is no real day.
  const sheet = await sheetOf({
    typed: true,
    headers: ['编号', '日期', '金额', '税率', '流水', '时间'].map((text) => ({ text })),
    rows: [
      ['1001', '2024-03-05', '1,200.50', '13%', '20240305000123456', '2024.3.5 14:30'],
      ['1002', '2024年2月30日', '(300.00)', '6.5%', '1', '08:30:00'],
      ['1003', '待定', '约 3 万', '免税', '2', ''],
    ],
  });
  const rows = many(3, (n) => (sheet.getRow(n + 1).values as unknown[]).slice(1));
  // The time of day is checked only as some Date, since ExcelJS adds a day of its own to it. The
  // last row is one value shorter, as its empty text leaves no cell.
  expect(rows).toEqual([
    [
      '1001',
      new Date('2024-03-05'),
      1200.5,
      0.13,
      '20240305000123456',
      new Date('2024-03-05T14:30Z'),
    ],
    ['1002', '2024年2月30日', -300, 0.065, '1', expect.any(Date)],
    ['1003', '待定', '约 3 万', '免税', '2'],
  ]);
  // The format keeps as many decimals as the text has: "13%" gives "0%" and "6.5%" gives "0.0%".
  expect(['B2', 'D2', 'D3'].map((cell) => sheet.getCell(cell).numFmt)).toEqual([
    'yyyy-mm-dd',
    '0%',
    '0.0%',
  ]);
});

// 45,721 is 5 March 2025 as Excel counts days. Month 13 is no date and 12 is too small for a day's
// number, so both stay. "(10)" is minus ten among quantities, but a mark in a list under the other
// two titles.
test.each<[string, unknown[], unknown[]]>([
  [
    '交易日期',
    ['20250305', 45_721, '2025-13-01'],
    [new Date('2025-03-05'), new Date('2025-03-05'), '2025-13-01'],
  ],
  ['下单日', [20_250_305, 12], [new Date('2025-03-05'), 12]],
  ['数量', ['(10)', '1,200', 5], [-10, 1200, 5]],
  ['序号', ['(1)', 2], ['(1)', 2]],
  ['条款', ['(1)', '(2)'], ['(1)', '(2)']],
])('what a value means depends on its column: %s', async (text, given, values) => {
  const sheet = await sheetOf({
    typed: true,
    headers: [{ text }],
    rows: given.map((value) => [value]),
  });
  expect(many(given.length, (n) => sheet.getCell(n + 1, 1).value)).toEqual(values);
});

test('a wrong detail is passed over with a note, and the rest stands', async () => {
  const notes: string[] = [];
  const sheets = [
    {
      name: ['台账'],
      headers: ['客户', { text: '金额', width: '宽' }],
      rows: [{ 客户: '甲', 金额: 1 }, null],
      totals: { 金额: 'SUM', 税额: 'sum', 客户: '' },
      freezeRow: {},
    },
  ];
  const bytes = new Uint8Array(
    await generateXlsx({ sheets, theme: 7 }, (note) => notes.push(note)),
  );
  const [sheet] = (await new ExcelJS.Workbook().xlsx.load(bytes.buffer)).worksheets;
  // The null row still takes up row 3, so the range ends at B3. "SUM" in capitals is accepted.
  expect(sheet?.getCell('B4').value).toEqual({ formula: 'SUM(B2:B3)', result: 1 });
  // The whole list is compared, so order counts, and a further note, such as one on the theme,
  // would fail the test.
  expect(notes).toEqual([
    '第 1 个工作表的「名称」无法识别，已略过',
    '第 1 个工作表的「冻结行数」无法识别，已略过',
    '第 1 个工作表第 2 列的「宽度」无法识别，已略过',
    '第 1 个工作表「税额」的合计方式无法识别，已略过',
    '第 1 个工作表「客户」的合计方式无法识别，已略过',
  ]);
});

test('a sheet prints on A4 across, one page wide, with its header on each page', async () => {
  // The name has an apostrophe and an ampersand, which have to survive in the defined name that
  // holds the print titles.
  const sheet = await sheetOf({
    name: "甲's & 乙",
    headers: [{ text: '客户' }],
    rows: [['甲']],
    freezeRow: 2,
  });
  // Paper size 9 is A4, and a height of 0 lets the sheet run over as many pages as it needs.
  expect(sheet.pageSetup).toMatchObject({
    paperSize: 9,
    orientation: 'landscape',
    fitToPage: true,
    fitToHeight: 0,
    printTitlesRow: '1:2',
  });
});

/**
 * Each emoji is two UTF-16 units, so this is 40,000 long. Excel takes 32,767 in a cell; as that is
 * odd, the cut falls at 32,766 to keep a pair whole, and 7,234 go on below.
 */
const tooLong = '😀'.repeat(20_000);
test.each<[string, object, number]>([
  ['row', { rawRows: [['表头'], [tooLong]] }, 2],
  ['first row', { rawRows: [[tooLong]] }, 1],
  ['header', { headers: [{ text: tooLong }], rows: [['甲']] }, 1],
])('a text too long for a cell of a %s goes on below', async (_, given, row) => {
  const sheet = await sheetOf(given);
  const pieces = [sheet.getCell(row, 1).text, sheet.getCell(row + 1, 1).text];
  expect(pieces.map(({ length }) => length)).toEqual([32_766, 7234]);
  // The header takes two rows here and the data row is the third, hence A1:A3. 255 is the widest
  // that Excel lets a column be.
  if ('headers' in given) {
    expect(sheet.autoFilter).toBe('A1:A3');
    expect(sheet.getColumn(1).width).toBe(255);
  }
});

test('sheet names that Excel refuses are mended', async () => {
  const long = '长'.repeat(40);
  const sheets = await readBack(
    ['a/b:[c]', 'A_B__C_', "'引号'", '', 'History', long, long].map((name) => ({ name })),
  );
  // Names clash regardless of case, so the second gets a number. A suffix counts towards the 31
  // characters: 27 and the 4 of " (2)". The empty name is replaced by one with its position, 4.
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
  // 702 is 26 × 26 + 26, the last with two letters.
  expect([1, 26, 27, 52, 702, 703].map(colLetter)).toEqual(['A', 'Z', 'AA', 'AZ', 'ZZ', 'AAA']);
});

test('a total counts numbers written as text, and is no 0 below amounts that it cannot read', async () => {
  const sheet = await sheetOf({
    headers: ['编号', '金额', '概数'].map((text) => ({ text })),
    rows: [
      ['001', '1,200.50', '3 万元'],
      ['002', 300, '5 万元'],
      ['003', '−200', '1 万元'],
    ],
    totals: { 金额: 'sum', 概数: 'sum' },
  });
  expect(sheet.getRow(2).values).toEqual([undefined, '001', 1200.5, '3 万元']);
  // 1200.5 + 300 − 200 is 1300.5. The third column gets no total at all, so the row ends after the
  // second.
  expect(sheet.getRow(5).values).toEqual([
    undefined,
    '合计',
    { formula: 'SUM(B2:B4)', result: 1300.5 },
  ]);
});

test('a column grows for a text that the tallest row would hide', async () => {
  // 440 full-width characters need many lines. 409 points is the greatest height of a row in
  // Excel.
  const sheet = await sheetOf({ rawRows: [['说明'], ['应收账款'.repeat(110)]] });
  expect(sheet.getColumn(1).width).toBe(40);
  expect(sheet.getRow(2).height).toBeLessThan(409);
});
