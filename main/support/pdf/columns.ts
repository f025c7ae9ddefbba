import { widthOf, type Piece } from './fields.ts';

/** Between the words of a text there is less room, counted in heights of its letters. */
const WIDE = 1.5;
/** More fit on no page with letters that can be read. */
const MOST_COLUMNS = 300;

/** A page's text. In lines of columns an empty one keeps its place: what stands above an amount tells whether it came in or went out. */
export function textWithColumns(pieces: Piece[]): string {
  const printed = pieces.filter(({ text }) => text.trim());
  const heights = printed.map(({ height }) => height).toSorted((a, b) => a - b);
  const height = heights[heights.length >> 1] || 1;
  const left = printed.reduce((least, { x }) => Math.min(least, x), Infinity);
  // The library tells the width of a gap in another measure where a page is scaled, as browsers print it.
  const isGap = ({ text, x }: Piece, at: number, line: Piece[]): boolean =>
    text === ' ' && (line[at + 1]?.x ?? x) - x > height * WIDE;

  const lines: Piece[][] = [[]];
  for (const piece of pieces) {
    if (piece.text === '\n') lines.push([]);
    else lines.at(-1)!.push(piece);
  }
  return lines
    .map((line) => {
      if (!line.some(isGap)) return line.map(({ text }) => text).join('');
      let [text, length] = ['', 0];
      const add = (more: string): void => {
        text += more;
        for (const sign of more) length += widthOf(sign);
      };
      const moveTo = (x: number, least: number): void => {
        const column = Math.min(Math.round((x - left) / (height / 2)), MOST_COLUMNS);
        add(' '.repeat(Math.max(column - length, least)));
      };
      moveTo(line[0]!.x, 0);
      for (const [at, piece] of line.entries()) {
        if (isGap(piece, at, line)) moveTo(line[at + 1]!.x, 2);
        else add(piece.text);
      }
      return text;
    })
    .join('\n');
}
