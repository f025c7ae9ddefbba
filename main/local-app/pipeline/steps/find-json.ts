/** An open text runs to the end: were it tried again from each later quote, a long answer would hold everything up. */
const TEXT_OR_NUMBER = /"[^"\\]*(?:\\[^][^"\\]*)*(?:"|\\?$)|-?\d[\d.e+-]*/gi;

/** As a number, an invoice's twenty digits would lose the last four. */
const withLongNumbersAsText = (json: string): string =>
  json.replace(TEXT_OR_NUMBER, (token) => (/^\d{16,}$/.test(token) ? `"${token}"` : token));

const between = (text: string, open: string, close: string): string | undefined =>
  text.includes(open) ? text.slice(text.indexOf(open), text.lastIndexOf(close) + 1) : undefined;

const FENCE = '```json';

function fenced(text: string): string | undefined {
  const start = text.indexOf(FENCE) + FENCE.length;
  const end = text.indexOf('```', start);
  return start >= FENCE.length && end >= 0 ? text.slice(start, end) : undefined;
}

/** The JSON value within an answer's prose, if there is one. */
export function findJson(answer: string): unknown {
  for (const stretch of [fenced(answer), between(answer, '{', '}'), between(answer, '[', ']')]) {
    try {
      if (stretch) return JSON.parse(withLongNumbersAsText(stretch));
    } catch {
      // The braces of a list of records don't parse; its brackets do.
    }
  }
  return undefined;
}
