/*
 * Holds the readers of workbooks, CSV, text, Word and PDF to exact results. Most tests put a
 * sample, an altered copy of one or a file built in place into the desk's folder, parse it and
 * compare text and tables. What matters throughout is that amounts, account numbers and dates come
 * out as the document holds them, and that a cut is reported.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { describe, expect, test } from 'vitest';
import { sample, useDesk } from './testing/desk.ts';

const { put, parse } = useDesk();

/** The sample with one of its parts rewritten. */
function edited(name: string, part: string, change: (xml: string) => string): string {
  // Only the named part changes; the others go back into the archive as they were. A `change` that
  // matches nothing leaves the sample intact, so a test must expect something the sample itself
  // doesn't give.
  const parts = unzipSync(sample(name));
  return put(name, zipSync({ ...parts, [part]: strToU8(change(strFromU8(parts[part]!))) }));
}

describe.each(['ledger.xlsx', 'ledger.xls'])('%s', (name) => {
  test('gives stored values; a merged label stands in each row, a merged amount once', async () => {
    const { tables, text, meta, truncated } = await parse(put(name));
    // The label 销售部 is repeated in its second row, but the merged 5000 isn't, or a sum over the
    // column would count it twice. The row of totals ends at its last filled cell.
    expect(tables?.[0]?.map(Object.values)).toEqual([
      ['销售部', '2024-03-05', '202403050001234', '1200.55', '5000', '013800138000'],
      ['销售部', '2024-12-31 14:30:00', '24312000000012345678', '-0.1', '', '含税\n已付'],
      ['合计', '', '', '1200.45'],
    ]);
    expect(text).toMatch(/^\[Sheet: 明细]\n部门\t日期\t流水号\t金额\t预算\t备注\n销售部\t/);
    // The empty sheet is named among the three sheets but yields no table, hence two tables.
    expect([tables?.length, meta.sheets, truncated]).toEqual([2, ['明细', '空表', '工资'], false]);
  });

  test('is read by sheet and from a header row', async () => {
    // A value beyond the last heading is named after its column, counted from zero: the third
    // becomes `col2`. An error value stays in the text as the sheet shows it.
    expect(await parse(put(name), { sheetName: '工资', headerRow: 3 })).toMatchObject({
      text: '[Sheet: 工资]\n姓名\t实发\n张三\t8000\t补发\n李四\t#DIV/0!',
      tables: [[{ 姓名: '张三', 实发: '8000', col2: '补发' }, { 姓名: '李四' }]],
    });
    // An unknown sheet is no failure: the answer is empty but lists the sheets that could be asked
    // for.
    expect(await parse(put(name), { sheetName: '无' })).toMatchObject({
      success: true,
      text: '',
      tables: [],
      meta: { sheets: ['明细', '空表', '工资'] },
    });
  });

  test('keeps the row that crosses the limit whole, and says that it was cut', async () => {
    // 备注 is the last column, so its value proves that the row wasn't cut in the middle.
    expect(await parse(put(name), { maxChars: 5 })).toMatchObject({
      tables: [[{ 备注: '013800138000' }]],
      truncated: true,
    });
  });
});

// The stored number is 45356 in each case, and only the format decides how it reads. The day is
// kept even where the cell shows just the time. As a sum of hours it is 45356 × 24 = 1088544.
test.each([
  ['a built-in date format of Chinese Excel', 31, '2024-03-05'],
  ['another one', 57, '2024-03-05'],
  ['no date format', 4, '45356'],
  ['the time of day alone (h:mm)', 20, '2024-03-05'],
  ['a sum of hours ([h]:mm:ss)', 46, '1088544:00:00'],
])('a number with %s', async (_, format, text) => {
  const path = edited('ledger.xlsx', 'xl/styles.xml', (xml) =>
    xml.replaceAll('<xf numFmtId="165"', `<xf numFmtId="${format}"`),
  );
  expect((await parse(path)).tables?.[0]?.[0]?.['日期']).toBe(text);
});

test.each([
  ['a day of the week', '[$-804]aaaa;@', '2024-03-05'],
  ['a code', '000000', '045356'],
])('a number that is shown as %s', async (_, format, text) => {
  // In a replacement text `$$` stands for one dollar. The inner call has to produce that pair,
  // which takes four dollars in its own replacement.
  const path = edited('ledger.xlsx', 'xl/styles.xml', (xml) =>
    xml.replace(/(<numFmt numFmtId="165" formatCode=")[^"]*/, `$1${format.replace('$', '$$$$')}`),
  );
  // A format that shows only the weekday still gives the full date, while six zeros pad 45356 to
  // 045356.
  expect((await parse(path)).tables?.[0]?.[0]?.['日期']).toBe(text);
});

