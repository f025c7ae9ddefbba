/*
 * Uploads files of several kinds through the real route and checks the recognized text, or the
 * status of a refusal.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { formWith, testService } from '#local-service/core/testing.ts';
import { layOut } from '#local-service/files/slides/layout.ts';
import { toPdf } from '#local-service/files/slides/paint.ts';

const signIn = testService();

test('documents are read: text of any usual coding, PDF, pictures by example', async () => {
  const { call } = signIn();
  const upload = async (name: string, content: Uint8Array<ArrayBuffer> | string) => {
    const answer = await call('POST', '/api/legal/documents/upload', formWith(name, content));
    const read = (await answer.json()) as { recognized_text: string; document_type: string };
    return { status: answer.status, ...read };
  };
  // These bytes are not valid UTF-8, so reading them as such could not give the expected text.
  const gbk = Uint8Array.from([0xba, 0xcf, 0xcd, 0xac]);
  expect(await upload('a.txt', gbk)).toMatchObject({
    recognized_text: '合同',
    document_type: '合同',
  });
  // The PDF is drawn here and read back, so this case needs no stored file.
  const pdf = toPdf(layOut('# 付款条款\n\n甲方应在 30 日内付款。'), 'light', 'x');
  expect((await upload('b.pdf', new Uint8Array(pdf))).recognized_text).toContain(
    '甲方应在 30 日内付款。',
  );
  const old = await readFile('main/readers/testing/files/clauses.doc');
  expect((await upload('合同.doc', new Uint8Array(old))).recognized_text).toContain(
    '第二条违约金[注1]。',
  );
  expect((await upload('票据.jpg', 'x')).recognized_text).toContain('演示识别结果');
  // A known ending with unreadable content gives 422; an ending that is not accepted gives 415.
  expect((await upload('c.pdf', 'no pdf')).status).toBe(422);
  expect((await upload('d.exe', 'x')).status).toBe(415);
});
