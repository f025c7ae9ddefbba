import * as z from 'zod/mini';
import { number } from '../payload.ts';
import { field, readFields, type Note } from '../shared/fields.ts';
import { cleanText } from '../shared/text.ts';
import { totalFunction, type TotalFunction } from './totals.ts';

export interface Column {
  /** Rows that are records hold its values under this. */
  key: string;
  title: string;
  width: number;
  /** The width was given. */
  isFixed: boolean;
  total?: TotalFunction;
}

const name = z.union([z.string(), z.number()]);
const HEADER = {
  text: field('名称', name),
  key: field('键', name),
  width: field('宽度', number),
};

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Columns that are named by a text alone do as well. */
export function columnsOf(headers: unknown[], place: string, note: Note): Column[] {
  return headers.map((given, at) => {
    const header = isRecord(given) ? given : { text: given };
    const where = `${place}第 ${at + 1} 列`;
    const { text = '', key, width = 0 } = readFields(HEADER, header, where, note);
    const title = cleanText(`${text}`);
    return {
      key: `${key ?? text}`,
      title,
      width: width > 0 ? width : Math.max(2 * title.length + 4, 12),
      isFixed: width > 0,
    };
  });
}

/** Gives the columns their totals. Agents name them by the key or by the title. */
export function addTotals(
  columns: Column[],
  totals: Record<string, unknown>,
  place: string,
  note: Note,
): void {
  for (const [wanted, given] of Object.entries(totals)) {
    const column =
      columns.find(({ key }) => key === wanted) ?? columns.find(({ title }) => title === wanted);
    const total = totalFunction(given);
    if (column && total) column.total = total;
    else note(`${place}「${cleanText(wanted)}」的合计方式无法识别，已略过`);
  }
}
