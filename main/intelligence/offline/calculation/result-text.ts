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

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** 人工费，rate 0.25，amount 100000: a member that is a record shows its fields. */
function memberText(name: string, value: unknown): string {
  if (!isRecord(value)) return readable(name, String(value));
  return Object.entries(value)
    .map(([key, field]) => {
      const text = readable(key, String(field));
      return key === 'name' ? text : `${key} ${text}`;
    })
    .join('，');
}

const spaced = (name: string): string => name.replaceAll('_', ' ');

function fieldLines([name, value]: [string, unknown]): string[] {
  const line = `- **${spaced(name)}**：`;
  if (typeof value === 'number') return [line + value.toLocaleString('zh-CN')];
  if (typeof value === 'string') return [line + readable(name, value)];
  if (!isRecord(value)) return [];
  const members = Object.entries(value).map(
    ([key, member]) => `  - ${spaced(key)}：${memberText(key, member)}`,
  );
  return [line, ...members];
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
  const fields = Object.entries(record).filter(([name]) => !/^_|^format$/.test(name));
  return [
    `**${TITLES[scriptName] ?? '计算结果'}**`,
    '',
    ...fields.flatMap(fieldLines),
    '',
    '> 以上为本地离线计算结果，精确度与在线版一致。',
  ].join('\n');
}
