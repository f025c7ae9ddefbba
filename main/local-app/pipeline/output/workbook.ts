import type { XlsxPayload, XlsxSheet } from '#bridge/records/documents.ts';
import { cut } from '../../../readers/parsers/content.ts';
import { asText, hasFailed, hasFields, inputName, normalizeToArray, textIn } from '../datum.ts';
import { columnsOf, holdsAnswers, type Content } from './content.ts';

const OF_EVERY_ANSWER = new Set(['index', 'input', 'answer', 'rawData', 'error', 'success']);

const header = (text: string, width = Math.max(2 * text.length + 4, 15)) => ({ text, width });

/** Answers that came as JSON are shown by their fields, a column for each. */
function answerSheet(items: unknown[]): XlsxSheet {
  const fields = columnsOf(items).filter((name) => !OF_EVERY_ANSWER.has(name));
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
      const values = fields.map((name) => textIn(item, name));
      const prose = values.some(Boolean) ? '' : textIn(item, 'answer') || textIn(item, 'error');
      return [`${at + 1}`, inputName(item), ...values, prose, hasFailed(item) ? '失败' : '完成'];
    }),
    autoFilter: true,
  };
}

const dataSheet = (items: unknown[], columns: string[]): XlsxSheet => ({
  name: '数据',
  headers: columns.map((name) => header(name)),
  rows: items.map((item) => columns.map((name) => textIn(item, name))),
  autoFilter: true,
});

const plainSheet = (items: unknown[]): XlsxSheet => ({
  name: '结果',
  headers: [header('序号', 8), header('内容', 80)],
  rows: items.map((item, at) => [
    `${at + 1}`,
    typeof item === 'string' ? item : cut(asText(item), 2000).text,
  ]),
});

function sheetFor(content: Content): XlsxSheet {
  const { datum, columns } = content;
  const items = typeof datum === 'string' ? [datum] : normalizeToArray(datum);
  if (holdsAnswers(items, content)) return answerSheet(items);
  const areRows = items.length > 0 && items.every((item) => hasFields(item) && !item['text']);
  return columns || areRows ? dataSheet(items, columnsOf(items, columns)) : plainSheet(items);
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
