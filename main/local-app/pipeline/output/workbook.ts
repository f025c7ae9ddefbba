/*
 * Turns a datum into the sheets of a workbook. `sheetFor` chooses between answers with their
 * state, records by column and a numbered list, and the CSV writer uses the same choice.
 * `buildXlsxPayload` adds a sheet of notes when there are warnings.
 */
import { plainLines } from '#bridge/markdown/plain-lines.ts';
import type { CellValue, XlsxPayload, XlsxSheet } from '#bridge/records/documents.ts';
import {
  hasFailed,
  hasFields,
  inputName,
  isParsedFile,
  normalizeToArray,
  textIn,
} from '../datum.ts';
import {
  columnsOf,
  fieldsOf,
  holdsAnswers,
  isIncomplete,
  sectionsFor,
  withoutAddress,
  type Content,
} from './content.ts';
import { valueText } from './value-text.ts';

const header = (text: string, width: number) => ({ text, width });

/**
 * Numbers and booleans keep their type, so amounts remain numbers in the sheet. Everything else
 * becomes text: `[2]` is written as `2`, an absent value as an empty cell.
 */
const cellOf = (value: unknown): CellValue =>
  typeof value === 'number' || typeof value === 'boolean' ? value : valueText(value);

const proseOf = (item: unknown, content: Content): string =>
  textIn(item, 'answer')
    ? plainLines(sectionsFor(item, content)).join('\n')
    : withoutAddress(textIn(item, 'error'));

/**
 * Failure is looked at first. An answer that came but has `无` or nothing in a required field is
 * marked for checking instead of done.
 */
function stateOf(item: unknown, { required }: Content): string {
  if (hasFailed(item)) return '失败';
  return isIncomplete(item, required) ? '待核对' : '完成';
}

/** Answers that came as JSON are shown by their fields, a column for each. */
function answerSheet(items: unknown[], content: Content): XlsxSheet {
  // Gathered from all items, so every row has the same columns; an item without one of the fields
  // gets an empty cell there.
  const fields = fieldsOf(items);
  return {
    name: '分析结果',
    headers: [
      header('序号', 8),
      header('输入', 30),
      ...fields.map((name) => header(name, 24)),
      header('AI 分析结果', 60),
      header('状态', 10),
    ],
    rows: items.map((item, at) => {
      const values = fields.map((name) => (hasFields(item) ? cellOf(item[name]) : ''));
      // The prose stands in where the fields gave nothing. An invoice with its number in a column
      // leaves this cell empty, while a failed item without fields shows its error here.
      const prose = values.some(Boolean) ? '' : proseOf(item, content);
      return [at + 1, inputName(item), ...values, prose, stateOf(item, content)];
    }),
    autoFilter: true,
    typed: true,
  };
}

const dataSheet = (items: Record<string, unknown>[], columns: string[]): XlsxSheet => ({
  name: '数据',
  headers: columns.map((text) => ({ text })),
  rows: items.map((item) => columns.map((name) => cellOf(item[name]))),
  autoFilter: true,
  typed: true,
});

const plainSheet = (items: unknown[]): XlsxSheet => ({
  name: '结果',
  headers: [header('序号', 8), header('内容', 80)],
  rows: items.map((item, at) => [at + 1, isParsedFile(item) ? item.text : valueText(item)]),
});

export function sheetFor(content: Content): XlsxSheet {
  const { datum, columns } = content;
  const items = typeof datum === 'string' ? [datum] : normalizeToArray(datum);
  if (holdsAnswers(items, content)) return answerSheet(items, content);
  const records = items.filter(hasFields);
  // Parsed files are records as well, but belong in the numbered list with their text. An empty
  // list is not taken for rows either.
  const areRows = items.length > 0 && records.length === items.length && !items.some(isParsedFile);
  // With known columns the data sheet is used even for no rows, so the headers survive. They come
  // first, followed by any further fields the items have.
  return columns || areRows ? dataSheet(records, columnsOf(items, columns)) : plainSheet(items);
}

export function buildXlsxPayload(content: Content): XlsxPayload {
  const { title, theme, warnings } = content;
  // On a sheet of their own, where they spoil no sum and no filter.
  const notes = {
    name: '请注意',
    headers: [header('说明', 100)],
    rows: warnings.map((line) => [line]),
    autoFilter: false,
  };
  return { title, theme, sheets: [sheetFor(content), ...(warnings.length > 0 ? [notes] : [])] };
}
