/*
 * Runs the two readers of HTTP bodies against real chunk decoding and the real message store. A
 * body is encoded, cut into small pieces, read into a fresh message, finished with the extras the
 * reader returned, and then compared as it stands in the store. Broken streams and reported errors
 * are checked by their rejection instead.
 */
import { expect, test } from 'vitest';
import { textChunks } from '#page/service/streams/events.ts';
import { ChatMessageStore } from '#page/Workspace/chat/stores/message-store.ts';
import { openAnswer } from '../../answer.ts';
import { readEvents, readWhole } from './read.ts';

const SOURCE = [{ title: '劳动合同法', chunk_id: 7 }];

/** What stands in the message after a body was read, torn apart where it hurts most. */
async function read(body: string, as: typeof readWhole) {
  const { addMessage, messages } = ChatMessageStore.getState();
  const id = addMessage({ role: 'assistant', content: '', streaming: true });
  const answer = openAnswer(id, '');
  const bytes = new TextEncoder().encode(body);
  const stream = new ReadableStream<Uint8Array>({
    start: (controller) => {
      // Seven is no multiple of three, the UTF-8 length of these Chinese characters, so cuts fall
      // inside characters as well as inside JSON and line ends.
      for (let at = 0; at < bytes.length; at += 7) controller.enqueue(bytes.slice(at, at + 7));
      controller.close();
    },
  });
  const response = { body: stream } as Response;
  answer.finish(
    await as(
      textChunks(response, () => {}),
      answer,
    ),
  );
  // The list was taken before the message was added, so its old length is the index of the new
  // one.
  return ChatMessageStore.getState().messages[messages.length]!;
}

// Answer comes before text, and an empty string passes the turn on to the next name. With neither
// text nor extras the JSON itself is shown, as for result 5; a workflow suggestion alone leaves
// the content empty. An empty source list gives way to the other list, whichever of the two it is.
test.each<[body: unknown, shown: object]>([
  [{ answer: '甲', text: '乙' }, { content: '甲' }],
  [{ answer: '', message: '丁' }, { content: '丁' }],
  [{ result: 5 }, { content: '{\n  "result": 5\n}' }],
  [
    { text: '甲', source_citation: SOURCE, confidence: 0 },
    { sources: SOURCE, confidence: 0 },
  ],
  [{ text: '甲', confidence: '0.82' }, { confidence: 0.82 }],
  [{ text: '甲', sources: SOURCE, source_citation: [] }, { sources: SOURCE }],
  [{ text: '甲', sources: [], source_citation: SOURCE }, { sources: SOURCE }],
  [
    { answer: '', workflow_suggestion: { workflow_name: '仲裁准备' } },
    { content: '', workflowSuggestion: { workflow_name: '仲裁准备' } },
  ],
  ['好的', { content: '"好的"' }],
])('an answer in one piece: %j', async (body, expected) => {
  expect(await read(JSON.stringify(body), readWhole)).toMatchObject(expected);
});

test('an answer in one piece that is no JSON is shown as it came', async () => {
  expect(await read('<html>502', readWhole)).toMatchObject({ content: '<html>502' });
});

const line = (event: object) => `data: ${JSON.stringify(event)}\n`;

// The end mark is skipped, so B after it still counts: AB. A last line without a line break is
// dropped, which leaves A.
test.each<[name: string, body: string, content: string | RegExp]>([
  [
    'the end mark ends nothing',
    `${line({ content: 'A' })}data: [DONE]\n${line({ content: 'B' })}`,
    'AB',
  ],
  ['other lines', `event: x\n: 心跳\r\n\r\ndata:{"content":"甲"}\r\n\r\n`, '甲'],
  ['text that is no event', `${line({ content: 'A' })}data: 纯文本\n`, 'A纯文本'],
  ['a last line without its end', `${line({ content: 'A' })}data: {"content":"B"}`, 'A'],
  [
    'an unknown share',
    line({ type: 'error', error: 'stock_not_found', message: '没有 XYZ' }),
    /^⚠️ \*\*未找到该股票\*\*\n\n没有 XYZ\n\n> 请提供正确的股票代码/,
  ],
])('a stream: %s', async (_name, body, content) => {
  // A plain string would match anywhere in the content; the anchors demand the whole of it.
  expect((await read(body, readEvents)).content).toMatch(
    content instanceof RegExp ? content : new RegExp(`^${content}$`),
  );
});

test('a stream that ends is whole without a mark, one that breaks off fails', async () => {
  const message = await read(line({ content: '甲' }), readEvents);
  expect(message).toMatchObject({ content: '甲', streaming: false });
  expect(message.cutOff).toBeUndefined();

  async function* broken() {
    yield line({ content: '甲' });
    throw new TypeError('network error');
  }
  await expect(readEvents(broken(), openAnswer('none', ''))).rejects.toThrow('network error');
});

// Without content, and with an error other than stock_not_found, the event has nothing to show, so
// its message is thrown.
test('a stream that reports an error fails with its words', async () => {
  const body = line({ type: 'error', message: '模型超载' });
  await expect(read(body, readEvents)).rejects.toThrow('模型超载');
});
