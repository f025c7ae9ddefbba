import { isRecord } from '#page/service/requests/schema.ts';
import { formatFixed, formatLocaleNumber, lookUp } from '#page/ui/format/index.ts';
import { asList, pick, toNumberOrNull, type InvestRecord } from './values.ts';

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';

/** One line of text for whatever the service sent. */
export function displayValue(value: unknown, fallback = '—'): string {
  if (isEmpty(value)) return fallback;
  if (Array.isArray(value)) return displayList(value).slice(0, 4).join('、') || fallback;
  return isRecord(value)
    ? describeRecord(value, fallback)
    : `${value as string | number | boolean}`;
}

const PHASES = { start: '开始', peak: '高峰', complete: '完成' };

function describeRecord(record: InvestRecord, fallback: string): string {
  const phases = Object.entries(PHASES).filter(([key]) => record[key]);
  if (phases.length > 0)
    return phases.map(([key, label]) => `${label} ${displayValue(record[key])}`).join(' / ');

  const name = pick(record, 'label', 'name', 'title', 'type');
  const detail = pick(record, 'detail', 'count', 'status', 'required');
  if (name && !isEmpty(detail)) return `${displayValue(name)}：${displayValue(detail)}`;
  if (name) return displayValue(name, fallback);

  const fields = Object.entries(record).filter(([, value]) => !isEmpty(value));
  const texts = fields.slice(0, 3).map(([key, value]) => `${key}: ${displayValue(value)}`);
  return texts.join('；') || fallback;
}

export const displayList = (value: unknown): string[] =>
  asList(value)
    .map((entry) => displayValue(entry, ''))
    .filter(Boolean);

/** The text of a field, or of the first that is present among several. */
export const displayField = (record: unknown, keys: string | string[], fallback = '—'): string =>
  displayValue(pick(record, ...[keys].flat()), fallback);

export const displayTitle = (record: InvestRecord): string =>
  displayField(
    record,
    ['title', 'opportunity_title', 'name', 'company_name', 'theme', 'ticker'],
    '未命名',
  );

/** Two decimals at least, so that prices line up; a third where the market quotes one. */
export function displayPrice(record: unknown, key: string): string {
  const price = toNumberOrNull(pick(record, key));
  return price === null ? displayField(record, key) : formatFixed(price, 3).replace(/0$/, '');
}

/** A key of the service in words; one that the table doesn't know stays as it is. */
export const inWords = (words: Record<string, string>, key: string): string =>
  lookUp(words, key) ?? key;

export function formatCount(value: unknown, fallback = '—'): string {
  const count = toNumberOrNull(value);
  return count === null ? fallback : formatLocaleNumber(count);
}

/** For what is always in percent, such as returns: a move of 0.6 is 0.6%. */
export function formatPercentPoints(value: unknown, fallback = '—'): string {
  const percent = toNumberOrNull(value);
  return percent === null ? fallback : `${formatFixed(percent, 1)}%`;
}

/** For rates that come as a fraction or in percent: 0.6 and 60 are both 60.0%. */
export function toPercentText(value: unknown, fallback = '—'): string {
  const rate = toNumberOrNull(value);
  return rate === null ? fallback : formatPercentPoints(Math.abs(rate) <= 1 ? rate * 100 : rate);
}
