import type { ResultData } from '../run/run-tool.ts';
import { fieldsOf, type Tool } from '../tool.ts';
import { isMoney, labelOf, wordFor } from './labels.ts';

export interface ResultRow {
  label: string;
  value: string;
}

const yuan = new Intl.NumberFormat('zh-CN', { style: 'currency', currency: 'CNY' });

/** Money to the cent; everything else as it came. */
export function formatCalcValue(value: unknown, money = false): string {
  if (value === undefined || value === null) return '—';
  if (typeof value === 'boolean') return value ? '是' : '否';
  const text = `${value as string | number}`;
  const number = text.trim() === '' ? Number.NaN : Number(text);
  if (!money || !Number.isFinite(number)) return text;
  // As a decimal text: half a cent must not be lost in the binary fraction.
  return yuan.format(number.toPrecision(15) as `${number}`);
}

const isRecord = (value: unknown): value is ResultData =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Their labels stand beside them, in words. */
const CODES = new Set(['termination_type', 'case_type']);

/** Records whose entries are part of the answer, such as the items of a fee. */
const PARTS = new Set(['fees', 'composition', 'surcharges', 'bd_response']);
const isPart = (field: string, data: ResultData): boolean =>
  PARTS.has(field) || (field === 'breakdown' && 'score' in data);

const isRange = (field: string, value: unknown): value is [number, number] =>
  field.endsWith('_range') && Array.isArray(value) && value.length === 2;

/** Amounts of a form in 万元 or Hong Kong dollars come back in the same unit. */
const countsInYuan = (tool: Tool): boolean =>
  !fieldsOf(tool, {}).some(({ label }) => /万元|HKD/.test(label));

export function resultRows(data: ResultData, tool: Tool): ResultRow[] {
  const inYuan = countsInYuan(tool);

  const rowsOf = (field: string, value: unknown): ResultRow[] => {
    const label = labelOf(field);
    if (field.startsWith('_') || CODES.has(field) || value === null) return [];
    if (isRange(field, value)) return [{ label, value: value.join('–') }];
    if (typeof value === 'object') {
      return isRecord(value) && isPart(field, data) ? partRows(value) : [];
    }
    const money = inYuan && isMoney(field);
    return [{ label, value: wordFor(field, value) ?? formatCalcValue(value, money) }];
  };

  const partRows = (parts: ResultData): ResultRow[] =>
    Object.entries(parts).flatMap(([field, part]) =>
      isRecord(part)
        ? [
            {
              label: `${part['name']} × ${part['rate']}`,
              value: formatCalcValue(part['amount'], true),
            },
          ]
        : rowsOf(field, part),
    );

  return Object.entries(data).flatMap(([field, value]) => rowsOf(field, value));
}
