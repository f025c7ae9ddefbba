export const WIDTH = 1280;
export const HEIGHT = 720;
export const MARGIN = 80;
export const TOP = 168;
export const BOTTOM = HEIGHT - 72;

export type Tone = 'fg' | 'muted' | 'faint' | 'accent' | 'line' | 'field';

/** What painters draw: boxes and lines of text, `y` being the top of the first line. */
export type Mark =
  | { kind: 'box'; x: number; y: number; width: number; height: number; tone: Tone }
  | {
      kind: 'text';
      x: number;
      y: number;
      width: number;
      lines: string[];
      size: number;
      leading: number;
      tone: Tone;
      strong?: boolean;
      mono?: boolean;
    };

export type Text = Extract<Mark, { kind: 'text' }>;
export type Slide = Mark[];

/** Painters also draw on sheets that are no slides. */
export type Size = [width: number, height: number];
export const SLIDE_SIZE: Size = [WIDTH, HEIGHT];

/** About as wide as the letters of the usual sans-serif fonts, in sizes. */
const letterWidth = (letter: string) => {
  if (letter > '\u2E7F') return 1;
  if (/[MW@%—…]/.test(letter)) return 0.9;
  if (/[A-Z0-9]/.test(letter)) return 0.62;
  return /[ilIj.,:;'|!() ]/.test(letter) ? 0.34 : 0.56;
};

/** The fonts for code give every letter the same room. */
const monoWidth = (letter: string) => (letter > '\u2E7F' ? 1 : 0.61);

export const textWidth = (text: string, size: number, mono = false): number =>
  Array.from(text).reduce((sum, letter) => sum + (mono ? monoWidth : letterWidth)(letter), 0) *
  size;

const CLOSING = /[，。；：、？！）」』”’%]/;

/** No font has a glyph for a tab: it is drawn as a box. */
const TAB_STOP = 4;
const blanksToStop = (used: number, size: number) => {
  const stop = TAB_STOP * size;
  return ' '.repeat(Math.max(1, Math.round((stop - (used % stop)) / textWidth(' ', size))));
};

/** Words stay whole, but for those that no line can hold. Accents stay with their letter, and so do parts of emoji. */
const partsOf = (text: string, width: number, size: number, mono: boolean) =>
  (text.match(/(?:[!-~]+ ?|.)\p{M}*/gu) ?? []).flatMap((part) =>
    textWidth(part, size, mono) > width ? (part.match(/.\p{M}*/gu) ?? []) : part,
  );

export function wrap(text: string, width: number, size: number, mono = false): string[] {
  const lines: string[] = [];
  for (const paragraph of text.split('\n')) {
    let line = '';
    let used = 0;
    for (const part of partsOf(paragraph, width, size, mono)) {
      const word = part === '\t' ? blanksToStop(used, size) : part;
      const wide = textWidth(word, size, mono);
      if (line && used + wide > width && !CLOSING.test(word)) {
        lines.push(line.trimEnd());
        [line, used] = ['', 0];
        if (!word.trim()) continue;
      }
      line += word;
      used += wide;
    }
    lines.push(line);
  }
  return lines;
}

export const text = (
  x: number,
  y: number,
  content: string,
  width: number,
  size: number,
  more: Partial<Text> = {},
): Text => ({
  kind: 'text',
  x,
  y,
  width,
  lines: wrap(content, width, size, more.mono),
  size,
  leading: Math.round(size * 1.5),
  tone: 'fg',
  ...more,
});

export const heightOf = ({ lines, leading }: Text) => lines.length * leading;
