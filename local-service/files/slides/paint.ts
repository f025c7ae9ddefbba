/*
 * Paints slides with one `draw` routine, on a canvas for a PNG or on the pages of a PDF. The
 * background comes first and the marks follow in list order, so later ones cover earlier ones. The
 * finished PDF then goes through `repairPdfText` with the text of its marks.
 */
import { createCanvas, PDFDocument, type SKRSContext2D } from '@napi-rs/canvas';
import { repairPdfText } from '#main/support/pdf/repair-text.ts';
import { colours, fontList, MONO, SANS, type Theme } from './colours.ts';
import { SLIDE_SIZE, type Size, type Slide } from './marks.ts';

type Pen = Pick<
  SKRSContext2D,
  'fillStyle' | 'fillRect' | 'fillText' | 'font' | 'measureText' | 'textBaseline'
>;

/** In one piece with foreign letters, Chinese fonts draw other digits, which can't be copied from a PDF. */
const PARTS = /(?:(?!\p{Script=Han})\p{L}\p{M}*)+|(?:\p{Script=Han}|\P{L})+/gu;

function draw(pen: Pen, slide: Slide, theme: Theme, size: Size): void {
  const tones = colours[theme];
  pen.fillStyle = tones.page;
  pen.fillRect(0, 0, ...size);
  pen.textBaseline = 'middle';
  for (const mark of slide) {
    pen.fillStyle = tones[mark.tone];
    if (mark.kind === 'box') {
      pen.fillRect(mark.x, mark.y, mark.width, mark.height);
      continue;
    }
    pen.font = `${mark.strong ? 600 : 400} ${mark.size}px ${fontList(mark.mono ? MONO : SANS)}`;
    for (const [i, line] of mark.lines.entries()) {
      let { x } = mark;
      for (const part of line.match(PARTS) ?? []) {
        // The middle baseline puts the middle of the letters at this height: with `y` 100 and a
        // leading of 30, the first line is centred on 115 and the second on 145.
        pen.fillText(part, x, mark.y + (i + 0.5) * mark.leading);
        // The parts are painted one by one, so each has to start where the measured width of the
        // one before ends.
        x += pen.measureText(part).width;
      }
    }
  }
}

export function toPng(slide: Slide, theme: Theme, size = SLIDE_SIZE): Buffer {
  const canvas = createCanvas(...size);
  draw(canvas.getContext('2d'), slide, theme, size);
  return canvas.toBuffer('image/png');
}

export function toPdf(slides: Slide[], theme: Theme, title: string, size = SLIDE_SIZE): Buffer {
  const file = new PDFDocument({ title, creator: 'Kiv Zidever' });
  for (const slide of slides) {
    draw(file.beginPage(...size), slide, theme, size);
    file.endPage();
  }
  const texts = slides.flat().flatMap((mark) => (mark.kind === 'text' ? mark.lines : []));
  return repairPdfText(file.close(), texts.join(''));
}
