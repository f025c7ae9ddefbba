import { afterEach, expect, test, vi } from 'vitest';
import { makeAgent } from '#page/service/agents.ts';
import { API_BASE } from '#page/service/client.ts';
import { uploadAttachmentsForRecognition } from './uploads.ts';

afterEach(() => vi.unstubAllGlobals());

const files = (...names: string[]) =>
  names.map((name) => ({ name, type: '', file: new File(['x'], name) }));

/** Uploads one file for each reply; a reply that is no response is a failure of the connection. */
async function upload(replies: (Response | Error)[], signal = new AbortController().signal) {
  const next = replies.values();
  const fetch = vi.fn<typeof globalThis.fetch>(async () => {
    const reply = next.next().value!;
    if (reply instanceof Response) return reply;
    throw reply;
  });
  vi.stubGlobal('fetch', fetch);
  const names = replies.map((_, index) => `${index}.pdf`);
  const agent = makeAgent('legal', 0, '律师', '');
  const blocks = await uploadAttachmentsForRecognition(files(...names), agent, signal);
  return { blocks, fetch };
}

test('what came of each file is told, in order', async () => {
  const { blocks, fetch } = await upload([
    new Response('', { status: 413 }),
    Response.json({ recognized_text: '', ocr_text: '价税合计 1,130.00', document_type: '发票' }),
    Response.json({ content: '第一条', type: '' }),
    Response.json({}),
    new Response('<html>'),
    new TypeError('Failed to fetch'),
  ]);
  expect(blocks).toEqual([
    '【0.pdf】上传失败（413）',
    '【1.pdf】（类型：发票）\n价税合计 1,130.00',
    '【2.pdf】（类型：文档）\n第一条',
    '【3.pdf】已上传，待处理',
    '【4.pdf】上传异常',
    '【5.pdf】上传异常',
  ]);
  const [url, init] = fetch.mock.calls[0]!;
  expect(url).toBe(`${API_BASE}/api/legal/documents/upload`);
  expect(init?.headers).not.toHaveProperty('Content-Type');
  const form = init?.body as FormData;
  expect([(form.get('file') as File).name, form.get('auto_recognize')]).toEqual(['0.pdf', 'true']);
});

test('a service that lets one file wait in vain isn’t offered the others', async () => {
  const silence = new DOMException('', 'TimeoutError');
  const { blocks, fetch } = await upload([silence, Response.json({})]);
  expect(blocks).toEqual(['【0.pdf】上传异常', '【1.pdf】上传异常']);
  expect(fetch).toHaveBeenCalledTimes(1);
});

test('whoever gives up uploads nothing more', async () => {
  const { blocks, fetch } = await upload([Response.json({})], AbortSignal.abort());
  expect([blocks, fetch.mock.calls]).toEqual([[], []]);
});
