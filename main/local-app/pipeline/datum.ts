import { basename } from 'node:path';
import type { ParsedFileData } from '#bridge/records/readers.ts';
import { cut } from '../../readers/parsers/content.ts';

// The datum is what one step hands to the next: files, answers, table rows, a text or any JSON value.

type Fields = Record<string, unknown>;

const FILE_CHARS = 10_000;
const PROMPT_CHARS = 50_000;

export const hasFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const fieldOf = (item: unknown, name: string): unknown =>
  hasFields(item) && Object.hasOwn(item, name) ? item[name] : undefined;

export const isParsedFile = (item: unknown): item is ParsedFileData =>
  hasFields(fieldOf(item, 'meta')) && typeof fieldOf(item, 'text') === 'string';

export const hasFailed = (item: unknown): boolean => fieldOf(item, 'success') === false;

/** Without the noise of binary fractions: 0.1 + 0.2 is 0.3. */
const soundNumber = (_key: string, value: unknown): unknown =>
  typeof value === 'number' && value % 1 ? Number(value.toPrecision(15)) : value;

/** Records and lists are written as JSON; what is absent, as nothing. */
export function asText(value: unknown): string {
  if (typeof value === 'string') return value;
  return value === undefined || value === null ? '' : JSON.stringify(value, soundNumber);
}

export const textIn = (item: unknown, name: string): string => asText(fieldOf(item, name));

export const prettyJson = (value: unknown): string => JSON.stringify(value ?? null, soundNumber, 2);

export function normalizeToArray(datum: unknown): unknown[] {
  if (Array.isArray(datum)) return datum;
  if (typeof datum === 'string') return [{ text: datum }];
  return hasFields(datum) ? [datum] : [];
}

/** Small, whatever the datum holds: it goes to the page with every step. */
export function summarizeOutput(datum: unknown): unknown {
  if (typeof datum === 'string') return cut(datum, 500).text;
  if (Array.isArray(datum)) return { type: 'array', count: datum.length };
  if (!hasFields(datum)) return datum;
  const { filePath, fileSize, answer } = datum;
  if (filePath) return { filePath, ...(fileSize !== undefined && { fileSize }) };
  if (answer) return { answer: cut(asText(answer), 200).text };
  return { type: 'object', keys: Object.keys(datum).slice(0, 10) };
}

/** What an answer was about. The summary of a row would name its columns only, so it gets its first word too. */
export function inputOf(item: unknown): unknown {
  const summary = summarizeOutput(item);
  if (!hasFields(item) || !hasFields(summary) || !summary['keys']) return summary;
  const name = Object.values(item).find(
    (value) => typeof value === 'string' && /\p{L}/u.test(value),
  );
  return { ...summary, name: cut(textIn(item, 'fileName') || asText(name), 60).text };
}

/** An answer's `input` as a document shows it. */
export function inputName(item: unknown): string {
  const input = fieldOf(item, 'input');
  if (!hasFields(input)) return asText(input);
  return basename(textIn(input, 'filePath')) || textIn(input, 'name') || textIn(input, 'answer');
}

/** The content of a prompt. `onCut` hears of each part that did not fit; that of a file comes with the file's name. */
export function serializeForAgent(
  datum: unknown,
  onCut: (limit: number, fileName?: string) => void,
): string {
  const within = (whole: string, limit: number, fileName?: string): string => {
    const { text, truncated } = cut(whole, limit);
    if (truncated) onCut(limit, fileName);
    return text;
  };
  const quoted = (file: unknown): string => {
    const name = textIn(file, 'fileName');
    return `【${name}】\n${within(textIn(file, 'text'), FILE_CHARS, name)}`;
  };
  const hasText = (item: unknown): boolean => fieldOf(item, 'text') !== undefined;

  if (typeof datum === 'string') return within(datum, PROMPT_CHARS);
  if (Array.isArray(datum) && hasText(datum[0])) {
    return within(datum.map(quoted).join('\n\n---\n\n'), PROMPT_CHARS);
  }
  const whole = hasText(datum) ? textIn(datum, 'text') : prettyJson(datum);
  return within(whole, PROMPT_CHARS, textIn(datum, 'fileName'));
}
