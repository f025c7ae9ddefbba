/*
 * Turns Markdown into slides, each a list of marks with fixed positions. `readDeck` parts the text
 * into pages of blocks, and `flow` spreads each page over as many slides as it needs. Within
 * `flow`, the writers share `pages`, which holds the slides so far, and `heading`, which names the
 * next one. Footers come last, because they state the total.
 */
import { isTraditional } from '#main/support/values/simplified.ts';
import { readDeck, type Block } from './markdown.ts';
import { heightOf, HEIGHT, MARGIN, text, WIDTH, type Slide, type Text } from './marks.ts';
import { emptyPages } from './pages.ts';
import { drawTable } from './table.ts';

/** Lines that are bold as a whole are headings, but name no slide. */
const LOWEST_TITLE = 3;

/** Lays a report out on slides; what doesn't fit goes on to the next one. */
export function layOut(markdown: string): Slide[] {
  const { title, subtitle, pages } = readDeck(markdown);
  const slides: Slide[] = title ? [cover(title, subtitle)] : [];
  const goesOn = isTraditional(markdown) ? '（續）' : '（续）';
  for (const blocks of pages) {
    const [first, ...rest] = blocks;
    // The first heading of a page becomes its title whatever its level, and is taken out of the
    // blocks so that it isn't written twice.
    const heading = first?.kind === 'heading' ? first.text : '';
    slides.push(...flow(heading, heading ? rest : blocks, goesOn));
  }
  if (slides.length === 0) slides.push(cover('空白文档', ''));
  for (const [i, slide] of slides.entries()) slide.push(...footer(title, i + 1, slides.length));
  return slides;
}

function cover(title: string, subtitle: string): Slide {
  const heading = text(MARGIN, 0, title, WIDTH - 2 * MARGIN, 56, { strong: true, leading: 72 });
  // Placed only now, since the height depends on how the title wraps. A longer title grows upwards
  // and leaves the subtitle below the middle alone.
  heading.y = HEIGHT / 2 - heightOf(heading) + 8;
  return [
    { kind: 'box', x: MARGIN, y: heading.y - 36, width: 72, height: 6, tone: 'accent' },
    heading,
    text(MARGIN, HEIGHT / 2 + 28, subtitle, WIDTH - 2 * MARGIN, 26, { tone: 'muted' }),
  ];
}

const footer = (title: string, page: number, pages: number): Slide => [
  text(MARGIN, HEIGHT - 48, title, 900, 14, { tone: 'faint' }),
  text(WIDTH - MARGIN - 60, HEIGHT - 48, `${page} / ${pages}`, 80, 14, { tone: 'faint' }),
];

/** Few words are written larger. */
const readingSize = (blocks: Block[]) => {
  // A list counts by its items, any other block as one, however long. Two paragraphs and six items
  // make 8 and are set at 28; a seventh item brings the page down to 22.
  const lines = blocks.map((block) => (block.kind === 'list' ? block.items.length : 1));
  const fitsLarge = blocks.every(({ kind }) => kind !== 'table' && kind !== 'code');
  return fitsLarge && lines.reduce((a, b) => a + b, 0) <= 8 ? 28 : 22;
};

function flow(title: string, blocks: Block[], goesOn: string): Slide[] {
  const size = readingSize(blocks);
  const pages = emptyPages();
  let heading = title;
  // The first slide bears the bare title, later ones the title with `goesOn`. Without a heading,
  // the empty title is passed on unmarked.
  const goOn = (): void =>
    pages.begin(heading && (pages.slides.length > 0 ? `${heading}${goesOn}` : heading));
  const write = (
    content: string,
    letters: number,
    indent = 0,
    more: Partial<Text> = {},
    mark = '',
  ) => {
    // Wrapped as a whole, then placed line by line, so a long paragraph can go on across slides.
    // The mark of a list item stands 32 to the left of its first line only.
    const whole = text(MARGIN + indent, 0, content, WIDTH - 2 * MARGIN - indent, letters, more);
    for (const [i, line] of whole.lines.entries()) {
      if (!pages.fits(whole.leading)) goOn();
      pages.add(whole.leading, (at) => [
        ...(mark && i === 0
          ? [text(MARGIN + indent - 32, at, mark, 32, letters, { tone: 'accent' })]
          : []),
        { ...whole, y: at, lines: [line] },
      ]);
    }
  };
  /** With the beginning of what it names; else it becomes the title of the next slide. */
  const writeHeading = ({ text: words, level }: Extract<Block, { kind: 'heading' }>): void => {
    // Must come before `heading` changes, or the first slide would lose its own title to this one.
    if (pages.slides.length === 0) goOn();
    // Six times the letter size, 132 at 22 or 168 at 28, leaves room for the heading and some
    // lines below it.
    const isInside = level > LOWEST_TITLE || pages.fits(size * 6);
    if (level <= LOWEST_TITLE) heading = words;
    if (isInside) write(words, size + 2, 0, { strong: true });
    else pages.begin(heading);
  };
  // A page that holds nothing but its title still gets a slide.
  if (blocks.length === 0) goOn();
  for (const block of blocks) {
    if (block.kind === 'heading') writeHeading(block);
    else if (block.kind === 'text') write(block.text, size);
    else if (block.kind === 'quote') write(block.text, size, 24, { tone: 'muted' });
    else if (block.kind === 'code') {
      for (const line of block.lines)
        write(line || ' ', 16, 16, { mono: true, tone: 'muted', leading: 24 });
    } else if (block.kind === 'list') {
      for (const { mark, depth, text: item } of block.items)
        write(item, size, 32 + depth * 32, {}, mark);
    } else drawTable(block.rows, pages, goOn);
    // Room between blocks, with nothing drawn in it.
    if (pages.slides.length > 0) pages.add(16, () => []);
  }
  return pages.slides;
}
