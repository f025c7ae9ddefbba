import type { ParsedFileData, ReadableType, TableOrigin } from '#bridge/records/readers.ts';

export interface ParseJob {
  filePath: string;
  /** What the file holds, where it isn't to be read from its path. */
  bytes?: Uint8Array;
  type: ReadableType;
  maxChars: number;
  sheetName?: string;
  headerRow?: number;
  /** Numbers in the tables stay numbers. Else every cell is a text. */
  typed?: boolean;
  /** The text of a workbook would only take as much time again. */
  tablesOnly?: boolean;
}

export type Cell = string | number;

export interface Row {
  /** As the sheet numbers it: rows without a value are missing. */
  number: number;
  cells: Cell[];
  /** A label that is merged with the row above stands in it. */
  isMerged?: boolean;
  /** A cell is merged with those beside it, as a title is. A CSV doesn't tell. */
  isWide?: boolean;
}

export interface Table extends TableOrigin {
  header: string[];
  rows: Cell[][];
}

/** What every parser answers. */
export interface Content extends Pick<ParsedFileData, 'sections' | 'pages' | 'notes'> {
  text: string;
  truncated: boolean;
  tables?: Table[];
  sheets?: string[];
  pageCount?: number;
}

export interface PackedTable extends TableOrigin {
  columns: string[];
  slices: Blob[];
}

/** Text and rows leave the thread in slices. */
export interface PackedContent extends Omit<Content, 'text' | 'tables'> {
  text: Blob[];
  tables?: PackedTable[];
  wordCount: number;
}

/** A reason written for the user. Whatever else a parser throws means that the file is damaged. */
export class Unreadable extends Error {}

export const NEEDS_PASSWORD = '文件已加密，需要密码才能打开，请去除密码后重试';
export const TOO_LARGE_UNPACKED = '文件解压后的内容过大（疑似压缩炸弹），已停止读取';

/** The start of a text, never ending in half a character. */
export function cut(whole: string, maxChars: number): Pick<Content, 'text' | 'truncated'> {
  if (whole.length <= maxChars) return { text: whole, truncated: false };
  const text = whole.slice(0, maxChars);
  return {
    text: /[\ud800-\udbff]/.test(text.slice(-1)) ? text.slice(0, -1) : text,
    truncated: true,
  };
}
