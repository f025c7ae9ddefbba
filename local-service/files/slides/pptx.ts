/*
 * Builds a deck with pptxgenjs, a text box for each run of text and a rectangle for each box.
 * `joinLines` first merges text marks that adjoin in the same style, then positions go from pixels
 * to inches and type sizes to points. The bytes that the library writes pass through `repairPptx`
 * before they are returned.
 */
import PptxGenJS from 'pptxgenjs';
import { repairPptx } from '#main/docgen/pptx/repair.ts';
import { cleanText } from '#main/docgen/shared/text.ts';
import { colours, type Theme } from './colours.ts';
import { HEIGHT, WIDTH, type Mark, type Slide, type Text } from './marks.ts';

/**
 * At 96 pixels to the inch a slide of 1280 by 720 becomes 13.33 by 7.5 inches; type of 18 pixels
 * becomes 13.5 points.
 */
const inches = (pixels: number) => pixels / 96;
const points = (pixels: number) => pixels * 0.75;

/** A slide deck whose text can be edited. */
export async function toPptx(slides: Slide[], theme: Theme, title: string): Promise<Uint8Array> {
  // The library takes hex digits without the leading `#`, so the first character is cut off.
  const colour = (tone: keyof (typeof colours)[Theme]) => colours[theme][tone].slice(1);
  const deck = new PptxGenJS();
  deck.defineLayout({ name: 'slide', width: inches(WIDTH), height: inches(HEIGHT) });
  deck.layout = 'slide';
  deck.title = cleanText(title);
  deck.author = 'Kiv Zidever';
  for (const marks of slides) {
    const slide = deck.addSlide();
    slide.background = { color: colour('page') };
    for (const mark of joinLines(marks)) {
      // Counted after joining, so a merged box is as tall as all its lines.
      const height = mark.kind === 'text' ? mark.lines.length * mark.leading : mark.height;
      const box = {
        x: inches(mark.x),
        y: inches(mark.y),
        w: inches(mark.width),
        h: inches(height),
      };
      const color = colour(mark.tone);
      if (mark.kind === 'text') slide.addText(paragraphs(mark), { ...box, ...style(mark), color });
      else slide.addShape('rect', { ...box, fill: { color } });
    }
  }
  return repairPptx((await deck.write({ outputType: 'uint8array' })) as Uint8Array);
}

/** Lines that stand below each other in one style belong into one text box. */
function joinLines(slide: Slide): Mark[] {
  // A mark joins only where the one above ends exactly: two lines with a leading of 27 at `y` 200
  // reach 254, so a mark at 254 joins and one at 255 does not.
  const joined: Mark[] = [];
  for (const mark of slide) {
    const above =
      mark.kind === 'text' &&
      joined.findLast(
        (one): one is Text =>
          one.kind === 'text' &&
          one.y + one.lines.length * one.leading === mark.y &&
          (['x', 'width', 'size', 'tone', 'strong', 'mono'] as const).every(
            (key) => one[key] === mark[key],
          ),
      );
    // The marks in `joined` are shallow copies that still share `lines` with the caller's slide. A
    // new array leaves that slide as it was, where a push would change it.
    if (above) above.lines = [...above.lines, ...mark.lines];
    else joined.push({ ...mark });
  }
  return joined;
}

const paragraphs = ({ lines }: Text) =>
  lines.map((line) => ({ text: cleanText(line), options: { breakLine: true } }));

/**
 * The lines were broken when the marks were made, so `wrap` is off: a font that runs wider would
 * otherwise break them again. No margin keeps the text at the mark's own corner.
 */
const style = ({ size, leading, strong = false, mono }: Text) => ({
  fontFace: mono ? 'Consolas' : 'Microsoft YaHei',
  fontSize: points(size),
  lineSpacing: points(leading),
  lang: 'zh-CN',
  bold: strong,
  isTextBox: true,
  margin: 0,
  wrap: false,
  valign: 'top' as const,
});