// Excel keeps 15 digits, and a JavaScript number is exact only up to about 16. These have 16, 19
// and 35, so they come out right only if the digits are taken from the file as text.
test.each(['6222021234567890123', '1234567890123456', '-12345678901234567890123456789012345'])(
  'a number with more digits than Excel keeps has them all: %s',
  async (number) => {
    const path = edited('ledger.xlsx', 'xl/worksheets/sheet1.xml', (xml) =>
      xml.replace('202403050001234', number),
    );
    expect((await parse(path)).tables?.[0]?.[0]?.['流水号']).toBe(number);
  },
);

test('an error that is younger than the library keeps its name', async () => {
  // Turns the amount's cell into one of type `e`, an error, that holds a name instead of a number.
  const path = edited('ledger.xlsx', 'xl/worksheets/sheet1.xml', (xml) =>
    xml.replace(/ t="n"><v>1200.55</, ' t="e"><v>#SPILL!<'),
  );
  expect((await parse(path)).tables?.[0]?.[0]?.['金额']).toBe('#SPILL!');
});

test('a rare character may be written as a number, in cells and names of sheets', async () => {
  // Decimal 134071 and hexadecimal 20BB7 are the same character. It lies above FFFF and takes two
  // units in a JavaScript string, so decoding it as one unit would give a wrong character.
  const path = edited('ledger.xlsx', 'xl/sharedStrings.xml', (xml) =>
    xml.replace('销售部', '&#134071;&#x20BB7;&#38134;&amp;'),
  );
  expect((await parse(path)).tables?.[0]?.[0]?.['部门']).toBe('𠮷𠮷银&');
});

test('a formatted cell in the last corner of a sheet, or a comment after it, changes nothing', async () => {
  // Must be read before the edit, since `edited` puts its copy under the same name.
  const { text } = await parse(put('ledger.xlsx'));
  // The last cell a sheet can have, with a style and no value. A reader that trusts the used range
  // would walk more than a million rows of 16,384 columns.
  const corner = '<row r="1048576"><c r="XFD1048576" s="1"/></row></sheetData>';
  const path = edited(
    'ledger.xlsx',
    'xl/worksheets/sheet1.xml',
    (xml) => `${xml.replace('</sheetData>', corner)}<!-- 导出完成 -->`,
  );
  expect((await parse(path)).text).toBe(text);
});

// The ending says workbook, but the contents are an HTML table and tab-separated text. Values must
// stay text: as numbers, the account would lose its leading zero and 1.50 would become 1.5.
test.each([
  '<table><tr><td>账号</td><td>余额</td></tr><tr><td>0622021234567890123</td><td>1.50</td></tr></table>',
  '账号\t余额\r\n0622021234567890123\t1.50\r\n',
])('a bank’s export that is only named like a workbook: %j', async (content) => {
  expect((await parse(put('流水.xls', content))).tables).toEqual([
    [{ 账号: '0622021234567890123', 余额: '1.50' }],
  ]);
});

