import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { chineseEncodingOf } from '#bridge/chinese-encoding.ts';
import { pageText } from '#main/support/pdf/page-text.ts';
import { HttpError } from '../http/routes.ts';
import type { Upload } from '../http/upload.ts';

type NamedBytes = Pick<Upload, 'name' | 'bytes'>;

interface Recognised {
  recognized_text: string;
  document_type: string;
}

const PICTURE = /\.(png|jpe?g|gif|webp|bmp|tiff?|ofd)$/i;

/** Reads what can be read here; a picture stands for an invoice, and says so. */
export async function recognise(file: NamedBytes): Promise<Recognised> {
  const text = await textOf(file);
  return { recognized_text: text, document_type: typeOf(`${file.name} ${text.slice(0, 400)}`) };
}

async function textOf({ name, bytes }: NamedBytes): Promise<string> {
  if (PICTURE.test(name)) return sampleInvoice(name);
  try {
    if (/\.pdf$/i.test(name)) return await pdfText(bytes);
    if (/\.docx$/i.test(name)) {
      const { default: mammoth } = await import('mammoth');
      return (await mammoth.extractRawText({ buffer: bytes })).value.trim();
    }
    if (/\.xlsx$/i.test(name)) return await sheetText(bytes);
  } catch {
    throw new HttpError(422, '文件已损坏或有密码，无法读取');
  }
  if (/\.(txt|md|csv|json)$/i.test(name)) return decode(bytes).trim();
  throw new HttpError(415, '不支持的文件类型');
}

/** Every sheet as lines with commas. */
async function sheetText(bytes: Buffer): Promise<string> {
  const { default: excel } = await import('exceljs');
  const book = new excel.Workbook();
  await book.xlsx.load(new Uint8Array(bytes).buffer);
  const lines: string[] = [];
  book.eachSheet((sheet) =>
    sheet.eachRow((row) => {
      const cells = Array.from({ length: row.cellCount }, (_, i) => row.getCell(i + 1).text);
      lines.push(cells.map((cell) => (/[,\n]/.test(cell) ? `"${cell}"` : cell)).join(','));
    }),
  );
  return lines.join('\n');
}

async function pdfText(bytes: Buffer): Promise<string> {
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // Chinese fonts that aren't embedded need these tables. On Windows too the path has to end with a slash.
  const folder = dirname(createRequire(import.meta.url).resolve('pdfjs-dist/package.json'));
  const task = getDocument({
    data: new Uint8Array(bytes),
    cMapUrl: `${join(folder, 'cmaps')}/`,
    standardFontDataUrl: `${join(folder, 'standard_fonts')}/`,
    verbosity: 0,
  });
  const pages: string[] = [];
  try {
    const document = await task.promise;
    for (let i = 1; i <= document.numPages; i++) {
      pages.push(await pageText(document, i));
    }
  } finally {
    await task.destroy();
  }
  return pages.join('\n\n').trim();
}

/** Older files from Windows are often in GBK or Big5. */
function decode(bytes: Buffer): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(chineseEncodingOf(bytes)).decode(bytes);
  }
}

function typeOf(text: string): string {
  const types = ['发票', '合同', '协议', '判决书', '营业执照', '对账单', '简历', '报告'];
  return types.find((type) => text.includes(type)) ?? '文档';
}

const sampleInvoice = (name: string) => `（演示识别结果，不是「${name}」的真实内容）
电子发票（普通发票）
开票日期：2026年11月18日
购买方：示例贸易有限公司
销售方：演示办公用品有限公司
项目：打印纸 20 箱 单价 150.00 金额 3,000.00 税率 13% 税额 390.00
价税合计：3,390.00`;
