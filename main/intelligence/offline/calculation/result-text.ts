import { calculatorOf } from '#bridge/calculators/index.ts';
import { resultRows } from '#bridge/calculators/rows.ts';

/** A calculator's answer as Markdown. The parts of a record stand below its name. */
export function formatCalcResult(name: string, output: string): string {
  const rows = resultRows(JSON.parse(output) as Record<string, unknown>, name);
  const lines = rows.flatMap(({ label, value, partOf }, at) => {
    if (!partOf) return [`- **${label}**：${value}`];
    const part = `  - ${label}：${value}`;
    return partOf === rows[at - 1]?.partOf ? [part] : [`- **${partOf}**：`, part];
  });
  const { title = '计算结果', reserve } = calculatorOf(name) ?? {};
  return [
    `**${title}**`,
    '',
    ...lines,
    '',
    ...(reserve ? [`> ${reserve}`, '>'] : []),
    '> 以上为本地离线计算结果，精确度与在线版一致。',
  ].join('\n');
}
