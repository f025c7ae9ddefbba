import { roleOf } from '#local-service/chat/scenes/roles.ts';

/** A request's first line, short enough to be quoted. */
export function subjectOf(query: string): string {
  const [line = ''] = query.trim().split('\n');
  return line.length > 40 ? `${line.slice(0, 40)}…` : line;
}

/** Of the report: some workflows are named after theirs. */
export const titleOf = (workflow: string): string =>
  /报告|報告/.test(workflow) ? workflow : `${workflow}报告`;

/** What an expert says in one step; with `length`, repeated up to that many characters. */
export function stepAnswer(label: string, agent: string, query: string, length = 0): string {
  const { name, facts, steps } = roleOf(agent);
  const rows = facts.map((fact, index) => `| ${fact} | ${index ? '待核实' : '待补充'} |`);
  const text = [
    `## ${label}`,
    `${name}收到的事项是「${subjectOf(query)}」。本机服务不作实际分析，以下是这一步的示例底稿。`,
    ['| 需要确认 | 状态 |', '|---|---|', ...rows].join('\n'),
    `**建议**：${steps.join('；')}。`,
  ].join('\n\n');
  return text.padEnd(length, `\n\n${text}`);
}

export const handedToPerson = (label: string): string =>
  `## ${label}\n\n这一步须由人确认，已转入「审批」。确认之前，本流程的结果只是草稿。`;
