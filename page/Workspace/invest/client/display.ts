import { isRecord, list, mapped, member, type Schema } from '#page/service/requests/schema.ts';
import { formatFixed, formatLocaleNumber, lookUp, roundTo } from '#page/ui/format/index.ts';
import { pick, toNumberOrNull } from './values.ts';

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

function describeRecord(record: Record<string, unknown>, fallback: string): string {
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

/** A field that is only shown: its line of text, '' where nothing was sent. */
export const displayText: Schema<string> = (value) => displayValue(value, '');

export const displayList: Schema<string[]> = mapped(list(displayText), (texts) =>
  texts.filter(Boolean),
);

/** What a record calls itself. */
export const displayTitle: Schema<string> = (record) =>
  member(
    displayText,
    'title',
    'opportunity_title',
    'name',
    'company_name',
    'theme',
    'ticker',
  )(record) || '未命名';

/** Two decimals at least, so that prices line up, and as many as the price has: 0.0034. */
export function displayPrice(value: unknown): string {
  const price = isEmpty(value) ? null : toNumberOrNull(value);
  if (price === null) return displayText(value);
  const [, decimals = ''] = `${roundTo(price, 6)}`.split('.');
  return formatFixed(price, Math.max(2, decimals.length));
}

/** A key of the service in words; one that the table doesn't know stays as it is. */
export const inWords = (words: Record<string, string>, key: string): string =>
  lookUp(words, key) ?? key;

export const formatCount = (count: number | undefined, fallback = '—'): string =>
  count === undefined ? fallback : formatLocaleNumber(count);

/** For what is always in percent, such as returns: a move of 0.6 is 0.6%. */
export const formatPercentPoints = (percent: number | undefined, fallback = '—'): string =>
  percent === undefined ? fallback : `${formatFixed(percent, 1)}%`;

/** For rates that come as a fraction or in percent: 0.6 and 60 are both 60.0%. */
export const toPercentText = (rate: number | undefined, fallback = '—'): string =>
  formatPercentPoints(rate !== undefined && Math.abs(rate) <= 1 ? rate * 100 : rate, fallback);
