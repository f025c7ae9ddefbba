import { createCanvas, PDFDocument, type SKRSContext2D } from '@napi-rs/canvas';
import { colours, fontList, MONO, SANS, type Theme } from './colours.ts';
import { HEIGHT, WIDTH, type Slide } from './layout.ts';

type Pen = Pick<SKRSContext2D, 'fillStyle' | 'fillRect' | 'fillText' | 'font' | 'textBaseline'>;

function draw(pen: Pen, slide: Slide, theme: Theme): void {
  const tones = colours[theme];
  pen.fillStyle = tones.page;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.textBaseline = 'middle';
  for (const mark of slide) {
    pen.fillStyle = tones[mark.tone];
    if (mark.kind === 'box') {
      pen.fillRect(mark.x, mark.y, mark.width, mark.height);
      continue;
    }
    pen.font = `${mark.strong ? 600 : 400} ${mark.size}px ${fontList(mark.mono ? MONO : SANS)}`;
    for (const [i, line] of mark.lines.entries()) {
      pen.fillText(line, mark.x, mark.y + (i + 0.5) * mark.leading);
    }
  }
}

export function toPng(slide: Slide, theme: Theme): Buffer {
  const canvas = createCanvas(WIDTH, HEIGHT);
  draw(canvas.getContext('2d'), slide, theme);
  return canvas.toBuffer('image/png');
}

export function toPdf(slides: Slide[], theme: Theme, title: string): Buffer {
  const file = new PDFDocument({ title, creator: 'Kiv Zidever' });
  for (const slide of slides) {
    draw(file.beginPage(WIDTH, HEIGHT), slide, theme);
    file.endPage();
  }
  return file.close();
}
