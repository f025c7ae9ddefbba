import { calculatorOf } from '#bridge/calculators/index.ts';
import { resultRows } from '#bridge/calculators/rows.ts';

/** Adds a remark below an answer, beside those that it has. */
export const withRemark = (text: string, remark: string): string =>
  `${text}${/(?:^|\n)>[^\n]*$/.test(text) ? '\n>\n' : '\n\n'}> ${remark}`;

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
  const { title = '计算结果' } = calculatorOf(name) ?? {};
  const text = [`**${title}**`, '', ...lines].join('\n');
  return assumes.reduce(withRemark, text);
}
