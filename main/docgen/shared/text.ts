export const FONT = 'Microsoft YaHei';

/** What XML can't hold, and halves of an emoji. */
// oxlint-disable-next-line no-control-regex -- these are the signs to find
const NOT_IN_XML = /[\0-\x08\x0e-\x1f\x7f\ufffe\uffff\p{Surrogate}]/gu;
const BREAK = /\r\n?|[\v\f\u2028\u2029]/g;

/** Most texts have nothing to clean, and there may be a million of them. */
// oxlint-disable-next-line no-control-regex -- these are the signs to find
const UNCLEAN = /[\0-\x08\v-\x1f\x7f\u2028\u2029\ud800-\udfff\ufffe\uffff]/;

/** A text that every Office file can hold; each kind of line break becomes a line feed. */
export const cleanText = (text: string): string =>
  UNCLEAN.test(text) ? text.replaceAll(NOT_IN_XML, '').replaceAll(BREAK, '\n') : text;

/** Any value as a table or a list shows it. */
export function asText(value: unknown): string {
  if (typeof value === 'string') return cleanText(value);
  if (value === null || value === undefined) return '';
  // Without the noise of binary fractions: 0.1 + 0.2 reads 0.3.
  if (typeof value === 'number' && value % 1) return `${Number(value.toPrecision(15))}`;
  if (value instanceof Date) return value.toLocaleDateString('zh-CN');
  return cleanText(JSON.stringify(value) ?? '');
}

/** Such as 2026/1/5. */
export const today = (): string => asText(new Date());

/** Company, date and author below a title. */
export const metaLine = (...parts: (string | undefined)[]): string =>
  parts.filter(Boolean).join('  |  ');

export const escapeXml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
