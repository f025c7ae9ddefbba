import { isRecord } from '#page/service/requests/schema.ts';
import type { ToolDefinition } from '#page/solutions/records.ts';
import type { ResultData } from '../run/run-tool.ts';
import {
  isMoney,
  isSaidInWords,
  labelIn,
  shareText,
  wordFor,
} from '#bridge/records/calc-labels.ts';

export interface ResultRow {
  label: string;
  value: string;
  /** The figure that the user came for. */
  asked?: boolean;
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

/** The first one that a result has is its answer; the others lead to it. */
const ANSWERS = [
  'grand_total',
  'total_cost',
  'total_tax',
  'vat_payable',
  'total_compensation',
  'litigation_fee',
  'expire_date',
  'tidal_volume',
  'tax',
  'score',
  'interpretation',
];

/** Records whose entries are part of the answer, such as the items of a fee. */
const PARTS = new Set(['fees', 'composition', 'surcharges', 'bd_response']);
const isPart = (field: string, data: ResultData): boolean =>
  PARTS.has(field) || (field === 'breakdown' && 'score' in data);

const isRange = (field: string, value: unknown): value is [number, number] =>
  field.endsWith('_range') && Array.isArray(value) && value.length === 2;

/** Amounts of a form in 万元 or Hong Kong dollars come back in the same unit. */
const countsInYuan = ({ fields = [] }: Pick<ToolDefinition, 'fields'>): boolean =>
  !fields.some(({ label }) => /万元|HKD/.test(label));

export function resultRows(data: ResultData, tool: Pick<ToolDefinition, 'fields'>): ResultRow[] {
  const inYuan = countsInYuan(tool);
  const answer = ANSWERS.find((field) => field in data);

  const rowsOf = (field: string, value: unknown): ResultRow[] => {
    const label = labelIn(data, field);
    if (field.startsWith('_') || value === null) return [];
    if (isSaidInWords(data, field)) return [];
    if (isRange(field, value)) return [{ label, value: value.join('–') }];
    if (typeof value === 'object') {
      return isRecord(value) && isPart(field, data) ? partRows(value) : [];
    }
    const money = inYuan && isMoney(field);
    const text = wordFor(field, value) ?? formatCalcValue(value, money);
    return [{ label, value: text, asked: field === answer }];
  };

  const partRows = (parts: ResultData): ResultRow[] =>
    Object.entries(parts).flatMap(([field, part]) =>
      isRecord(part)
        ? [
            {
              label: `${part['name']} × ${shareText(formatCalcValue(part['rate']))}`,
              value: formatCalcValue(part['amount'], true),
            },
          ]
        : rowsOf(field, part),
    );

  return Object.entries(data).flatMap(([field, value]) => rowsOf(field, value));
}
