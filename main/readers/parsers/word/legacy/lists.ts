/*
 * Works out the number that stands before each paragraph, from the list, list-use and style
 * tables. The lists are read first, since each use copies the levels of its list and lays its own
 * changes over them. A paragraph's own list and level go before those of its style, and the pair
 * goes to the counter from `countParagraphs`. That counter keeps the running numbers, so the
 * function returned at the end has to be called once for each paragraph, in the order of the text.
 */
import { countParagraphs, type Level, type List } from '../numbering.ts';
import { valuesIn, type LegacyDocument } from './file.ts';

/** By the numbers that stand for them in the file. */
const FORMATS: Record<number, string> = {
  1: 'upperRoman',
  2: 'lowerRoman',
  3: 'upperLetter',
  4: 'lowerLetter',
  10: 'ideographDigital',
  11: 'japaneseCounting',
  14: 'decimalFullWidth',
  17: 'japaneseDigitalTenThousand',
  18: 'decimalEnclosedCircle',
  19: 'decimalFullWidth2',
  22: 'decimalZero',
  23: 'bullet',
  26: 'decimalEnclosedFullstop',
  27: 'decimalEnclosedParen',
  28: 'decimalEnclosedCircleChinese',
  29: 'ideographEnclosedCircle',
  30: 'ideographTraditional',
  31: 'ideographZodiac',
  33: 'taiwaneseCounting',
  34: 'ideographLegalTraditional',
  35: 'taiwaneseCountingThousand',
  36: 'taiwaneseDigital',
  37: 'chineseCounting',
  38: 'chineseLegalSimplified',
  39: 'chineseCountingThousand',
  255: 'none',
};
const SUFFIXES = ['tab', 'space', 'nothing'];

function levelAt(table: Buffer, start: number, at: number): { level: Level; end: number } {
  // Two runs of varying size, told by bytes 24 and 25, lie between the 28 fixed bytes and the
  // text. With sizes 8 and 4 the text's length stands at `start + 40`; 3 characters then make
  // `end` `start + 48`, where the caller reads on.
  const flags = table[start + 5]!;
  const textAt = start + 28 + table[start + 24]! + table[start + 25]!;
  const end = textAt + 2 + table.readUInt16LE(textAt) * 2;
  const text = table.toString('utf16le', textAt + 2, end);
  // Character 0 becomes `%1`, the form `countParagraphs` fills in. Without flag 8, `restartAfter`
  // is the level's own place, so a number of any level above it starts it anew.
  return {
    end,
    level: {
      start: table.readUInt32LE(start),
      format: FORMATS[table[start + 4]!] ?? 'decimal',
      // oxlint-disable-next-line no-control-regex -- a level's number stands for its sign
      text: text.replace(/[\0-\x08]/g, (sign) => `%${sign.charCodeAt(0) + 1}`),
      suffix: SUFFIXES[table[start + 15]!] ?? 'tab',
      isLegal: (flags & 4) !== 0,
      restartAfter: flags & 8 ? table[start + 26]! : at,
    },
  };
}

/** The lists by their ids. Their levels follow behind the table that names them. */
function definitionsIn(document: LegacyDocument): Map<number, Map<number, Level>> {
  const table = document.table('lists');
  const lists = new Map<number, Map<number, Level>>();
  if (table.length < 2) return lists;
  // The levels lie past the end of `table`, so this view runs on from the same first byte over the
  // same memory. Offsets hold in both.
  const all = Buffer.from(table.buffer, table.byteOffset);
  const count = table.readUInt16LE(0);
  let at = 2 + count * 28;
  for (let index = 0; index < count; index += 1) {
    const entry = 2 + index * 28;
    const levels = new Map<number, Level>();
    for (let place = 0; place < (table[entry + 26]! & 1 ? 1 : 9); place += 1) {
      const { level, end } = levelAt(all, at, place);
      levels.set(place, level);
      at = end;
    }
    lists.set(table.readInt32LE(entry), levels);
  }
  return lists;
}

