import type { TableRow } from '#bridge/records/readers.ts';
import { inWorker } from '../support/workers/run-worker.ts';
import { fromSlices } from '../support/workers/slices.ts';
import type { PackedContent, PackedTable, ParseJob } from './parsers/content.ts';

export const DEFAULT_MAX_CHARS = 500_000;

/** Two tables that are to be merged are read side by side. */
const THREADS = 2;

const parseInWorker = inWorker<ParseJob, PackedContent>(
  'readers/parsers/parse.worker.ts',
  { timeoutMs: 25_000, memoryMb: 900 },
  THREADS,
);

async function unpack({ columns, slices }: PackedTable, skipEmpty: boolean): Promise<TableRow[]> {
  const rows: TableRow[] = [];
  // Numbers only where the job asked for them.
  for await (const slice of fromSlices<string[][]>(slices)) {
    for (const cells of slice) {
      const fields = cells.map((cell, at): [string, string] => [columns[at]!, cell]);
      rows.push(Object.fromEntries(skipEmpty ? fields.filter(([, cell]) => cell) : fields));
    }
  }
  return rows;
}

/** What a file holds. Throws the reason when it can't be read; the caller has asked the guard. */
export async function readContent(job: ParseJob, { skipEmptyCells = false } = {}) {
  const { tables: packed, text: pieces, ...rest } = await parseInWorker(job);
  const content = { ...rest, text: '' };
  for await (const piece of fromSlices<string>(pieces)) content.text += piece;
  if (!packed) return { ...content, tables: undefined, columns: undefined, origins: undefined };
  const tables: TableRow[][] = [];
  for (const table of packed) tables.push(await unpack(table, skipEmptyCells));
  return {
    ...content,
    tables,
    columns: packed.map(({ columns }) => [...new Set(columns)]),
    origins: packed.map(({ sheet, unit, titles }) => ({ sheet, unit, titles })),
  };
}
