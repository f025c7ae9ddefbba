import { streamIn } from '../../tables/legacy-workbook.ts';

const ENCRYPTED = 0x0100;
const SECOND_TABLE = 0x0200;
const DOCUMENT_MARK = 0xa5ec;
const PAGE = 512;

/** Where the length of each part of the text stands, in the order of the parts. */
const LENGTHS = {
  body: 0x4c,
  footnotes: 0x50,
  headers: 0x54,
  macros: 0x58,
  comments: 0x5c,
  endnotes: 0x60,
  boxes: 0x64,
};
type TextPart = keyof typeof LENGTHS;

/** The places of the tables that are read, in the list of them all. */
const TABLES = {
  styles: 1,
  footnoteMarks: 2,
  footnotes: 3,
  characters: 12,
  paragraphs: 13,
  pieces: 33,
  endnoteMarks: 46,
  endnotes: 47,
  lists: 73,
  listUses: 74,
};

export interface Properties {
  /** The positions of the characters that have them. */
  start: number;
  end: number;
  bytes: Buffer;
}

interface Piece {
  /** Of its first character in the text, and of its first byte in the file. */
  at: number;
  place: number;
  length: number;
  /** Of a character. */
  size: number;
}

export interface LegacyDocument {
  text: string;
  /** Where a part of the text begins and ends. */
  range: (part: TextPart) => [start: number, end: number];
  table: (name: keyof typeof TABLES) => Buffer;
  /** What is said of the characters, or of the paragraphs. */
  properties: (of: 'characters' | 'paragraphs') => Properties[];
}

/** The list of the pieces follows others that are skipped. */
function piecesIn(table: Buffer): Piece[] {
  let at = 0;
  while (table[at] === 1) at += 3 + table.readUInt16LE(at + 1);
  const list = table.subarray(at + 5, at + 5 + table.readUInt32LE(at + 1));
  const count = (list.length - 4) / 12;
  return Array.from({ length: count }, (_, index) => {
    const start = list.readUInt32LE(index * 4);
    const place = list.readUInt32LE((count + 1) * 4 + index * 8 + 2);
    const isNarrow = (place & 0x40000000) !== 0;
    return {
      at: start,
      length: list.readUInt32LE(index * 4 + 4) - start,
      place: isNarrow ? (place & 0x3fffffff) / 2 : place,
      size: isNarrow ? 1 : 2,
    };
  });
}

/** Properties lie on pages: the places in the file that they count for, and then where on the page each begins. */
function* propertiesOn(page: Buffer, entrySize: number): Generator<Properties> {
  const count = page[PAGE - 1]!;
  for (let index = 0; index < count; index += 1) {
    let at = page[(count + 1) * 4 + index * entrySize]! * 2;
    let length = 0;
    if (at > 0) {
      length = page[at]!;
      // Paragraphs count in words, with the first byte among them, or with a byte of their own.
      if (entrySize > 1) length = length > 0 ? length * 2 - 1 : page[(at += 1)]! * 2;
      at += 1;
    }
    yield {
      start: page.readUInt32LE(index * 4),
      end: page.readUInt32LE(index * 4 + 4),
      bytes: page.subarray(at, at + length),
    };
  }
}

export function openLegacyDocument(bytes: Buffer): LegacyDocument | 'encrypted' {
  const main = streamIn(bytes, '/WordDocument');
  if (main.readUInt16LE(0) !== DOCUMENT_MARK) throw new Error('older than Word 97');
  const flags = main.readUInt16LE(10);
  if (flags & ENCRYPTED) return 'encrypted';
  const tables = streamIn(bytes, flags & SECOND_TABLE ? '/1Table' : '/0Table');
  const table: LegacyDocument['table'] = (name) => {
    const entry = 0x9a + TABLES[name] * 8;
    const start = main.readUInt32LE(entry);
    return tables.subarray(start, start + main.readUInt32LE(entry + 4));
  };
  const pieces = piecesIn(table('pieces'));
  const narrow = new TextDecoder('windows-1252');
  const text = pieces.map(({ place, length, size }) => {
    const part = main.subarray(place, place + length * size);
    return size === 2 ? part.toString('utf16le') : narrow.decode(part);
  });
  /** The character that a byte of the file belongs to. */
  const characterAt = (place: number): number | undefined => {
    const piece = pieces.find(
      (one) => place >= one.place && place < one.place + one.length * one.size,
    );
    return piece && piece.at + Math.floor((place - piece.place) / piece.size);
  };
  return {
    text: text.join(''),
    range: (part) => {
      let start = 0;
      for (const [name, place] of Object.entries(LENGTHS)) {
        if (name === part) break;
        start += main.readUInt32LE(place);
      }
      return [start, start + main.readUInt32LE(LENGTHS[part])];
    },
    table,
    properties: (of) => {
      const pages = table(of);
      const count = Math.max(0, (pages.length - 4) / 8);
      return Array.from({ length: count }, (_, index) => {
        const page = pages.readUInt32LE((count + 1 + index) * 4) * PAGE;
        return Array.from(
          propertiesOn(main.subarray(page, page + PAGE), of === 'paragraphs' ? 13 : 1),
        );
      })
        .flat()
        .flatMap(({ start, end, bytes: own }) => {
          const [first, last] = [characterAt(start), characterAt(end - 1)];
          return last === undefined ? [] : [{ start: first ?? last, end: last + 1, bytes: own }];
        });
    },
  };
}

const OPERAND_SIZES = [1, 1, 2, 4, 2, 2, 0, 3];
/** The only ones whose length isn't told by a byte. */
const [TABLE_DEFINITION, TABS] = [0xd608, 0xc615];

/** The values of some properties by their codes. */
export function valuesIn(bytes: Buffer, codes: readonly number[]): Map<number, number> {
  const values = new Map<number, number>();
  for (let at = 0; at + 3 <= bytes.length;) {
    const code = bytes.readUInt16LE(at);
    at += 2;
    if (codes.includes(code))
      values.set(code, code >> 13 < 2 ? bytes[at]! : bytes.readUInt16LE(at));
    if (code === TABS && bytes[at] === 255) break;
    if (code === TABLE_DEFINITION) at += bytes.readUInt16LE(at) + 1;
    else at += OPERAND_SIZES[code >> 13] || bytes[at]! + 1;
  }
  return values;
}
