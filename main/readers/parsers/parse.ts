/*
 * Turns one job into content that is packed in slices. parse runs the steps in order: readBytes
 * checks and loads the file, parseBytes hands the bytes to the parser for the type, and pack names
 * each table's columns and splits its rows. A failure to load keeps its own message; a failure to
 * parse is reported as a damaged file, unless it is Unreadable, whose text is already meant for
 * the user.
 */
import { open, stat } from 'node:fs/promises';
import type { ReadableType } from '#bridge/records/readers.ts';
import { toSlices } from '../../support/workers/slices.ts';
import { errorMessage } from '../../support/error-message.ts';
import { IS_FOLDER } from '../failures.ts';
import { extensionOf } from '../file-types.ts';
import {
  cut,
  Unreadable,
  type Content,
  type PackedContent,
  type PackedTable,
  type ParseJob,
  type Table,
} from './content.ts';
import { decodeText } from './text.ts';

const MAX_FILE_MB = 200;
const CELLS_PER_SLICE = 5000;
const CHARS_PER_SLICE = 100_000;

/**
 * The leading space sets Latin letters apart from the Chinese before them in parse's message; the
 * last name needs none.
 */
const formatNames: Record<ReadableType, string> = {
  excel: ' Excel 工作簿',
  csv: ' CSV 文件',
  word: ' Word 文档',
  pdf: ' PDF 文件',
  text: '文本文件',
};

/** Of a plain text only as much is read as may be kept; the other formats are needed whole. */
async function readBytes({ filePath, bytes, type, maxChars }: ParseJob): Promise<Buffer> {
  // A view of the same memory, not a copy. Offset and length matter where the array is only part
  // of a larger buffer.
  if (bytes) return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const status = await stat(filePath);
  // A pipe or a device would never end.
  if (!status.isFile()) throw new Error(status.isDirectory() ? IS_FOLDER : '该路径不是普通文件');
  const plain = type === 'csv' || type === 'text';
  // An empty CSV or text file is no error and is parsed as empty text.
  if (!plain && status.size === 0) throw new Error('文件为空（0 字节）');
  // With a limit of 1000 characters at most 1000 * 4 + 4096 = 8096 bytes are read, so a huge text
  // file still passes the size check below.
  const size = plain ? Math.min(status.size, Math.ceil(maxChars) * 4 + 4096) : status.size;
  if (size > MAX_FILE_MB * 2 ** 20)
    throw new Error(`文件过大，最多可读取 ${MAX_FILE_MB} MB，请拆分后再读取`);
  const file = await open(filePath);
  try {
    if (size === status.size) return await file.readFile();
    // A read may bring fewer bytes than asked for; without the cut, the zeros left in the buffer
    // would count as text.
    const { buffer, bytesRead } = await file.read(Buffer.alloc(size));
    return buffer.subarray(0, bytesRead);
  } finally {
    await file.close();
  }
}

/**
 * Each parser is imported only when a file of its type comes up. What is left after the four
 * checks is CSV.
 */
export async function parseBytes(bytes: Buffer, job: ParseJob): Promise<Content> {
  const { type, filePath, maxChars } = job;
  if (type === 'text') return cut(decodeText(bytes), maxChars);
  if (type === 'excel') return (await import('./tables/workbook.ts')).parseExcel(bytes, job);
  if (type === 'word') return (await import('./word/word.ts')).parseWord(bytes, maxChars);
  if (type === 'pdf') return (await import('./pdf.ts')).parsePdf(bytes, maxChars);
  const { parseCsv } = await import('./tables/csv.ts');
  return parseCsv(decodeText(bytes), extensionOf(filePath) === '.tsv' ? '\t' : undefined, maxChars);
}

/** Where two columns share a name, a record of the row holds the later one's cell. Where that would be a loss, each gets its own. */
function uniqueNames(names: string[]): string[] {
  const taken = new Set<string>();
  return names.map((name) => {
    let unique = name;
    // Counts on until the name is free, also against names that look numbered already: a, a, a (2)
    // become a, a (2), a (2) (2).
    for (let count = 2; taken.has(unique); count += 1) unique = `${name} (${count})`;
    taken.add(unique);
    return unique;
  });
}

/** Of columns without a name only those that hold something. */
function withoutEmptyColumns(table: Table): Table {
  const { header, rows } = table;
  // Rows can be longer than the header; cells beyond it belong to columns without a name. A
  // missing cell counts as empty, but a 0 is a value and keeps its column.
  const width = widthOf({ header, rows });
  const empty = new Set(
    Array.from({ length: width }, (_, at) => at).filter(
      (at) => !header[at]?.trim() && rows.every((row) => (row[at] ?? '') === ''),
    ),
  );
  if (empty.size === 0) return table;
  const kept = <Item>(_: Item, at: number): boolean => !empty.has(at);
  return { ...table, header: header.filter(kept), rows: rows.map((row) => row.filter(kept)) };
}

const widthOf = ({ header, rows }: Table): number =>
  rows.reduce((most, row) => Math.max(most, row.length), header.length);

async function pack({ header, rows, ...origin }: Table, keepsAll = false): Promise<PackedTable> {
  const width = widthOf({ header, rows });
  // Rows per slice depend on the width: 12 columns give 5000 / 12, rounded up to 417 rows. A table
  // without columns counts as one wide, to avoid dividing by zero.
  const slices = await toSlices(rows, Math.ceil(CELLS_PER_SLICE / Math.max(width, 1)));
  // Counted from 0, and after empty columns are gone: with the second of three dropped, a nameless
  // third becomes col1.
  const names = Array.from({ length: width }, (_, at) => header[at] || `col${at}`);
  return { ...origin, columns: keepsAll ? uniqueNames(names) : names, slices };
}

function countWords(text: string): number {
  // The regex keeps its position between calls of `test`, which is how the loop moves on without
  // building a list of all words.
  const word = /\S+/g;
  let count = 0;
  while (word.test(text)) count += 1;
  return count;
}

export async function parse(job: ParseJob): Promise<PackedContent> {
  const bytes = await readBytes(job).catch((error: unknown) => {
    throw new Error(errorMessage(error));
  });
  const content = await parseBytes(bytes, job).catch((error: unknown) => {
    if (error instanceof Unreadable) throw error;
    throw new Error(`文件已损坏，或不是有效的${formatNames[job.type]}，请重新保存或换一份文件`, {
      cause: error,
    });
  });
  // `text` and `tables` must follow the spread, since they replace the unpacked ones in it.
  // Content without tables stays without them.
  return {
    ...content,
    text: await toSlices(content.text, CHARS_PER_SLICE),
    tables:
      content.tables &&
      (await Promise.all(
        content.tables.map((table) =>
          job.typed ? pack(withoutEmptyColumns(table), true) : pack(table),
        ),
      )),
    wordCount: countWords(content.text),
  };
}
