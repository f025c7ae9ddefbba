import { isMoney, isSaidInWords, labelIn, wordFor } from '#bridge/records/calc-labels.ts';
import { cents } from '../../../calc/money.ts';

const TITLES: Readonly<Record<string, string>> = {
  calc_iit: '个人所得税计算结果',
  calc_vat: 'VAT 計算結果',
  calc_litigation_fee: '诉讼费计算结果',
  calc_labor_compensation: '经济补偿金计算结果',
  calc_statute: '诉讼时效查询结果',
  calc_cost_fee: '取费计算结果',
  calc_cost_tax: '工程税金计算结果',
  calc_cost_estimate: '造价估算结果',
  calc_clinical_score: '临床评分结果',
  calc_pft: '肺功能评估结果',
  calc_ventilator: '呼吸机参数计算结果',
};

/** People read money to the cent; the engine's own texts may hold more digits. Rates keep theirs. */
const readable = (name: string, text: string): string =>
  /^-?\d+\.\d{3,}$/.test(text) && !/rate|ratio|coeff/.test(name)
    ? cents(Number(text)).toFixed(2)
    : text;

// Not a formatter made once: that would load the locale's data at every start of the program.
const yuan = (amount: number): string =>
  amount.toLocaleString('zh-CN', { style: 'currency', currency: 'CNY' });

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

function valueText(name: string, value: unknown): string {
  if (typeof value === 'boolean') return value ? '是' : '否';
  if (typeof value === 'number') return wordFor(name, value) ?? value.toLocaleString('zh-CN');
  const text = readable(name, String(value));
  if (isMoney(name) && /^-?\d+(?:\.\d+)?$/.test(text)) return yuan(Number(text));
  return wordFor(name, text) ?? text;
}

/** 人工费 × 25%：¥100,000.00 for an item of a fee, else the member's name and value. */
const memberText = (members: object, name: string, value: unknown): string =>
  isRecord(value)
    ? `${String(value['name'])} × ${valueText('rate', value['rate'])}：${valueText('amount', value['amount'])}`
    : `${labelIn(members, name)}：${valueText(name, value)}`;

function fieldLines(record: Record<string, unknown>, name: string): string[] {
  const value = record[name];
  if (value === null || typeof value === 'boolean' || isSaidInWords(record, name)) return [];
  const line = `- **${labelIn(record, name)}**：`;
  if (!isRecord(value)) return [line + valueText(name, value)];
  return [line, ...Object.entries(value).map((member) => `  - ${memberText(value, ...member)}`)];
}

/** A calculator's record as Markdown. What is no record is shown as it came. */
export function formatCalcResult(scriptName: string, output: string): string {
  let record: unknown;
  try {
    record = JSON.parse(output);
  } catch {
    return output;
  }
  if (!isRecord(record)) return output;
  const fields = Object.keys(record).filter((name) => !/^_|^format$/.test(name));
  return [
    `**${TITLES[scriptName] ?? '计算结果'}**`,
    '',
    ...fields.flatMap((name) => fieldLines(record, name)),
    '',
    '> 以上为本地离线计算结果，精确度与在线版一致。',
  ].join('\n');
}