/** As paragraphs name them: each with what it changes of its list. */
function listsIn(document: LegacyDocument): List[] {
  const definitions = definitionsIn(document);
  const table = document.table('listUses');
  const count = table.length < 4 ? 0 : table.readUInt32LE(0);
  let at = 4 + count * 16;
  return Array.from({ length: count }, (_, index) => {
    const entry = 4 + index * 16;
    const id = table.readInt32LE(entry);
    // A copy, so that changes don't reach other uses of the same list. An unknown id leaves it
    // empty, and its paragraphs get no number.
    const levels = new Map(definitions.get(id));
    const restarts = new Map<number, number>();
    // Four bytes stand before the changes of each use, even where it has none.
    at += 4;
    for (let change = 0; change < table[entry + 12]!; change += 1) {
      const [start, flags] = [table.readUInt32LE(at), table[at + 4]!];
      at += 8;
      // Flags 0x12 mean that level 2 restarts at `start`; with 32 set a whole level follows, and
      // its own start counts instead.
      const place = flags & 15;
      if (flags & 32) {
        const { level, end } = levelAt(table, at, place);
        levels.set(place, level);
        if (flags & 16) restarts.set(place, level.start);
        at = end;
      } else if (flags & 16) restarts.set(place, start);
    }
    // Uses of one list share its id as their count, so they go on with each other's numbers.
    return { count: `${id}`, levels, restarts };
  });
}

const [LIST, LEVEL] = [0x460b, 0x260a];
const NO_STYLE = 0xfff;

interface Place {
  list?: number | undefined;
  level?: number | undefined;
}

const placeIn = (bytes: Buffer): Place => {
  const values = valuesIn(bytes, [LIST, LEVEL]);
  return { list: values.get(LIST), level: values.get(LEVEL) };
};

/** The place in a list that each paragraph style gives. */
function stylesIn(document: LegacyDocument): Place[] {
  const table = document.table('styles');
  if (table.length < 6) return [];
  const styles: (Place & { parent: number })[] = [];
  const baseSize = table.readUInt16LE(4);
  let at = 2 + table.readUInt16LE(0);
  for (let left = table.readUInt16LE(2); left > 0 && at + 2 <= table.length; left -= 1) {
    const size = table.readUInt16LE(at);
    const style = table.subarray(at + 2, at + 2 + size);
    // Records begin at even distances: one of 7 bytes moves `at` by 10.
    at += 2 + size + (size % 2);
    const kind = size > 4 ? style.readUInt16LE(2) : 0;
    // Others still take a place, because paragraphs and parents name styles by index.
    if ((kind & 15) !== 1) {
      styles.push({ parent: NO_STYLE });
      continue;
    }
    const name = baseSize + (baseSize % 2);
    // The name has a two-byte length before it and two more bytes behind: 6 characters after a
    // base of 18 give 34.
    const properties = name + 4 + style.readUInt16LE(name) * 2;
    const length = style.readUInt16LE(properties);
    styles.push({
      parent: kind >> 4,
      ...placeIn(style.subarray(properties + 4, properties + 2 + length)),
    });
  }
  // List and level are inherited separately. The depth limit ends chains that lead back to
  // themselves.
  const whole = (index: number, seen = 0): Place => {
    const own = styles[index];
    if (!own || seen > 20) return {};
    const inherited = whole(own.parent, seen + 1);
    return { list: own.list ?? inherited.list, level: own.level ?? inherited.level };
  };
  return styles.map((_, index) => whole(index));
}

/** Answers the number that stands before a paragraph, given its properties. */
export function numberLegacyParagraphs(document: LegacyDocument): (bytes: Buffer) => string {
  const [lists, styles, next] = [listsIn(document), stylesIn(document), countParagraphs()];
  return (bytes) => {
    if (bytes.length < 2) return '';
    const own = placeIn(bytes.subarray(2));
    const ofStyle = styles[bytes.readUInt16LE(0)];
    // Uses are counted from 1. A paragraph's own 0 is kept by `??`, so it takes the paragraph out
    // of its style's list.
    const list = lists[(own.list ?? ofStyle?.list ?? 0) - 1];
    return list ? next(list, own.level ?? ofStyle?.level ?? 0) : '';
  };
}
