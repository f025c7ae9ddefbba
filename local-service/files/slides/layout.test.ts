/*
 * Lays out small reports and looks at the marks on the resulting slides: which heading comes
 * first, where tables break and how far text reaches. Nothing is drawn. Several tests rely on the
 * order of marks within a slide, with its title first.
 */
import { expect, test } from 'vitest';
import { layOut } from './layout.ts';
import { MARGIN, textWidth, WIDTH, type Slide } from './marks.ts';

const linesOf = (slide: Slide): string[] =>
  slide.flatMap((mark) => (mark.kind === 'text' ? mark.lines : []));
const lines = (count: number): string =>
  Array.from({ length: count }, (_, at) => `第 ${at + 1} 行`).join('\n\n');

test('slides that go on bear the heading of what they show', () => {
  const slides = layOut(
    `# 三、尽调\n\n${lines(9)}\n\n## 3.1 结论\n\n${lines(3)}\n\n# 四、明细\n\n${lines(30)}`,
  );
  // The heading 3.1 lacks room on the first slide and so opens the second. 四、明细 still fits there,
  // which is why it tops only the slides that follow, marked as continued.
  expect(slides.map((slide) => linesOf(slide)[0])).toEqual([
    '三、尽调',
    '3.1 结论',
    '四、明细（续）',
    '四、明细（续）',
    '四、明细（续）',
  ]);
  const [chapter] = layOut('# 三、尽调\n\n## 3.1 结论\n\n可签');
  expect(linesOf(chapter!).slice(0, 3)).toEqual(['三、尽调', '3.1 结论', '可签']);
});

test('a table’s header stands above the rows of each slide, wherever the table begins', () => {
  const rows = Array.from({ length: 30 }, (_, at) => `| 客户${at + 1} | 1,000.00 |`).join('\n');
  // Each round pushes the table one paragraph further down, so that the slide ends at different
  // points of it.
  for (let above = 0; above < 14; above += 1) {
    const slides = layOut(`# 收款\n\n${lines(above)}\n\n| 名称 | 金额 |\n|---|---|\n${rows}`);
    const tables = slides.map(linesOf).filter((texts) => texts.includes('名称'));
    // Two columns: the header's cells are 名称 and 金额, so two places after 名称 stands the first cell
    // of the row beneath.
    expect(tables.map((texts) => texts[texts.indexOf('名称') + 2])).toEqual(
      tables.map(() => expect.stringMatching(/^客户/)),
    );
    // As many slides with rows as with headers: no rows stand without a header.
    expect(
      slides.map(linesOf).filter((texts) => texts.some((one) => one.startsWith('客户'))),
    ).toHaveLength(tables.length);
  }
});

test('a short table isn’t torn apart', () => {
  for (let above = 0; above < 14; above += 1) {
    const slides = layOut(`# 底稿\n\n${lines(above)}\n\n| 项 |\n|---|\n| 甲 |\n| 乙 |\n| 丙 |`);
    const withRows = slides.map(linesOf).filter((texts) => /[甲乙丙]/.test(texts.join('')));
    expect(withRows).toHaveLength(1);
  }
});

test('code and the figures of many columns stay on the slide, whole', () => {
  // The 240 letters in the middle have no space at which to break.
  const code = `SELECT ${'iill'.repeat(60)} FROM t`;
  const figures = Array.from({ length: 14 }, (_, at) => `12,345.${at + 10}`);
  const cells = (texts: string[]) => `| ${texts.join(' | ')} |`;
  const slides = layOut(
    `\`\`\`\n${code}\n\`\`\`\n\n${cells(figures.map((_, at) => `项${at}`))}\n${cells(figures.map(() => '---'))}\n${cells(figures)}`,
  );
  expect(slides.flatMap(linesOf)).toEqual(expect.arrayContaining(figures));
  for (const mark of slides.flat()) {
    if (mark.kind !== 'text') continue;
    const widest = Math.max(...mark.lines.map((line) => textWidth(line, mark.size, mark.mono)));
    // Text may reach up to 30 past the right margin, but no further.
    expect(mark.x + widest).toBeLessThanOrEqual(WIDTH - MARGIN + 30);
  }
});
