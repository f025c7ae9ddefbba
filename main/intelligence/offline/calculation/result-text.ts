import { calculatorOf } from '#bridge/calculators/index.ts';
import { resultRows } from '#bridge/calculators/rows.ts';

export const CALCULATED_HERE = '> 以上为本地离线计算结果，精确度与在线版一致。';

/** A calculator's answer as Markdown. The parts of a record stand below its name, what was taken for granted below all. */
export function formatCalcResult(
  name: string,
  output: string,
  assumes: readonly string[] = [],
): string {
  const rows = resultRows(JSON.parse(output) as Record<string, unknown>, name);
  const lines = rows.flatMap(({ label, value, partOf }, at) => {
    if (!partOf) return [`- **${label}**：${value}`];
    const part = `  - ${label}：${value}`;
    return partOf === rows[at - 1]?.partOf ? [part] : [`- **${partOf}**：`, part];
  });
  const { title = '计算结果', reserve } = calculatorOf(name) ?? {};
  const notes = assumes.length > 0 ? assumes : reserve ? [reserve] : [];
  return [
    `**${title}**`,
    '',
    ...lines,
    '',
    ...notes.flatMap((note) => [`> ${note}`, '>']),
    CALCULATED_HERE,
  ].join('\n');
}
