import { ServiceError } from '#page/service/errors.ts';
import { isRecord, member, parseJson, text } from '#page/service/requests/schema.ts';
import { parseEvents } from '#page/service/streams/events.ts';
import { bringsMore, type Answer, type Changes } from '../../answer.ts';
import { extrasOf, type ServiceEvent } from '../../extras.ts';

const extrasIn = (event: ServiceEvent): Changes =>
  extrasOf(event, event['sources'], event['source_citation']);

/** Writes an answer that comes in one piece; gives what belongs to it beside the text. */
export async function readWhole(chunks: AsyncIterable<string>, answer: Answer): Promise<Changes> {
  let body = '';
  for await (const chunk of chunks) body += chunk;
  const value = parseJson(body) ?? undefined;
  if (value === undefined) {
    answer.write(body);
    return {};
  }
  const content = member(text, 'answer', 'text', 'content', 'message')(value);
  const extras = isRecord(value) ? extrasIn(value) : {};
  answer.write(content || (bringsMore(extras) ? '' : JSON.stringify(value, null, 2)));
  return extras;
}

const stockNotFound = (event: ServiceEvent): string =>
  [
    '⚠️ **未找到该股票**',
    '',
    member(text, 'content', 'message')(event) || '找不到对应的上市公司',
    '',
    '> 请提供正确的股票代码（如 `600519`、`NVDA`、`00700.HK`）',
  ].join('\n');

/** What an event adds to the text; an error without any is thrown. */
function contentOf(event: ServiceEvent): string {
  const content = text(event['content']);
  if (event['type'] !== 'error') return content;
  if (event['error'] === 'stock_not_found') return stockNotFound(event);
  if (content) return content;
  throw new ServiceError(member(text, 'message', 'error')(event) || '专家服务出错', 200, event);
}

/**
 * The same for a stream of events: one JSON object in each line that begins with "data:". Its end needs no mark: a
 * stream that breaks off fails.
 */
export async function readEvents(chunks: AsyncIterable<string>, answer: Answer): Promise<Changes> {
  let extras: Changes = {};
  for await (const line of parseEvents(chunks, { perLine: true })) {
    const data = line.data.trim();
    if (data === '[DONE]') continue;
    const event = parseJson(data);
    if (!isRecord(event)) {
      answer.write(data);
      continue;
    }
    answer.write(contentOf(event));
    const more = extrasIn(event);
    if (Object.keys(more).length === 0) continue;
    extras = { ...extras, ...more };
    answer.set(more);
  }
  return extras;
}
