import { setTimeout as sleep } from 'node:timers/promises';
import { EventStream } from './event-stream.ts';
import { HttpError, Reply } from './routes.ts';

// Answers as a service does that knows nothing of this program: no more than it must say, and more than anyone reads.

/** Posts that make or decide something; all others are questions, whose answer is the point. */
const DEED =
  /\/(approve|canvas|decide|digests|documents|entities|execute|install|invites|members|messages|portfolio|projects|quick-replies|read|read-all|review|schedules|start|tasks|upload|watchlist)$/;

const REASONS: Record<number, string> = {
  400: 'The request could not be understood',
  401: 'Incorrect email or password',
  403: 'This account may not do that',
  404: 'No such record',
  409: 'The record has changed',
  422: 'Some values are missing or invalid',
};

/** Records have members that nobody knows, and times no zone. */
function strange(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(/^(\d{4}-\d\d-\d\dT[\d:.]+)Z$/, '$1');
  if (Array.isArray(value)) return value.map(strange);
  if (typeof value !== 'object' || value === null) return value;
  const members = Object.entries(value).map(([key, member]) => [key, strange(member)] as const);
  const isRecord = members.some(([key]) => /(^|_)id$/.test(key));
  return { ...Object.fromEntries(members), ...(isRecord && { etag: { rev: 7, flags: [null] } }) };
}

/** What to send in place of a route's answer. A deed is done at once, and answered after so many seconds. */
export async function strictAnswer(
  method: string,
  path: string,
  answer: unknown,
  seconds: number,
): Promise<unknown> {
  if (method !== 'GET' && (method !== 'POST' || DEED.test(path))) {
    // In a conversation with clients nobody waits that long.
    if (!path.includes('/client-portal/')) await sleep(seconds * 1000);
    return new Reply(200, method === 'POST' ? 'ok' : '');
  }
  if (answer instanceof Reply || answer instanceof EventStream) return answer;
  // Without another word a browser keeps such an answer for weeks.
  return new Reply(200, strange(answer), { 'Last-Modified': 'Mon, 01 Jan 2024 08:00:00 GMT' });
}

export const strictRefusal = (error: unknown): unknown =>
  error instanceof HttpError
    ? new HttpError(error.status, REASONS[error.status] ?? 'Something went wrong', error.headers)
    : error;
