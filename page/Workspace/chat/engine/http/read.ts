import type { Answer, Changes } from '../answer.ts';
import { extrasOf, firstText, isRecord, textOf, type Heard } from '../extras.ts';

const sourcesIn = (heard: Heard): unknown => heard['sources'] ?? heard['source_citation'];

/** The value, or undefined where the text is no JSON. */
function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** The body's text as it arrives. */
export async function* piecesOf(response: Response, heard: () => void): AsyncGenerator<string> {
  const reader = response.body?.getReader();
  if (!reader) throw new Error('No response body');
  const decoder = new TextDecoder();
  for (;;) {
    const { done, value } = await reader.read();
    if (done) break;
    heard();
    yield decoder.decode(value, { stream: true });
  }
  yield decoder.decode();
}

/** Writes an answer that comes in one piece; gives what belongs to it beside the text. */
export async function readWhole(pieces: AsyncIterable<string>, answer: Answer): Promise<Changes> {
  let body = '';
  for await (const piece of pieces) body += piece;
  const value = parse(body) ?? undefined;
  if (value === undefined) {
    answer.write(body);
    return {};
  }
  const heard = isRecord(value) ? value : {};
  const { answer: said, text, content, message } = heard;
  answer.write(firstText(said, text, content, message) || JSON.stringify(value, null, 2));
  return extrasOf(heard, sourcesIn(heard));
}

const stockNotFound = (event: Heard): string =>
  [
    '⚠️ **未找到该股票**',
    '',
    firstText(event['content'], event['message']) || '找不到对应的上市公司',
    '',
    '> 请提供正确的股票代码（如 `600519`、`NVDA`、`00700.HK`）',
  ].join('\n');

/** What an event adds to the text; an error without any is thrown. */
function saidBy(event: Heard): string {
  const { type, error, content, message } = event;
  if (type !== 'error') return textOf(content);
  if (error === 'stock_not_found') return stockNotFound(event);
  if (textOf(content)) return textOf(content);
  throw new Error(firstText(message, error) || '专家服务出错');
}

/** The same for a stream of events: one JSON object in each line that begins with "data:". */
export async function readEvents(pieces: AsyncIterable<string>, answer: Answer): Promise<Changes> {
  let extras: Changes = {};
  let rest = '';
  for await (const piece of pieces) {
    const lines = (rest + piece).split('\n');
    rest = lines.pop() ?? '';
    for (const line of lines) {
      if (!line.startsWith('data:')) continue;
      const data = line.slice('data:'.length).trim();
      if (data === '[DONE]') continue;
      const event = parse(data);
      if (!isRecord(event)) {
        answer.write(data);
        continue;
      }
      answer.write(saidBy(event));
      const more = extrasOf(event, sourcesIn(event));
      if (Object.keys(more).length === 0) continue;
      extras = { ...extras, ...more };
      answer.set(more);
    }
  }
  return extras;
}
