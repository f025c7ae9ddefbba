// What the Word, PowerPoint and Excel engines are given, and the requests that turn it into files.

/** What a table may hold. Only a workbook keeps numbers as numbers; nothing ever becomes a formula or a link. */
export type CellValue = string | number | boolean | null;

/** A stretch of text in one look. Line feeds in it are line breaks. */
export interface TextRun {
  text: string;
  bold?: boolean;
  italic?: boolean;
  strike?: boolean;
  code?: boolean;
  link?: string;
  /** Behind the text stands a footnote that says this. */
  note?: string;
}
export type RichText = string | TextRun[];

export interface TableData {
  headers: RichText[];
  rows: (CellValue | TextRun[])[][];
  /** Of each column; "left" where nothing is said. */
  aligns?: (Alignment | null)[];
}

export type Alignment = 'left' | 'center' | 'right';

interface Payload {
  title?: string;
  company?: string;
  author?: string;
  /** An unknown one means `kiv`. */
  theme?: string;
}

export interface DocxSection {
  type:
    /** An answer as it was written; its own sections take its place. */
    | 'markdown'
    | 'heading'
    | 'paragraph'
    | 'quote'
    | 'code'
    | 'bullets'
    | 'numbered'
    | 'table'
    | 'rule'
    | 'pagebreak'
    | 'toc';
  text?: RichText;
  /** Of a heading: 1 to 3. */
  level?: number;
  align?: Alignment;
  bold?: boolean;
  italic?: boolean;
  items?: RichText[];
  /** The number of the first item; 1 when not given. */
  start?: number;
  /** How many lists it stands in. */
  depth?: number;
  table?: TableData;
}

export interface DocxPayload extends Payload {
  subtitle?: string;
  /** Today when not given. */
  date?: string;
  hasToc?: boolean;
  headerText?: string;
  footerText?: string;
  sections: DocxSection[];
}

interface PptxChart {
  type?: 'bar' | 'line' | 'pie' | 'doughnut';
  labels: string[];
  data: { name: string; values: (number | null)[] }[];
}

/** A text is split into items at its line breaks. */
export interface PptxSlide {
  title?: string;
  layout?: 'content' | 'two_column' | 'table' | 'chart';
  /** Wins over `content`. */
  bullets?: string[];
  content?: string | string[];
  left_content?: string | string[];
  right_content?: string | string[];
  table?: TableData;
  chart?: PptxChart;
}

export interface PptxPayload extends Payload {
  subtitle?: string;
  slides?: PptxSlide[];
}

export interface XlsxSheet {
  name: string;
  /** Rows give a column's value under its `key`, else under its text. */
  headers?: { text: string; key?: string; width?: number }[];
  rows?: (Record<string, CellValue> | CellValue[])[];
  /** Only without `headers`; the first is the header row. */
  rawRows?: CellValue[][];
  autoFilter?: boolean;
  /** Texts that are written as an amount, a share or a date become such, codes aside. */
  typed?: boolean;
  /** By column key. */
  totals?: Record<string, 'sum' | 'average' | 'count' | 'max' | 'min'>;
  freezeRow?: number;
  freezeCol?: number;
}

export interface XlsxPayload extends Payload {
  sheets: XlsxSheet[];
}

interface SvgPayload {
  svgContent?: string;
  content?: string;
}

interface DocumentPayloads {
  docx: DocxPayload;
  pptx: PptxPayload;
  xlsx: XlsxPayload;
  svg: SvgPayload;
}

export type DocumentFormat = keyof DocumentPayloads;

export interface DocGenRequest {
  format: DocumentFormat;
  /** Only the beginning of a generated file name. */
  template?: string;
  data: DocumentPayloads[DocumentFormat];
  /** The exports folder when not given. */
  outputDir?: string;
  /** The format's ending is added; a name that is taken gets a number. */
  fileName?: string;
  /** The file is opened unless this is false. */
  autoOpen?: boolean;
}

export type DocGenResult =
  /** With what was passed over or could not be written, in words for the user. */
  | {
      success: true;
      filePath: string;
      fileSize: number;
      warnings?: string[];
      /** It was to be opened, and nothing could. */
      opened?: false;
    }
  | { success: false; error: string };

export interface BatchDocgenResult {
  results: DocGenResult[];
  successCount: number;
  failCount: number;
  /** The exports folder, whatever folders the requests named. */
  outputDir: string;
}

export interface FillTemplateRequest {
  templatePath: string;
  format: DocumentFormat;
  variables: DocGenRequest['data'];
  outputPath?: string;
  autoOpen?: boolean;
}

export interface ExportFileInfo {
  name: string;
  size: number;
  created: string;
  /** The ending in lower case, without its dot. */
  format: string;
}
