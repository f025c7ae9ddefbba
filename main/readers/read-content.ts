import { setImmediate as nextTurn } from 'node:timers/promises';
import type { TableRow } from '#bridge/records/readers.ts';
import { inWorker } from '../support/workers/run-worker.ts';
import type { PackedContent, PackedTable, ParseJob } from './parsers/content.ts';

export const DEFAULT_MAX_CHARS = 500_000;

const parseInWorker = inWorker<ParseJob, PackedContent>('readers/parsers/parse.worker.ts', {
  timeoutMs: 25_000,
  memoryMb: 900,
});

/** Other calls get their turn between the slices of a long table. */
async function unpack({ columns, slices }: PackedTable, skipEmpty: boolean): Promise<TableRow[]> {
  const rows: TableRow[] = [];
  for (const slice of slices) {
    for (const cells of JSON.parse(slice) as string[][]) {
      const fields = cells.map((cell, at): [string, string] => [columns[at]!, cell]);
      rows.push(Object.fromEntries(skipEmpty ? fields.filter(([, cell]) => cell) : fields));
    }
    await nextTurn();
  }
  return rows;
}

/** What a file holds. Throws the reason when it can't be read; the caller has asked the guard. */
export async function readContent(job: ParseJob, { skipEmptyCells = false } = {}) {
  const { tables: packed, ...content } = await parseInWorker(job);
  if (!packed) return { ...content, tables: undefined, columns: undefined };
  const tables: TableRow[][] = [];
  for (const table of packed) tables.push(await unpack(table, skipEmptyCells));
  return { ...content, tables, columns: packed.map(({ columns }) => [...new Set(columns)]) };
}
