import { setImmediate as nextTurn } from 'node:timers/promises';

export type Row = Record<string, unknown>;

/** So many rows are gone through before other work gets its turn. */
const AT_ONCE = 1000;

export async function eachRow(rows: Row[], visit: (row: Row, above?: Row) => void): Promise<void> {
  for (let start = 0; start < rows.length; start += AT_ONCE) {
    const end = Math.min(start + AT_ONCE, rows.length);
    for (let at = start; at < end; at += 1) visit(rows[at]!, rows[at - 1]);
    await nextTurn();
  }
}
