import { hasFields, normalizeToArray } from '../datum.ts';
import type { Content } from './content.ts';
import { valueText } from './value-text.ts';
import { sheetFor } from './workbook.ts';

/** A spreadsheet would run it as a formula. A negative amount is none. */
const looksLikeFormula = (text: string): boolean =>
  /^\s*[=+\-@＝]/.test(text) && !/^[+-]?\d[\d,]*(\.\d+)?%?$/.test(text);

const quoted = (text: string): string =>
  `"${looksLikeFormula(text) ? "'" : ''}${text.replaceAll('"', '""')}"`;

/** The rows of the workbook's sheet; texts stand each on a line of their own. */
export function buildCsvContent(content: Content): string {
  const items = normalizeToArray(content.datum);
  if (!items.some(hasFields)) return items.map((item) => quoted(valueText(item))).join('\n');
  const { headers = [], rows = [] } = sheetFor(content);
  return [headers.map(({ text }) => text), ...rows.map(Object.values<unknown>)]
    .map((row) => row.map((cell) => quoted(valueText(cell))).join(','))
    .join('\n');
}