describe('CSV and text', () => {
  const utf16 = sample('utf-16.csv');
  // `TextDecoder` drops the byte order mark, so this is the text that each encoding below should
  // give, mark or no mark.
  const whole = new TextDecoder('utf-16le').decode(utf16);

  // `subarray(2)` cuts off the two bytes of the mark. `swap16` works in place, hence the copy:
  // otherwise the other rows, which share the sample, would be swapped too.
  test.each([
    ['GBK', sample('gbk.csv')],
    ['UTF-16', utf16],
    ['UTF-16 without a mark', utf16.subarray(2)],
    ['UTF-16, high byte first', Buffer.from(utf16).swap16()],
    ['UTF-8', whole],
    ['UTF-8 with a mark', `\ufeff${whole}`],
  ])('in %s, with quoted commas, quotes and line breaks', async (_, content) => {
    expect((await parse(put('客户.csv', content))).tables).toEqual([
      [
        { 客户: '北京,朝阳分公司', 金额: '1,200.50', 备注: '第一行\n第二行' },
        { 客户: '陈喆', 金额: '013800138000', 备注: '他说"好"' },
      ],
    ]);
    expect((await parse(put('客户.txt', content))).text).toBe(whole);
  });

  // Latin letters in UTF-16 have a zero in every second byte, so zeros hint at that encoding. A
  // few strays must not tip the choice, and they stay in the text.
  test.each([
    ['UTF-8', Buffer.from('name,amount\nabc\0,100\nabcd\0e,200\nabcdef,300\n')],
    [
      'GBK',
      Buffer.concat([
        Buffer.from('bfcdbba7c3fbb3c6002cbdf0b6ee0a0a000a', 'hex'),
        Buffer.from('b1b1bea92c3130300a'.repeat(9), 'hex'),
      ]),
    ],
  ])('stray zero bytes in %s make no other text of it', async (_, content) => {
    const { text } = await parse(put('流水.txt', content));
    expect(text).toMatch(/^(name,amount\nabc\0,100|客户名称\0,金额\n\n\0\n北京,100)\n/);
  });

  // 一 is U+4E00, so its low byte is zero. Low byte first, the 30 of them put zeros in even places,
  // where text with the high byte first has them, against only two from the line breaks in odd
  // places.
  test('in UTF-16 without a mark 一 is a word like any other', async () => {
    const text = `${'双方协商一致'.repeat(30)}\n第二条\n`;
    expect((await parse(put('合同.txt', Buffer.from(text, 'utf16le')))).text).toBe(text);
  });

  // Many byte pairs are valid in both encodings, so validity alone doesn't decide. The first and
  // last rows give the same traditional text from different bytes: the mainland's encoding holds
  // such characters too, so they are no proof of Hong Kong's. 北京 has only four bytes to go by.
  test('of Hong Kong’s and the mainland’s encoding the right one is found, however short', async () => {
    for (const [hex, text] of [
      ['abc8a4e1a657bad92caaf7c342', '客戶名稱,金額'],
      ['bfcdbba7c3fbb3c62cbdf0b6ee', '客户名称,金额'],
      ['b1b1bea9', '北京'],
      ['b260a4f496f5bb41abcc9068', '深水埗翠屏邨'],
      ['bfcd91f4c3fbb7512cbdf0ee7e', '客戶名稱,金額'],
    ] as const) {
      expect((await parse(put('a.txt', Buffer.from(hex, 'hex')))).text).toBe(text);
    }
  });

  // The separator is the one that splits the rows evenly, not the most frequent sign: thousands
  // commas lose to tabs or bars, and semicolons under a heading without any are content. A title
  // line above the headings is passed over, and a tab that guards leading zeros is dropped. The
  // odd name needs `Object.fromEntries`, because `__proto__` in a literal would set the prototype
  // instead of a key. Headings without rows give no table.
  test.each([
    ['a.TSV', '甲\t\n1,5\t2\t3', [[{ 甲: '1,5', col1: '2', col2: '3' }]]],
    ['mixed-line-ends.csv', '甲\r1\r\n\n2\n', [[{ 甲: '1' }, { 甲: '2' }]]],
    [
      'open-quote.csv',
      '甲,乙\n"1,2\n3,4',
      [
        [
          { 甲: '1', 乙: '2' },
          { 甲: '3', 乙: '4' },
        ],
      ],
    ],
    [
      'tabs.csv',
      '甲\t乙\n1,200.00\t2\n3,400.50\t4',
      [
        [
          { 甲: '1,200.00', 乙: '2' },
          { 甲: '3,400.50', 乙: '4' },
        ],
      ],
    ],
    [
      'bars.csv',
      '甲|乙\n1,200|2\n3|4',
      [
        [
          { 甲: '1,200', 乙: '2' },
          { 甲: '3', 乙: '4' },
        ],
      ],
    ],
    ['one-column.csv', '标签\n红;绿\n蓝;黄', [[{ 标签: '红;绿' }, { 标签: '蓝;黄' }]]],
    ['semicolons.csv', '甲;乙\n1,5;2,5', [[{ 甲: '1,5', 乙: '2,5' }]]],
    [
      'guarded-codes.csv',
      '流水\n单号,金额\n001\t,5\n002\t,6',
      [
        [
          { 单号: '001', 金额: '5' },
          { 单号: '002', 金额: '6' },
        ],
      ],
    ],
    [
      'odd-name.csv',
      '__proto__,甲\n1,2',
      [
        [
          Object.fromEntries([
            ['__proto__', '1'],
            ['甲', '2'],
          ]),
        ],
      ],
    ],
    ['header.csv', '甲,乙\n', []],
    ['blank.csv', '\n \n', []],
  ])('%s', async (name, content, tables) => {
    expect((await parse(put(name, content))).tables).toEqual(tables);
  });

  test('a cut leaves no half amount and no half character', async () => {
    // The heading and 100 take 7 characters with their line breaks. The limit of 9 falls inside
    // 2000, and a 20 left over would look like a real amount, so that row goes entirely.
    expect(await parse(put('a.csv', '金额\n100\n2000\n'), { maxChars: 9 })).toMatchObject({
      text: '金额\n100\n',
      tables: [[{ 金额: '100' }]],
      truncated: true,
    });
    // The fourth unit is the first half of 𠮷, so 3 remain. Characters and words are counted after
    // the cut, but the size is that of the whole file: 3 + 1 + 3 + 4 + 27,000 bytes.
    expect(await parse(put('a.txt', `甲 乙𠮷${'田'.repeat(9000)}`), { maxChars: 4 })).toMatchObject(
      {
        text: '甲 乙',
        truncated: true,
        meta: { charCount: 3, wordCount: 2, sizeBytes: 27_011 },
      },
    );
  });
});

