import { shareText, yuan, type ResultField, type ResultFields } from './define.ts';
import { calculatorOf, CALCULATORS } from './index.ts';

export interface ResultRow {
  label: string;
  value: string;
  /** The figure that the user came for. */
  asked?: boolean;
  /** What it is a part of, such as 造价构成. */
  partOf?: string;
  /** Shows how the answer came about. */
  detail?: boolean;
}

type Data = Readonly<Record<string, unknown>>;

/** The service has calculators of its own, and names for what they answer. */
const SERVICE_FIELDS: ResultFields = {
  after_tax: yuan('税后收入'),
  monthly_tax: yuan('月应纳税额'),
  net_salary: yuan('税后月薪'),
  deduction: yuan('速算扣除数'),
  compensation: yuan('补偿金额'),
  fee: yuan('受理费'),
  amount: yuan('金额'),
  vat_amount: yuan('VAT 稅額'),
  price_without_tax: yuan('不含税金额'),
  surcharge: yuan('附加税额'),
  direct_cost: yuan('直接费'),
  indirect_cost: yuan('间接费'),
  profit: yuan('利润'),
  tax_amount: yuan('税金'),
  total: yuan('合计'),
  rate: { label: '税率', read: shareText },
  n_value: 'N 值',
  result: '计算结果',
  grade: '等级',
  error: '无法计算',
};

const ALL = Object.values(CALCULATORS);
const ANSWERS: readonly string[] = ALL.flatMap(({ answers }) => answers);

/** By a Chinese name that the service gives: 加班费, 应退金额. */
const NAMES_MONEY =
  /[额费金款税]$|[应预]缴$|(?:成本|收入|工资|利润|收益)(?:下限)?$|(?<!风)险$|(?<=.)估值$|[价市]值$|[单总均售]价$|减半$/;

function lookOf(name: string, fields: ResultFields = {}): Exclude<ResultField, string> {
  const known = [fields, SERVICE_FIELDS, ...ALL.map(({ result }): ResultFields => result)];
  const field = known.find((some) => Object.hasOwn(some, name))?.[name];
  if (typeof field === 'object') return field;
  const label = field ?? name.replaceAll('_', ' ');
  return NAMES_MONEY.test(name) ? yuan(label) : { label };
}

let format: Intl.NumberFormat | undefined;

/** Money to the cent; everything else as it came. */
export function formatCalcValue(value: unknown, money = false): string {
  if (value === undefined || value === null) return '—';
  if (typeof value === 'boolean') return value ? '是' : '否';
  const text = `${value as string | number}`;
  const number = text.trim() === '' ? Number.NaN : Number(text);
  if (!money || !Number.isFinite(number)) return text;
  // Made at first use: it loads the locale's data, and the program's start doesn't need it.
  format ??= new Intl.NumberFormat('zh-CN', { style: 'currency', currency: 'CNY' });
  // As a decimal text: half a cent must not be lost in the binary fraction.
  return format.format(number.toPrecision(15) as `${number}`);
}

/** These fields say how a result was reckoned. */
const REASONS = ['formula', 'matched_segment'];

/** 10000 × 4 repeats amounts that stand beside it, and groups them as they are there: 10,000 × 4. */
const groupAmounts = (text: string): string =>
  text.replace(/(?<![\d.])\d{4,}(?!\d| ?年)/g, (digits) =>
    digits.replace(/\B(?=(?:\d{3})+$)/g, ','),
  );

/** An amount that came with its unit: "3200 元/㎡" is ¥3,200.00/㎡, and 6048000 万元 6,048,000 万元. */
const amountText = (text: string): string =>
  text.replace(/^(-?\d+)(\.\d+)?( ?[万亿港]?元)(?=\/|$)/, (all, whole: string, part = '', unit) =>
    unit.trim() === '元' ? formatCalcValue(whole + part, true) : groupAmounts(whole) + part + unit,
  );

const isRecord = (value: unknown): value is Data =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const itemRow = ({ name, rate, amount }: Data): ResultRow => ({
  label: `${name as string} × ${shareText(formatCalcValue(rate))}`,
  value: formatCalcValue(amount, true),
});

/**
 * A calculator's result for people, wherever it is shown: in a form, a conversation or a file. Without the
 * calculator's name it is the service's. `inYuan` is false for a form that counts in 万元 or Hong Kong dollars.
 */
export function resultRows(data: Data, name?: string, inYuan = true): ResultRow[] {
  const own = calculatorOf(name);
  const answer = [...(own?.answers ?? []), ...ANSWERS].find((field) => field in data);

  const rowsOf = (record: Data, fields?: ResultFields): ResultRow[] =>
    Object.entries(record).flatMap(([field, value]): ResultRow[] => {
      const look = lookOf(field, fields);
      const label = typeof look.label === 'string' ? look.label : look.label(record);
      if (field.startsWith('_') || value === null || (look.unless && record[look.unless]))
        return [];
      if (look.range && Array.isArray(value)) return [{ label, value: value.join('–') }];
      if (isRecord(value)) {
        const parts = look.items
          ? Object.values(value).filter(isRecord).map(itemRow)
          : look.parts && rowsOf(value, look.parts);
        return (parts ?? []).map((row) => ({
          ...row,
          partOf: label,
          ...(look.detail && { detail: true }),
        }));
      }
      if (typeof value === 'object') return [];
      const shown = amountText(formatCalcValue(value, look.money && inYuan));
      const text = REASONS.includes(field) ? groupAmounts(shown) : shown;
      return [
        { label, value: look.read?.(text) ?? text, ...(field === answer && { asked: true }) },
      ];
    });

  return rowsOf(data, own?.result);
}
