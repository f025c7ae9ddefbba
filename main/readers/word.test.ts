/*
 * Builds small Word bodies from XML strings and checks the text that the reader takes from them.
 * The helpers nest as strings: runs go into paragraphs, fields and drawings, and linesOf wraps the
 * result as a document, lays it over the parts of a sample contract and parses the packed file.
 * Lines are compared with the empty ones left out, so blank lines between blocks make no
 * difference to a test. One test reads a file in the old format instead, without these helpers.
 */
import { strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { sample, useDesk } from './testing/desk.ts';

const { put, parse } = useDesk();

const W = 'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"';
const M = 'xmlns:m="http://schemas.openxmlformats.org/officeDocument/2006/math"';
const MC = 'xmlns:mc="http://schemas.openxmlformats.org/markup-compatibility/2006"';

const run = (text: string) => `<w:r><w:t>${text}</w:t></w:r>`;
const paragraph = (inner: string) => `<w:p>${inner}</w:p>`;
/**
 * A complex field is a row of sibling runs: begin, the instruction, separate, the shown result,
 * end. The instruction is passed as ready XML because it may hold a whole field itself; the result
 * is plain text that gets its run here.
 */
const field = (instruction: string, result: string) =>
  `<w:r><w:fldChar w:fldCharType="begin"/></w:r>${instruction}<w:r><w:fldChar w:fldCharType="separate"/></w:r>` +
  `${run(result)}<w:r><w:fldChar w:fldCharType="end"/></w:r>`;
const instruction = (text: string) => `<w:r><w:instrText>${text}</w:instrText></w:r>`;

/** In its newer and its older form, as Word writes it. */
const drawing = (inner: string) => {
  // The same box goes into both forms, so a reader that took Choice and Fallback alike would give
  // its words twice, and those of a drawing in a drawing four times.
  const box = `<w:txbxContent>${paragraph(inner)}</w:txbxContent>`;
  return `<mc:AlternateContent><mc:Choice>${box}</mc:Choice><mc:Fallback><w:pict>${box}</w:pict></mc:Fallback></mc:AlternateContent>`;
};

/** The lines of a document with this body. */
async function linesOf(body: string, parts: Record<string, string> = {}): Promise<string[]> {
  // The prefixes w, m and mc are bound on the root, so the snippets can use them freely; a snippet
  // with another prefix, such as o, has to declare it itself.
  const document = `<w:document ${W} ${M} ${MC}><w:body>${body}</w:body></w:document>`;
  const written = { 'word/document.xml': document, ...parts };
  const given = Object.entries(written).map(([name, xml]) => [name, strToU8(xml)] as const);
  // The later spread wins: a part given here replaces the sample's part of the same name, and the
  // rest of the package stays as the sample has it.
  const file = zipSync({ ...unzipSync(sample('contract.docx')), ...Object.fromEntries(given) });
  return (await parse(put('a.docx', file))).text.split('\n').filter(Boolean);
}

// Each row holds a name, the XML to set between two fixed runs, and text that must come out. Where
// neighbours matter, the expected text includes them: ：先生（ shows that neither the instruction nor
// the inner result 男 got through. The older reading has no separate mark and no result, so 喆 has
// to be taken from an instruction that is split over two runs.
test.each([
  ['a field', `<w:fldSimple w:instr="MERGEFIELD a">${run('华信公司')}</w:fldSimple>`, '华信公司'],
  [
    'a field that depends on another',
    field(
      instruction('IF') + field(instruction('MERGEFIELD a'), '男') + instruction('= "男"'),
      '先生',
    ),
    '：先生（',
  ],
  [
    'a word with its reading above',
    `<w:r><w:ruby><w:rubyPr/><w:rt>${run('zhé')}</w:rt><w:rubyBase>${run('喆')}</w:rubyBase></w:ruby></w:r>`,
    '喆',
  ],
  [
    'an older one',
    '<w:r><w:fldChar w:fldCharType="begin"/></w:r><w:r><w:instrText>EQ \\* jc0 \\o\\ad(\\s\\up 9(zhé),</w:instrText></w:r>' +
      '<w:r><w:instrText>喆)</w:instrText></w:r><w:r><w:fldChar w:fldCharType="end"/></w:r>',
    '：喆（',
  ],
  [
    'one with settings and nothing to draw',
    `<w:r><w:fldChar w:fldCharType="begin"/></w:r>${instruction(`EQ ${'\\a  '.repeat(50)}`)}<w:r><w:fldChar w:fldCharType="end"/></w:r>${run('正文')}`,
    '正文',
  ],
  [
    'a choice of a form',
    '<w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:ddList><w:result w:val="1"/><w:listEntry w:val="现金"/>' +
      '<w:listEntry w:val="转账"/></w:ddList></w:ffData></w:fldChar></w:r><w:r><w:fldChar w:fldCharType="end"/></w:r>',
    '转账',
  ],
  [
    'a check box',
    '<w:r><w:fldChar w:fldCharType="begin"><w:ffData><w:checkBox><w:checked/></w:checkBox></w:ffData></w:fldChar></w:r>' +
      '<w:r><w:instrText>FORMCHECKBOX</w:instrText></w:r><w:r><w:fldChar w:fldCharType="end"/></w:r>',
    '☑',
  ],
  [
    'hyphens',
    '<w:r><w:t>A</w:t><w:noBreakHyphen/><w:t>20</w:t><w:softHyphen/><w:t>25</w:t></w:r>',
    'A-2025',
  ],
  [
    'a formula',
    '<m:oMath><m:f><m:num><m:r><m:t>本金×利率</m:t></m:r></m:num><m:den><m:r><m:t>360</m:t></m:r></m:den></m:f></m:oMath>',
    '(本金×利率)/360',
  ],
  [
    'a formula that is a picture',
    '<w:r><w:object><o:OLEObject xmlns:o="urn:schemas-microsoft-com:office:office" ProgID="Equation.3"/></w:object></w:r>',
    '[公式无法读取]',
  ],
  [
    'a text box that only the newer form of a drawing holds',
    `<w:r><mc:AlternateContent><mc:Choice><w:txbxContent>${paragraph(run('盖章'))}</w:txbxContent></mc:Choice><mc:Fallback/></mc:AlternateContent></w:r>`,
    '盖章',
  ],
  [
    'a drawing in a drawing',
    `<w:r>${drawing(`${run('外')}<w:r>${drawing(run('内'))}</w:r>`)}</w:r>`,
    '外内',
  ],
])('the words of %s are there', async (_, xml, text) => {
  const lines = await linesOf(paragraph(`${run('甲方：')}${xml}${run('（以下简称甲方）')}`));
  // The lines are joined because the words of a box may come out on a line of their own; 外内 is
  // found either way.
  expect(lines.join('')).toContain(text);
  // Whatever stands in the middle, the paragraph's own beginning and end have to stay together on
  // the first line.
  expect(lines[0]).toMatch(/^甲方：.*（以下简称甲方）$/);
});

test('notes are numbered where they stand, and follow the text', async () => {
  const note = (id: number, text: string) =>
    `<w:footnote w:id="${id}">${paragraph(run(text))}</w:footnote>`;
  // The reference has the id 2 but comes out as 注1: the number follows the order in the text, not
  // the id. Note 1 is referred to nowhere, so its words must not appear.
  const body = paragraph(`${run('违约金')}<w:r><w:footnoteReference w:id="2"/></w:r>${run('。')}`);
  const footnotes = `<w:footnotes ${W}>${note(1, '无关')}${note(2, '按日计')}</w:footnotes>`;
  expect(await linesOf(body, { 'word/footnotes.xml': footnotes })).toEqual([
    '违约金[注1]。',
    '[注1] 按日计',
  ]);
});

test('the old format has all of this too', async () => {
  expect((await parse(put('clauses.doc'))).text.split('\n').filter(Boolean)).toEqual([
    '第一条甲方：喆先生',
    '（1）编号 A-2025',
    '（2）地址',
    '第二条违约金[注1]。',
    '[注1] 按日计算',
  ]);
});

test('figures stay below their names where cells are merged', async () => {
  const cell = (text: string, properties = '') =>
    `<w:tc><w:tcPr>${properties}</w:tcPr>${paragraph(run(text))}</w:tc>`;
  // 部门 reaches down over two rows and 金额 across two columns. The covered cell keeps its place as
  // an empty one, hence the leading tab in the second line, so 预算 and 5 both stand second, 实际 and
  // 7 third.
  const rows = [
    cell('部门', '<w:vMerge w:val="restart"/>') + cell('金额', '<w:gridSpan w:val="2"/>'),
    cell('', '<w:vMerge/>') + cell('预算') + cell('实际'),
    cell('销售') + cell('5') + cell('7'),
  ];
  const table = `<w:tbl>${rows.map((row) => `<w:tr>${row}</w:tr>`).join('')}</w:tbl>`;
  expect(await linesOf(table)).toEqual(['部门\t金额', '\t预算\t实际', '销售\t5\t7']);
});

test('clauses have the numbers that Word writes before them, also those of a style', async () => {
  const level = (at: number, format: string, text: string, more = '') =>
    `<w:lvl w:ilvl="${at}"><w:start w:val="1"/><w:numFmt w:val="${format}"/>${more}<w:lvlText w:val="${text}"/></w:lvl>`;
  // With isLgl the higher numbers are written as digits, so %1.%2 gives 1.1 although level 0
  // itself reads 第一条.
  const clause =
    level(0, 'chineseCountingThousand', '第%1条') + level(1, 'decimal', '%1.%2', '<w:isLgl/>');
  const list = (id: number, abstract: number, more = '') =>
    `<w:num w:numId="${id}"><w:abstractNumId w:val="${abstract}"/>${more}</w:num>`;
  // Lists 1 and 2 share the abstract numbering 5 and with it the count. The override lets list 2
  // begin anew; without it 定义 would go on as 第三条.
  const anew = '<w:lvlOverride w:ilvl="0"><w:startOverride w:val="1"/></w:lvlOverride>';
  const numbering =
    `<w:numbering ${W}><w:abstractNum w:abstractNumId="5">${clause}</w:abstractNum>` +
    `<w:abstractNum w:abstractNumId="6">${level(0, 'bullet', '')}</w:abstractNum>` +
    `${list(1, 5)}${list(2, 5, anew)}${list(3, 6)}</w:numbering>`;
  const place = (id: number, at: number) =>
    `<w:numPr><w:ilvl w:val="${at}"/><w:numId w:val="${id}"/></w:numPr>`;
  // Only style a has a place in the list. The paragraphs use b, which has it through basedOn
  // alone.
  const styles =
    `<w:styles ${W}><w:style w:type="paragraph" w:styleId="a"><w:name w:val="a"/><w:pPr>${place(1, 0)}</w:pPr></w:style>` +
    '<w:style w:type="paragraph" w:styleId="b"><w:name w:val="b"/><w:basedOn w:val="a"/></w:style></w:styles>';
  const styled = '<w:pStyle w:val="b"/>';
  // The numId 0 takes the inherited number away, and 正文 doesn't count: the next clause is still
  // 第二条. A deleted paragraph mark joins 期 to 限, so the two make one clause with one number. After
  // it level 1 starts over, which gives 2.1 and not 2.3.
  const body = [
    [styled, '价款'],
    [place(1, 1), '金额'],
    [place(1, 1), '税费'],
    [`${styled}<w:numPr><w:numId w:val="0"/></w:numPr>`, '正文'],
    [`${styled}<w:rPr><w:del/></w:rPr>`, '期'],
    [styled, '限'],
    [place(1, 1), '开工'],
    [place(3, 0), '附件'],
    [place(2, 0), '定义'],
  ].map(([properties, text]) => paragraph(`<w:pPr>${properties}</w:pPr>${run(text!)}`));
  expect(
    await linesOf(body.join(''), { 'word/numbering.xml': numbering, 'word/styles.xml': styles }),
  ).toEqual([
    '第一条 价款',
    '1.1 金额',
    '1.2 税费',
    '正文',
    '第二条 期限',
    '2.1 开工',
    '• 附件',
    '第一条 定义',
  ]);
});
