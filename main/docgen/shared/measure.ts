// No writer lays text out, so the room it takes is estimated here: rather too much than too little.

function latinWidth(code: number): number {
  const sign = String.fromCharCode(code);
  if (" .,:;'!|ijl".includes(sign)) return 0.3;
  if ('mwMW@%&'.includes(sign)) return 1;
  return sign >= 'A' && sign <= 'Z' ? 0.72 : 0.6;
}
const LATIN = Array.from({ length: 256 }, (_, code) => latinWidth(code));

/** The two halves of an emoji or a rare character. */
const HALF = 0.65;

/** In multiples of the font size. */
export function textWidth(text: string): number {
  let width = 0;
  for (let at = 0; at < text.length; at += 1) {
    const code = text.charCodeAt(at);
    width += LATIN[code] ?? (code >= 0xd800 && code < 0xe000 ? HALF : 1);
  }
  return width;
}

/** What stays on one line: a Latin word or a single sign, with the marks that may not be parted from it. */
const WORD = /\n|[（《“‘【]?(?:[!-~]+|[^\n])[，。、；：？！）》”’】]{0,2} ?/gu;

/** The lines that a text takes where `room` signs of full width fit. Joined, they are the text again. */
export function wrap(text: string, room: number): string[] {
  const lines: string[] = [];
  let line = '';
  let used = 0;
  const add = (piece: string): void => {
    const width = textWidth(piece);
    if (line && used + width > room) {
      lines.push(line);
      [line, used] = ['', 0];
    }
    line += piece;
    used += width;
  };
  for (const [word] of text.matchAll(WORD)) {
    if (word === '\n') {
      lines.push(`${line}\n`);
      [line, used] = ['', 0];
    } else if (textWidth(word) <= room) add(word);
    else {
      // A word longer than a line begins on a new one and breaks anywhere.
      used = room;
      for (const sign of word) add(sign);
    }
  }
  return [...lines, line];
}
