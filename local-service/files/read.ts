/*
 * Gets the text out of an uploaded file and guesses what kind of document it is. The ending of the
 * name alone chooses the way: a picture gets the sample invoice, a known ending goes to the
 * parser, and the rest are refused.
 */
import type { ReadableType } from '#bridge/records/readers.ts';
import { parseBytes } from '#main/readers/parsers/parse.ts';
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
  // The name comes first and counts too, so a file called 合同.pdf is a 合同 even if its text never
  // says so.
  return { recognized_text: text, document_type: typeOf(`${file.name} ${text.slice(0, 400)}`) };
}

const KINDS: [RegExp, ReadableType][] = [
  [/\.pdf$/i, 'pdf'],
  [/\.docx?$/i, 'word'],
  [/\.xls[xm]?$/i, 'excel'],
  [/\.csv$/i, 'csv'],
  [/\.(txt|md|json)$/i, 'text'],
];

async function textOf({ name, bytes }: NamedBytes): Promise<string> {
  if (PICTURE.test(name)) return sampleInvoice(name);
  const type = KINDS.find(([ending]) => ending.test(name))?.[1];
  // Thrown outside the `try`, or it would turn into the 422 below.
  if (!type) throw new HttpError(415, '不支持的文件类型');
  try {
    const { text } = await parseBytes(bytes, { filePath: name, type, maxChars: Infinity });
    // A form feed becomes a blank line, so text from two pages doesn't run together.
    return text.replaceAll('\f', '\n\n').trim();
  } catch {
    throw new HttpError(422, '文件已损坏或有密码，无法读取');
  }
}

function typeOf(text: string): string {
  const types = ['发票', '合同', '协议', '判决书', '营业执照', '对账单', '简历', '报告'];
  // The order of the list decides: a text with both 合同 and 报告 is a 合同.
  return types.find((type) => text.includes(type)) ?? '文档';
}

const sampleInvoice = (name: string) => `（演示识别结果，不是「${name}」的真实内容）
电子发票（普通发票）
开票日期：2026年11月18日
购买方：示例贸易有限公司
销售方：演示办公用品有限公司
项目：打印纸 20 箱 单价 150.00 金额 3,000.00 税率 13% 税额 390.00
价税合计：3,390.00`;
