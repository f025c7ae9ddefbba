/*
 * Exercises the report export and the equity chart through a signed-in test service, and the line
 * wrapping directly. The request tests post a body, then open the returned bytes and look for what
 * a reader of the document would get.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { testService } from '#local-service/core/testing.ts';
import { textWidth, wrap } from '#local-service/files/slides/marks.ts';

const signIn = testService();
const EXPORT = '/api/finance/audit/projects/audit_annual/export-report';

async function file(path: string, body: object): Promise<Buffer> {
  const answer = await signIn().call('POST', path, body);
  expect(answer.status).toBe(200);
  return Buffer.from(await answer.arrayBuffer());
}

// The vertical tab sent after the last line is a character that XML 1.0 forbids, so the text runs
// must equal the four lines without it.
test('the Word file holds the report as it was typed, signs of Markdown included', async () => {
  const lines = ['审计报告', '# 1 *ST 远川*', '---', '3. 甲 | 乙'];
  const word = await file(EXPORT, { fmt: 'docx', report_content: `${lines.join('\n')}\u{B}` });
  const xml = strFromU8(unzipSync(word)['word/document.xml']!);
  expect([...xml.matchAll(/<w:t[ >][^>]*>([^<]*)/g)].map(([, text]) => text)).toEqual(lines);
});

test('an address longer than a line goes on in the next one', () => {
  const address = `https://www.example.com/${'a1'.repeat(100)}`;
  const lines = wrap(`见 ${address}`, 400, 11);
  expect(lines.join('')).toBe(`见 ${address}`);
  for (const line of lines) expect(textWidth(line, 11)).toBeLessThanOrEqual(400);
});

test('a long report runs over several A4 pages of the PDF', async () => {
  const pdf = await file(EXPORT, { fmt: 'pdf', report_content: '审计意见\n'.repeat(80) });
  expect(pdf.toString('latin1').match(/MediaBox \[0 0 595 842]/g)).toHaveLength(3);
});

// Bytes 1 to 3 of a PNG spell its name, and its width is the 32-bit number at offset 16. Nine
// holders are compared with two because up to four share the minimum width.
test('the equity chart comes as a PNG that widens with its shareholders', async () => {
  const widthFor = async (count: number) => {
    const shareholders = Array.from({ length: count }, () => ({ name: '甲', ratio: 0.1 }));
    const png = await file('/api/finance/ipo/projects/ipo_demo/equity-chart', {
      fmt: 'png',
      shareholders,
    });
    expect(png.toString('latin1', 1, 4)).toBe('PNG');
    return png.readUInt32BE(16);
  };
  expect(await widthFor(9)).toBeGreaterThan(await widthFor(2));
});
