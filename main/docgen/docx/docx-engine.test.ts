/*
 * Builds whole Word files from small payloads and checks what ends up inside them. A payload goes
 * through `generateDocx`, `partsOf` opens the result as a lookup by part name, and `paragraphsOf`
 * reduces a part to the texts of its paragraphs. Checks on words use those texts, while checks on
 * styles, breaks and widths match the raw XML. The clock is the one thing the tests share, and it
 * is reset after each of them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { faultsOf, paragraphsOf, partsOf } from '../testing/inspect.ts';
import { many, word } from '../testing/samples.ts';
import { generateDocx } from './docx-engine.ts';

// Done here rather than at the end of the test that sets the clock, so that a failed check there
// can't leave its date to the next test.
afterEach(() => void vi.useRealTimers());
const built = async (payload: unknown) => partsOf(await generateDocx(payload));

test(
  'every kind of section gives a sound file, with breaks, fonts and filled contents',
  { tags: 'linux' },
  async () => {
    const bytes = await generateDocx(word);
    expect(await faultsOf(bytes, 'docx')).toEqual([]);
    const body = partsOf(bytes)('word/document.xml');
    const lines = paragraphsOf(body);
    expect(lines).toEqual(
      expect.arrayContaining(['1. 核对往来', '第一行\n第二行', '多出一格', '客户40号']),
    );
    // The heading, and its entry in both tables of contents, whose page only Word knows.
    expect(lines.filter((line) => line === '二、往来明细')).toHaveLength(3);
    expect(body).toContain('w:eastAsia="Microsoft YaHei"');
    // This fill is the table background of the `finance` theme, so it shows that the theme's name
    // reached the header cells.
    expect(body).toContain('w:fill="E2EFDA"');
    // Word would ask at every opening.
    expect(partsOf(bytes)('word/settings.xml') + body).not.toMatch(/updateFields|w:dirty="true"/);
  },
);

test('a page break leaves no empty line, and none at the end an empty page', async () => {
  const [broken, heading] = [{ type: 'pagebreak' }, { type: 'heading', text: '甲' }];
  const table = { type: 'table', table: { headers: ['乙'] } };
  // The first break goes into the heading after it as `pageBreakBefore`. The second stands before
  // a table, which can't carry that, and stays a break of its own. The third has nothing after it
  // and disappears.
  const sections = [heading, broken, heading, broken, table, broken];
  const body = (await built({ sections }))('word/document.xml');
  expect(body.match(/pageBreakBefore|w:type="page"/g)).toEqual([
    'pageBreakBefore',
    'w:type="page"',
  ]);
});

test('the footer is in the characters of the document', async () => {
  const footerOf = async (text: string) =>
    paragraphsOf((await built({ sections: [{ type: 'paragraph', text }] }))('word/footer1.xml'));
  expect((await footerOf('請於月底前交回審計資料'))[0]).toMatch(/^本文件由 .*頁/);
  // One traditional sign in a name, 啟, must not turn a simplified document's footer into the
  // traditional one.
  expect((await footerOf('请啟明貿易月底前交回资料'))[0]).toMatch(/^本文档由 .*页/);
});

test('without a heading there are no contents', async () => {
  const sections = [{ type: 'toc' }, { type: 'paragraph', text: '正文' }];
  const body = (await built({ hasToc: true, sections }))('word/document.xml');
  // The first paragraph is the line with the date, which is there even without a title.
  expect(paragraphsOf(body).slice(1)).toEqual(['正文']);
});

test('an answer within the payload becomes its sections; a wrong detail costs no more than itself', async () => {
  const notes: string[] = [];
  const sections = [
    { type: 'paragraph', text: '**甲方：**5*3' },
    { type: 'paragraph', text: '## 概况\n\n| 项 |\n|---|\n| 额 |' },
    { type: 'table', table: '无' },
    { type: 'markdown', text: '- 乙' },
    { type: 'markdown', text: `${'>'.repeat(3000)}丙` },
  ];
  const body = partsOf(await generateDocx({ sections }, (text) => notes.push(text)))(
    'word/document.xml',
  );
  // Empty paragraphs, such as the one after a table, are filtered out.
  expect(paragraphsOf(body).slice(1).filter(Boolean)).toEqual([
    '甲方：5*3',
    '概况',
    '项',
    '额',
    '乙',
    expect.stringMatching(/丙$/),
  ]);
  // No text element may lie between the bold mark and the words, so the mark belongs to their own
  // run.
  expect(body).toMatch(/<w:b\/>(?:(?!<w:t).)*<w:t xml:space="preserve">甲方：/);
  // Sections are counted after answers are divided: the second becomes a heading and a table, so
  // the faulty table, third in the payload, is number 4.
  expect(notes).toEqual(['第 4 段的「表格」无法识别，已略过']);
});

test.each([
  ['[https://www.icbc.com.cn](https://evil.example/a)', 'https://www.icbc.com.cn（evil.example）'],
  ['[www.**icbc**.com](https://evil.example)去', 'www.icbc.com（evil.example）去'],
  ['[工行](https://a.com) [b.com](https://a.com) c.com', '工行 b.com（a.com） c.com'],
  ['https://a.com/b 或 [a.com](https://help.a.com)', 'https://a.com/b 或 a.com'],
])('a link that names another host says where it leads: %s', async (text, shown) => {
  // The added host depends on the words: an address that names another host gets it, even when
  // emphasis splits it into several runs, while plain words or a parent domain of the target
  // don't.
  const body = (await built({ sections: [{ type: 'markdown', text }] }))('word/document.xml');
  expect(paragraphsOf(body).at(-1)).toBe(shown);
});

test('sections alone get the date, the usual header and footer and the usual colours', async () => {
  // Just `Date` is faked, so the timers that asynchronous work may wait for keep running.
  vi.useFakeTimers({ now: new Date(2026, 0, 5, 12), toFake: ['Date'] });
  const sections = [
    { type: 'heading', text: '四级', level: 4 },
    { type: 'video' },
    { type: 'table' },
  ];
  // `dark` is no theme, so the colours of `kiv` apply. A level 4 heading is set in 15 points,
  // which Word stores as 30 half points.
  const part = await built({ theme: 'dark', title: null, sections });
  expect(paragraphsOf(part('word/document.xml'))).toEqual(['2026/1/5', '四级']);
  expect(part('word/document.xml')).toMatch(/"Heading1".*"4F46E5".*<w:sz w:val="30"/);
  expect(paragraphsOf(part('word/header1.xml'))).toEqual(['Kiv Zidever']);
  expect(paragraphsOf(part('word/footer1.xml'))).toEqual([
    '本文档由 Kiv AI 专家生成  —  第  页 / 共  页',
  ]);
  expect(part('docProps/core.xml')).toContain('Kiv 文档');
});

test('the payload’s own header and footer win, and the page numbers stay', async () => {
  const part = await built({
    company: '华信',
    headerText: '机密',
    footerText: '内部 ',
    sections: [],
  });
  expect(paragraphsOf(part('word/header1.xml'))).toEqual(['机密']);
  expect(part('word/footer1.xml')).toMatch(/内部 .*PAGE.*NUMPAGES/);
});

test('columns share the width; a table too wide for the page is divided and loses nothing', async () => {
  const body = async (headers: string[]) =>
    (await built({ sections: [{ type: 'table', table: { headers, rows: [] } }] }))(
      'word/document.xml',
    );
  // 450 points are 9000 twentieths; a seventh is 1285.7, rounded down to 1285.
  expect((await body(many(7, String))).match(/<w:gridCol w:w="1285"/g)).toHaveLength(7);
  const wide = await body(many(45, String));
  // With at most 20 columns to a table, 45 need three.
  expect(wide.match(/<w:tbl>/g)).toHaveLength(3);
  expect(paragraphsOf(wide)).toEqual(expect.arrayContaining(many(45, String)));
});
