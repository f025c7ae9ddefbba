/*
 * Makes a file of each kind and reads it again, so writer and reader are tested against each other
 * rather than against stored samples. The second test looks closer at the text layer of a PDF.
 */
import { expect, test } from 'vitest';
import { copiedText } from '#main/support/pdf/testing/copied-text.ts';
import { download, excelFile, pdfFile, wordFile } from './download.ts';
import { recognise } from './read.ts';

const markdown = '# 月度报告\n\n| 客户 | 金额 |\n|---|---|\n| 远山贸易 | 1200 |';
const rows = [
  ['客户', '金额'],
  ['远山贸易', 1200],
];

test.each([
  ['docx', () => wordFile('报告', markdown)],
  ['pdf', () => pdfFile('报告', markdown)],
  ['xlsx', () => excelFile('报告', { 明细: rows })],
  ['csv', () => download('报告.csv', rows.join('\n'))],
])('a %s file carries its Chinese name and can be read back', async (extension, make) => {
  const { body, headers } = await make();
  const name = decodeURIComponent(headers['Content-Disposition']!.split("UTF-8''")[1]!);
  expect(name).toBe(`报告.${extension}`);
  const { recognized_text } = await recognise({ name, bytes: Buffer.from(body as Uint8Array) });
  // The gap may be white space or commas, since the CSV joins its cells with commas and other
  // formats part theirs differently.
  expect(recognized_text).toMatch(/远山贸易[\s,]*1200/);
});

test('what is copied from a PDF is what was written, and a tab is room', async () => {
  const text = '见风车长门，贝页食马：3～5 万元…（①②） of 工文 officé，T1 ☐ 0.44——完 1️⃣';
  // Names of files come from a Mac with their accents apart.
  const { body } = await pdfFile('报告', `${text.normalize('NFD')}\n\n收入\t1200`);
  // The PDF was given decomposed letters, yet the composed `text` must come back.
  const copied = await copiedText(body as Uint8Array);
  expect(copied).toContain(text);
  expect(copied).toMatch(/收入 +1200/);
});