describe('Word', () => {
  test('keeps a table’s figures beside their names, and finds the sections', async () => {
    const { text, sections } = await parse(put('contract.docx'));
    expect(text).toContain('第一条 价款\n\n项目\t金额\n人工费\t1,200.50元\n');
    // Text before the first heading gets a section with a substitute heading, so nothing is lost
    // from the list.
    expect(sections).toEqual([
      { heading: '（无标题段落）', content: '工程施工合同，签订于2024年3月5日' },
      { heading: '第一条 价款', content: expect.stringMatching(/人工费 +1,200.50元$/) as string },
      { heading: '第二条 期限', content: '乙方应于2024/6/30前完工。' },
    ]);
  });

  test('reads the old format, with its tables', async () => {
    expect((await parse(put('contract.doc'))).text).toContain(
      '第一条 价款\n项目\t金额\n人工费\t1,200.50元\n',
    );
  });

  test('still gives the text when only the numbering is damaged', async () => {
    // The archive stays sound and only this XML breaks off after 70 characters, so the body can
    // still be read.
    const path = edited('contract.docx', 'word/numbering.xml', (xml) => xml.slice(0, 70));
    expect((await parse(path)).text).toContain('第二条 期限');
  });
});

/** A PDF of these objects, the first its root. */
function pdfOf(objects: string[]): string {
  // Numbers the objects from 1 in the order given, so `3 0 R` means the third. There is no
  // cross-reference table: the reader has to find the objects by these lines.
  const written = objects.map((object, at) => `${at + 1} 0 obj\n${object}\nendobj\n`);
  return `%PDF-1.4\n${written.join('')}trailer\n<</Root 1 0 R>>\n%%EOF`;
}

