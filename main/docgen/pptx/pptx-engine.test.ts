/*
 * Generates decks from sample payloads and checks the XML inside them. `slidesOf` unpacks the
 * slide parts in order, title slide first, and `textsOf` reduces one slide to its non-empty
 * paragraphs. On a titled content slide these are the title, the number and then the body, and the
 * tests index and slice by that order.
 */
import { expect, test } from 'vitest';
import { faultsOf, paragraphsOf, partsOf } from '../testing/inspect.ts';
import { many, slides } from '../testing/samples.ts';
import { generatePptx } from './pptx-engine.ts';

async function slidesOf(payload: unknown): Promise<string[]> {
  const part = partsOf(await generatePptx(payload));
  // Slides are asked for by number, so that slide10 follows slide9. Those past the 99 tried would
  // go unseen.
  return many(99, (n) => part(`ppt/slides/slide${n}.xml`)).filter(Boolean);
}
const textsOf = (slide = ''): string[] => paragraphsOf(slide).filter(Boolean);

test('every kind of slide and chart gives a sound file', { tags: 'linux' }, async () => {
  const bytes = await generatePptx(slides);
  expect(await faultsOf(bytes, 'pptx')).toEqual([]);
  expect(partsOf(bytes)('docProps/app.xml')).toContain('华信 &amp; 伙伴 &lt;会计师事务所&gt;');
});

test('long lists and tables go on, on the theme’s background, with their title, number and header', async () => {
  const items = many(20, (n) => `第${n}项`);
  const table = { headers: ['客户'], rows: many(40, (n) => [`客户${n}号`]) };
  const entries = [
    { title: '列表', bullets: items },
    { title: '表', layout: 'table', table },
    { title: '结语' },
  ];
  const all = await slidesOf({ theme: 'blue', slides: entries });
  for (const slide of all) expect(slide).toMatch(/<p:bg>.*?0F172A/);
  const texts = all.map(textsOf);
  const lists = texts.filter(([title, number]) => title === '列表' && number === '1');
  // The title and the number are taken off each count, so 20 items at eight to a slide leave 8, 8
  // and 4.
  expect(lists.map((slide) => slide.length - 2)).toEqual([8, 8, 4]);
  expect(lists.flatMap((slide) => slide.slice(2))).toEqual(items);
  const tables = texts.filter((slide) => slide.slice(0, 3).join() === '表,2,客户');
  expect(tables).toHaveLength(4);
  expect(tables.flatMap((slide) => slide.slice(3))).toEqual(table.rows.flat());
  expect(texts.at(-1)).toEqual(['结语', '3']);
});

test('an item longer than a slide is divided, and a title too long for its band stands in the notes', async () => {
  const long = '应收账款'.repeat(200);
  const payload = { slides: [{ title: long, bullets: [long] }] };
  const [, ...rest] = await slidesOf(payload);
  expect(rest.length).toBeGreaterThan(2);
  // Index 2 is the body behind title and number. Joined without a separator, the pieces must lose
  // or repeat nothing.
  expect(rest.map((slide) => textsOf(slide)[2]).join('')).toBe(long);
  expect(partsOf(await generatePptx(payload))('ppt/notesSlides/notesSlide2.xml')).toContain(long);
});

// Each row gives an entry, the texts expected behind its number, and its count of bullet marks. A
// blank line in `content` keeps its bullet though `textsOf` drops it, hence two texts but three
// bullets.
test.each([
  [{ bullets: ['甲\n乙'], content: '丙' }, ['甲\n乙'], 1],
  [{ content: '甲\n\n乙' }, ['甲', '乙'], 3],
  [{}, [], 1],
  [{ layout: 'two_column', left_content: '左', right_content: ['右'] }, ['左', '右'], 2],
  [{ layout: 'timeline', content: '丙' }, [], 0],
  [{ layout: 'chart' }, [], 0],
])('the body of %j', async (entry, texts, bullets) => {
  const [first, second = ''] = await slidesOf({ slides: [entry] });
  expect(textsOf(first)[0]).toBe('Kiv 报告');
  expect(textsOf(second)).toEqual(['1', ...texts]);
  expect(second.split('<a:buChar').length - 1).toBe(bullets);
});
