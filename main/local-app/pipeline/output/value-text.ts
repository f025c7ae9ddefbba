import { asText, hasFields } from '../datum.ts';

/** Any value as a person would write it. Of JSON, a reader of the document sees nothing. */
export function valueText(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (typeof value === 'boolean') return value ? '是' : '否';
  if (Array.isArray(value)) return value.map(valueText).join(value.some(hasFields) ? '\n' : '、');
  if (!hasFields(value)) return asText(value);
  return Object.entries(value)
    .map(([name, part]) => `${name}：${valueText(part)}`)
    .join('；');
}
