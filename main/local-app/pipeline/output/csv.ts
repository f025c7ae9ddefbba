import { asText, hasFields, inputName, normalizeToArray, textIn } from '../datum.ts';
import { columnsOf, holdsAnswers, type Content } from './content.ts';

/** A spreadsheet would run it as a formula. A negative amount is none. */
const looksLikeFormula = (text: string): boolean =>
  /^\s*[=+\-@]/.test(text) && !/^[+-]?\d[\d,]*(\.\d+)?%?$/.test(text);

const quoted = (text: string): string =>
  `"${looksLikeFormula(text) ? "'" : ''}${text.replaceAll('"', '""')}"`;

export function buildCsvContent(content: Content): string {
  const items = normalizeToArray(content.datum);
  if (!items.some(hasFields)) return items.map((item) => quoted(asText(item))).join('\n');
  const columns = columnsOf(items, content.columns);
  const areAnswers = holdsAnswers(items, content);
  const cell = (item: unknown, name: string): string =>
    areAnswers && name === 'input' ? inputName(item) : textIn(item, name);
  return [columns, ...items.map((item) => columns.map((name) => cell(item, name)))]
    .map((row) => row.map(quoted).join(','))
    .join('\n');
}
