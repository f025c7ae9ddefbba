/*
 * Builds a presentation from an unchecked payload. `readFields` first keeps the fields that have
 * the right shape, then a title slide is drawn, and each entry becomes one or more framed slides,
 * depending on how many bodies `bodiesOf` returns. Texts in the title slide and the frame go
 * through `addLabels`, which fits them to their boxes. The written bytes pass through `repairPptx`
 * last, because it works on the finished package.
 */
import PptxGenJS from 'pptxgenjs';
import * as z from 'zod/mini';
import { text, themeOf } from '../payload.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import { escapeXml, metaLine, today } from '../shared/text.ts';
import { bodiesOf, SLIDE } from './bodies.ts';
import { shrink, type Box } from './fit.ts';
import { repairPptx } from './repair.ts';
import { font, THEMES, withBreaks, type Slide, type Theme } from './style.ts';

/**
 * The slides stay unknown here and are read one by one with `SLIDE` later, so a wrong field in one
 * entry doesn't cost the whole list.
 */
const FIELDS = {
  title: field('标题', text),
  subtitle: field('副标题', text),
  company: field('公司', text),
  author: field('作者', text),
  theme: field('主题', text),
  slides: field('幻灯片', z.array(z.unknown())),
};
type Payload = ReturnType<typeof readFields<typeof FIELDS>>;

type Label = [content: string | undefined, box: Box, size: number, color: string, bold?: boolean];

/** A text that is too long for its box stands whole in the slide's notes. */
function addLabels(slide: Slide, labels: Label[]): void {
  const notes: string[] = [];
  for (const [content, box, wanted, color, bold] of labels) {
    if (!content) continue;
    const fitted = shrink(content, box, wanted);
    slide.addText(withBreaks(fitted.text), {
      ...box,
      ...font(fitted.size, color),
      bold,
      align: 'left',
    });
    if (fitted.cut) notes.push(content);
  }
  if (notes.length > 0) slide.addNotes(notes.join('\n'));
}

const addBar = (slide: Slide, y: number, h: number, color: string): void =>
  void slide.addShape('rect', { x: 0, y, w: '100%', h, fill: { color } });

function drawTitleSlide(slide: Slide, payload: Payload, theme: Theme): void {
  const { title, subtitle, company, author } = payload;
  // The layout is 10 by 5.625 inches, so 0.8 + 8.4 leaves an equal margin of 0.8 on the right.
  const box = (y: number, h: number): Box => ({ x: 0.8, y, w: 8.4, h });
  addBar(slide, 0, 0.05, theme.primary);
  addLabels(slide, [
    [title || 'Kiv 报告', box(1.8, 1.5), 36, theme.text, true],
    [subtitle, box(3.3, 0.8), 18, theme.muted],
    [metaLine(company, today(), author), box(5, 0.5), 12, theme.muted],
  ]);
  addBar(slide, 5.45, 0.05, theme.accent);
}

/**
 * The title ends at x = 8.5 and the number begins at 9, so they can't overlap. Both boxes lie
 * within the 0.8 inches of the upper bar.
 */
function drawFrame(slide: Slide, title: string, number: number, theme: Theme): void {
  addBar(slide, 0, 0.8, theme.surface);
  addLabels(slide, [[title, { x: 0.5, y: 0.1, w: 8, h: 0.6 }, 22, theme.text, true]]);
  const box = { x: 9, y: 0.15, w: 0.6, h: 0.5 };
  slide.addText(`${number}`, { ...box, ...font(14, theme.accent), align: 'center' });
  addBar(slide, 5.45, 0.05, theme.primary);
}

/** `data` is a `PptxPayload`. */
export async function generatePptx(
  data: unknown,
  note: Note = () => undefined,
): Promise<Uint8Array> {
  const payload = readFields(FIELDS, data, '演示文稿', note);
  const theme = themeOf(THEMES, payload.theme);
  const deck = new PptxGenJS();
  deck.layout = 'LAYOUT_16x9';
  deck.author = payload.author || 'Kiv Zidever';
  // The one property that the writer doesn't escape.
  deck.company = escapeXml(payload.company || 'Kiv');
  deck.title = payload.title || 'Kiv 报告';
  // An empty subject replaces the library's default one in the file's properties.
  deck.subject = '';
  const addSlide = (): Slide => Object.assign(deck.addSlide(), { background: { color: theme.bg } });

  drawTitleSlide(addSlide(), payload, theme);
  for (const [index, given] of (payload.slides ?? []).entries()) {
    // The place in a note counts entries, not finished slides, which also include the title slide
    // and continuations.
    const entry = readFields(SLIDE, given, `第 ${index + 1} 页`, note);
    const bodies = bodiesOf(entry, theme);
    // Slides that continue an entry carry its title and its number.
    for (const body of bodies.length > 0 ? bodies : [undefined]) {
      const slide = addSlide();
      // An entry without title and caption gives an empty string here, which `addLabels` skips, so
      // only the number stands in the frame.
      drawFrame(slide, [entry.title, body?.caption].filter(Boolean).join('：'), index + 1, theme);
      body?.draw(slide);
    }
  }
  return repairPptx((await deck.write({ outputType: 'uint8array' })) as Uint8Array);
}