describe('PDF', () => {
  test.each(['contract.pdf', 'read-only.pdf'])(
    '%s: an empty page keeps its number',
    async (name) => {
      // The limit cuts `text` to its first 6 characters but not `pages`, whose first page still
      // holds a later line. The empty second page is missing there, yet it counts in `pageCount`.
      const { text, pages, meta, truncated } = await parse(put(name), { maxChars: 6 });
      expect([text, truncated, meta.pageCount]).toEqual(['工程施工合同', true, 3]);
      expect(pages?.map(({ pageNum }) => pageNum)).toEqual([1, 3]);
      expect(pages?.[0]?.text).toMatch(/人工费 +1,200.50/);
    },
  );

  test('printed by a browser has characters, not radicals', async () => {
    const { text, pages } = await parse(put('printed.pdf'));
    // Some PDFs map characters to lookalike radicals, which no search would find. Folding all
    // compatibility forms would go too far: ① would become 1 and the wide brackets narrow ones.
    expect([text, pages]).toEqual(['工资一览：人力成本（二月）①', undefined]);
  });

  test('what was filled into a form stands where its field does', async () => {
    const drawn =
      'BT /F 10 Tf 10 80 Td (Name: __________ Date: __________) Tj 0 -20 Td (Paid by) Tj 0 -20 Td (Tax) Tj ET';
    // A PDF string in UTF-16 begins with the mark FEFF and has the high byte first, while Node
    // writes the low byte first, hence the swap.
    const hex = (text: string) => `<feff${Buffer.from(text, 'utf16le').swap16().toString('hex')}>`;
    // The fields are listed out of reading order on purpose, so only their rectangles can place
    // them: the date comes before the name and 13,000.00 before 1,000.00. The choice field stores
    // `b`, and its options translate that into the 转账 a reader sees.
    const fields = [
      ['150 78 200 90', '/FT/Tx/V(2025-03-05)'],
      ['42 78 95 90', `/FT/Tx/V${hex('华信公司')}`],
      ['60 58 90 70', `/FT/Ch/V(b)/Opt[[(a)${hex('现金')}][(b)${hex('转账')}]]`],
      ['35 38 45 50', '/FT/Btn/V/Yes/AS/Yes/AP<</N<</Yes 5 0 R>>>>'],
      ['150 38 200 50', '/FT/Tx/V(13,000.00)'],
      ['60 38 110 50', '/FT/Tx/V(1,000.00)'],
      ['100 5 190 25', '/FT/Tx/V(2)'],
      ['10 5 90 25', `/FT/Tx/V${hex('备注')}`],
    ].map(([rect, value], at) => `<</Subtype/Widget/T(${at})/Rect[${rect}]${value}>>`);
    const page = `/MediaBox[0 0 300 99]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>`;
    const file = pdfOf([
      '<</Type/Catalog/Pages 2 0 R/AcroForm<</Fields[]>>>>',
      '<</Type/Pages/Kids[3 0 R]/Count 1>>',
      `<</Type/Page/Parent 2 0 R${page}/Annots[${fields.join('')}]>>`,
      `<</Length ${drawn.length}>>\nstream\n${drawn}\nendstream`,
      '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ]);
    // A value takes the place of the underscores it covers, and a ticked box becomes ☑. The two
    // lowest fields have no printed text beside them and form a line of their own, from left to
    // right.
    expect((await parse(put('表.pdf', file))).text.split('\n')).toEqual([
      'Name: 华信公司 Date: 2025-03-05',
      'Paid by 转账',
      'Tax ☑ 1,000.00 13,000.00',
      '备注 2',
    ]);
  });

  test('of a bank keeps each amount in its column', async () => {
    // The first number is the height on the page; the cells after it start 80 units apart. An
    // empty cell draws nothing, so only the position tells a deposit from a withdrawal.
    const lines = [
      [80, '', 'Deposit', 'Withdrawal', 'Balance'],
      [60, '0012', '', '8,200.00', '112,300.00'],
      [40, '', '500.00', '', '112,800.00'],
    ] as const;
    const drawn = lines.flatMap(([y, ...cells]) =>
      cells.map((cell, at) => cell && `BT /F 10 Tf ${20 + at * 80} ${y} Td (${cell}) Tj ET`),
    );
    // Browsers print a page to a scale.
    const content = ['.75 0 0 .75 0 0 cm', ...drawn].join('\n');
    const file = pdfOf([
      '<</Type/Catalog/Pages 2 0 R>>',
      '<</Type/Pages/Kids[3 0 R]/Count 1>>',
      '<</Type/Page/Parent 2 0 R/MediaBox[0 0 400 99]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
      `<</Length ${content.length}>>\nstream\n${content}\nendstream`,
      '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
    ]);
    // Columns begin at characters 0, 16, 32 and 48. Closing the gaps would move 8,200.00 from the
    // withdrawals to the deposits.
    expect((await parse(put('流水.pdf', file))).text.split('\n')).toEqual([
      '                Deposit         Withdrawal      Balance',
      '0012                            8,200.00        112,300.00',
      '                500.00                          112,800.00',
    ]);
  });

  test('with a Chinese font that it does not embed', async () => {
    // The two codes are 发票 in the encoding that the font names. With no font file and no table to
    // Unicode in the PDF, the reader must bring its own tables for that encoding.
    const drawn = 'BT /F 12 Tf 20 50 Td <B7A2C6B1> Tj ET';
    const objects = [
      '<</Type/Catalog/Pages 2 0 R>>',
      '<</Type/Pages/Kids[3 0 R]/Count 1>>',
      '<</Type/Page/Parent 2 0 R/MediaBox[0 0 99 99]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
      `<</Length ${drawn.length}>>\nstream\n${drawn}\nendstream`,
      '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/GBK-EUC-H/DescendantFonts[6 0 R]>>',
      '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/FontDescriptor<</FontName/STSong-Light/Flags 6>>' +
        '/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>',
    ];
    expect((await parse(put('发票.pdf', pdfOf(objects)))).text).toBe('发票');
  });
});
