import { isRecord } from '#page/service/requests/schema.ts';
import type { ToolDefinition } from '#page/solutions/records.ts';
import type { ResultData } from '../run/run-tool.ts';
import { isMoney, labelOf, wordFor } from './labels.ts';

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

const isRate = (field: string): boolean =>
  /^(?:tax_|vat_|city_maintenance_|(?:local_)?education_)?rate$/.test(field);

/** A rate as people say it: 0.2 is 20%, "0.07（城市）" 7%（城市）. */
const shareText = (rate: unknown): string =>
  formatCalcValue(rate).replace(
    /^0\.\d+/,
    (share) => `${Number((Number(share) * 100).toPrecision(12))}%`,
  );

const CODE_IN_WORDS = new Map([
  ['termination_type', 'termination_label'],
  ['case_type', 'case_type_label'],
]);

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

/** Some names mean more beside others. */
function labelIn(data: ResultData, field: string): string {
  // Wages are entered by the month: nobody should take a year's tax for a month's.
  if (field === 'tax' && 'annual_income' in data) return '全年应纳税额';
  if (field === 'amount' && 'after_tax_amount' in data) return '含税金额';
  return labelOf(field);
}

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
    // A code that the result also gives in words would make the same row twice.
    if (data[CODE_IN_WORDS.get(field) ?? '']) return [];
    if (isRange(field, value)) return [{ label, value: value.join('–') }];
    if (typeof value === 'object') {
      return isRecord(value) && isPart(field, data) ? partRows(value) : [];
    }
    const money = inYuan && isMoney(field);
    const text =
      wordFor(field, value) ?? (isRate(field) ? shareText(value) : formatCalcValue(value, money));
    return [{ label, value: text, asked: field === answer }];
  };

  const partRows = (parts: ResultData): ResultRow[] =>
    Object.entries(parts).flatMap(([field, part]) =>
      isRecord(part)
        ? [
            {
              label: `${part['name']} × ${shareText(part['rate'])}`,
              value: formatCalcValue(part['amount'], true),
            },
          ]
        : rowsOf(field, part),
    );

  return Object.entries(data).flatMap(([field, value]) => rowsOf(field, value));
}
