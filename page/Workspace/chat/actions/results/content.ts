import { resultRows, type ResultRow } from '#bridge/calculators/rows.ts';
import type { CellValue, DocGenRequest, XlsxSheet } from '#bridge/records/documents.ts';
import type { BatchItem, FileInfo, ParsedFileData, TableRow } from '#bridge/records/readers.ts';
import { isRecord, parseJson } from '#page/service/requests/schema.ts';
import { widthOf } from '#page/ui/format/index.ts';
import type { ActionInput } from '../kinds/define/call.ts';

// What one action gave, in the form that the next one needs: a text to copy, or the content of a document.

/** A calculator's figures with their Chinese names. */
export function calcRowsOf(output: unknown): ResultRow[] | undefined {
  const { result, calculator } = isRecord(output) ? output : {};
  const data = typeof result === 'string' && parseJson(result);
  return isRecord(data) ? resultRows(data, calculator as string | undefined) : undefined;
}

/** A pipeline of files hands on rows, tables, a text or the files: all that in the form of a file that was read. */
export function handedOn(output: unknown): unknown {
  if (!isRecord(output) || output['outputData'] === undefined) return output;
  const { outputData: data, truncated } = output;
  if (typeof data === 'string') return { text: data, truncated };
  const items: unknown[] = [data].flat();
  if (items.length === 0) throw new Error('数据管道没有得到任何内容');
  const files = items.filter(
    (item) => isRecord(item) && isRecord(item['meta']),
  ) as ParsedFileData[];
  const rows = items.filter((item) => isRecord(item) && !isRecord(item['meta'])) as TableRow[];
  if (rows.some((row) => row['fileType'])) return { results: rows };
  const plain = files.filter(({ tables = [] }) => tables.length === 0);
  const tables = [
    rows,
    ...items.filter(Array.isArray),
    ...files.flatMap((file) => file.tables ?? []),
  ];
  if (plain.length === items.length)
    return { text: plain.map(({ text }) => text).join('\n\n'), truncated };
  // Beside tables a text would be left out.
  const texts = plain.map(({ fileName, text, error }) => ({ 文件: fileName, 内容: error ?? text }));
  return { tables: [...tables, texts], truncated };
}

/** The words of an output that has some: a file, a page, a conversation, figures. */
export function textOf(output: unknown): string {
  if (typeof output === 'string') return output;
  const { text, messages } = isRecord(output) ? output : {};
  if (typeof text === 'string') return text;
  if (Array.isArray(messages)) return messages.map(({ content }) => content as string).join('\n');
  const lines = calcRowsOf(output)?.map(({ label, value }) => `${label}：${value}`);
  return lines?.join('\n') ?? '';
}

export function textFrom(input: ActionInput | undefined): string {
  if (!input) return '';
  const { lines, output } = input;
  const rows = tablesOf(output).flatMap(({ rows: own }) => own.map((row) => row.join('\t')));
  return lines?.join('\n') ?? (textOf(output) || rows.join('\n'));
}

interface PlainTable {
  headers: string[];
  rows: string[][];
}

function tableOf(rows: Record<string, string>[]): PlainTable {
  const headers = [...new Set(rows.flatMap((row) => Object.keys(row)))];
  return { headers, rows: rows.map((row) => headers.map((name) => row[name] ?? '')) };
}

function tablesOf(output: unknown): PlainTable[] {
  const figures = calcRowsOf(output);
  if (figures) return [tableOf(figures.map(({ label, value }) => ({ 项目: label, 结果: value })))];
  const {
    tables = [],
    files,
    results,
  } = (isRecord(output) ? output : {}) as {
    tables?: Record<string, string>[][];
    files?: FileInfo[];
    results?: BatchItem[];
  };
  const listed =
    files?.map(({ name, sizeHuman, path }) => ({ 文件: name, 大小: sizeHuman, 位置: path })) ??
    results?.map(({ fileName, classification = '', summary = '', error }) => ({
      文件: fileName,
      分类: classification,
      摘要: error ?? summary,
    }));
  return (listed ? [listed] : tables).filter((rows) => rows.length > 0).map(tableOf);
}

/** In a workbook an amount is a number, to calculate with; its unit goes to its name. */
function figureCells({ label, value }: ResultRow): CellValue[] {
  if (!/^-?¥[\d,]+\.\d\d$/.test(value)) return [label, value];
  return [`${label}（元）`, Number(value.replaceAll(/[¥,]/g, ''))];
}

/** Columns as wide as their first rows need; longer texts wrap. */
function sheetOf(name: string, titles: string[], rows: CellValue[][]): XlsxSheet {
  const headers = titles.map((text, at) => {
    const widths = [text, ...rows.slice(0, 100).map((row) => row[at])].map((cell) =>
      widthOf(String(cell)),
    );
    return { text, width: Math.min(Math.max(...widths) + 4, 40) };
  });
  return { name, headers, rows, typed: true };
}

const CUT = '请注意：原始内容过多，这里只有其中的一部分';

/** Its tables where it has some, else its text. */
export function documentOf(
  input: ActionInput,
  format: string,
  title: string,
): DocGenRequest['data'] {
  const { kind, output } = input;
  if (format === 'svg') return { content: textFrom(input) };
  const figures = format === 'xlsx' && calcRowsOf(output);
  if (figures)
    return { title, sheets: [sheetOf(title, ['项目', '结果'], figures.map(figureCells))] };
  const tables = tablesOf(output);
  const lines = tables.length > 0 ? [] : textFrom(input).split('\n').filter(Boolean);
  if (isRecord(output) && output['truncated']) lines.unshift(CUT);
  if (format === 'docx') {
    // Only an answer has marks that mean something; a file's lines are as they are.
    const paragraphs =
      kind === 'offline_hint'
        ? [{ type: 'markdown' as const, text: textFrom(input) }]
        : lines.map((text) => ({ type: 'paragraph' as const, text }));
    return {
      title,
      sections: [...paragraphs, ...tables.map((table) => ({ type: 'table' as const, table }))],
    };
  }
  if (format === 'pptx') {
    const slides = tables.map((table) => ({ title, layout: 'table' as const, table }));
    return { title, slides: lines.length > 0 ? [{ title, bullets: lines }, ...slides] : slides };
  }
  if (lines.length > 0) tables.push({ headers: ['内容'], rows: lines.map((line) => [line]) });
  return {
    title,
    sheets: tables.map(({ headers, rows }) => sheetOf(title, headers, rows)),
  };
}
