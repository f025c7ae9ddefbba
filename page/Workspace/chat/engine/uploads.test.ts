/*
 * Runs the upload of attachments against a stubbed service and checks the blocks that come back as
 * well as the requests that went out. The helper makes as many files as there are replies, named
 * by their place, so a block can be matched to its reply. The cases are mixed outcomes, a service
 * that doesn't answer, and a signal aborted beforehand.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { makeAgent } from '#page/service/agents.ts';
import { noAnswer, noConnection, stubService } from '#page/testing/stub-service.ts';
import { uploadAttachmentsForRecognition } from './uploads.ts';

const files = (...names: string[]) =>
  names.map((name) => ({ name, type: '', file: new File(['x'], name) }));

/** Uploads one file for each reply. */
async function upload(replies: unknown[], signal = new AbortController().signal) {
  // One iterator serves all requests: the first upload gets the first reply, and so on, which
  // works because files go one after another.
  const next = replies.values();
  const sent = stubService({ '*': () => next.next().value });
  const names = replies.map((_, index) => `${index}.pdf`);
  const agent = makeAgent('legal', 0, '律师', '');
  const blocks = await uploadAttachmentsForRecognition(files(...names), agent, signal);
  return { blocks, sent };
}

test('what came of each file is told, in order', async () => {
  const { blocks, sent } = await upload([
    new Response('', { status: 413 }),
    Response.json({ recognized_text: '', ocr_text: '价税合计 1,130.00', document_type: '发票' }),
    Response.json({ content: '第一条', type: '' }),
    new Response('ok'),
    new Response('<html>'),
    noConnection,
  ]);
  expect(blocks.map(({ text }) => text)).toEqual([
    '【0.pdf】上传失败（413）',
    '【1.pdf】（类型：发票）\n价税合计 1,130.00',
    '【2.pdf】（类型：文档）\n第一条',
    '【3.pdf】已上传，待处理',
    '【4.pdf】上传异常',
    '【5.pdf】上传异常',
  ]);
  // Only failures carry `missing`: the 413, the HTML reply and the lost connection. The plain "ok"
  // counts as uploaded.
  expect(blocks.flatMap(({ missing }) => missing ?? [])).toEqual(
    ['0.pdf', '4.pdf', '5.pdf'].map((name) => `「${name}」上传失败，专家没有收到`),
  );
  const { path, headers, body } = sent[0]!;
  expect(path).toBe('/api/legal/documents/upload');
  // The boundary of a multipart body is known only to the browser, which sets this header itself.
  expect(headers).not.toHaveProperty('Content-Type');
  const form = body as FormData;
  expect([(form.get('file') as File).name, form.get('auto_recognize')]).toEqual(['0.pdf', 'true']);
});

test('a service that lets one file wait in vain isn’t offered the others', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Not awaited yet, since the upload can't end before the clock is moved on.
  const uploading = upload([noAnswer, Response.json({})]);
  await vi.advanceTimersByTimeAsync(300_000);
  const { blocks, sent } = await uploading;
  expect(blocks.map(({ text }) => text)).toEqual(['【0.pdf】上传异常', '【1.pdf】上传异常']);
  // The second file gets its failure block without a request.
  expect(sent).toHaveLength(1);
});

test('whoever gives up uploads nothing more', async () => {
  const { blocks, sent } = await upload([Response.json({})], AbortSignal.abort());
  expect([blocks, sent]).toEqual([[], []]);
});
