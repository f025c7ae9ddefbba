/*
 * Turns content into replies that a client saves as files. The makers for Word, PowerPoint, PDF
 * and Excel each load their library, produce bytes and end in `download`, which sets the headers.
 * PowerPoint and PDF share the slides of `layOut`, so a change to the layout shows in both.
 */
import { extname } from 'node:path';
import { HttpError, Reply } from '../http/routes.ts';
import { layOut } from './slides/layout.ts';

const OFFICE = 'application/vnd.openxmlformats-officedocument';
const TYPES: Record<string, string> = {
  '.docx': `${OFFICE}.wordprocessingml.document`,
  '.xlsx': `${OFFICE}.spreadsheetml.sheet`,
  '.pptx': `${OFFICE}.presentationml.presentation`,
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.zip': 'application/zip',
  '.csv': 'text/csv; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
};

type Rows = (string | number | null)[][];

/** A file as an answer; its type follows from its name. */
export function download(name: string, content: Uint8Array | string): Reply {
  // The plain name is for clients that ignore `filename*`: 报告.docx becomes `__.docx`.
  const ascii = name.replace(/[^\w.-]/g, '_');
  // `encodeURIComponent` leaves these four signs as they are, but the apostrophe parts the fields
  // of `filename*`. An opening bracket becomes `%28`.
  const encoded = encodeURIComponent(name).replace(
    /['()*]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16)}`,
  );
  // The lookup is by exact ending, dot included and in small letters; any other ending is sent as
  // plain bytes.
  return new Reply(200, content, {
    'Content-Type': TYPES[extname(name)] ?? 'application/octet-stream',
    'Content-Disposition': `attachment; filename="${ascii}"; filename*=UTF-8''${encoded}`,
  });
}

// The files below get their extension added to `title`. Their libraries load at first use.

export async function wordFile(title: string, markdown: string): Promise<Reply> {
  const { toDocx } = await import('./word.ts');
  return download(`${title}.docx`, await toDocx(markdown));
}

/** Lines of "---" part the slides. */
export async function powerPointFile(title: string, markdown: string): Promise<Reply> {
  const { toPptx } = await import('./slides/pptx.ts');
  return download(`${title}.pptx`, await toPptx(layOut(markdown), 'light', title));
}

export async function pdfFile(title: string, markdown: string): Promise<Reply> {
  const { toPdf } = await loadPainter();
  return download(`${title}.pdf`, toPdf(layOut(markdown), 'light', title));
}

/** Sheet name → rows, the first of them the heading. */
export async function excelFile(title: string, sheets: Record<string, Rows>): Promise<Reply> {
  const { generateXlsx } = await import('#main/docgen/xlsx/xlsx-engine.ts');
  // Sheets follow the order of the object's keys.
  const list = Object.entries(sheets).map(([name, rawRows]) => ({ name, rawRows }));
  return download(`${title}.xlsx`, await generateXlsx({ title, sheets: list }));
}

export const loadPainter = () =>
  import('./slides/paint.ts').catch(() => {
    // Any failure to load the module ends here, so a missing drawing library costs only this
    // request.
    throw new HttpError(503, '这台电脑缺少绘图组件，PNG 和 PDF 暂不可用');
  });
