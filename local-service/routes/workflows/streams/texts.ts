import { NOTE, NOTE_HK } from '#local-service/chat/answer.ts';
import { beginningOf } from '#local-service/core/beginning.ts';
import { roleOf } from '#local-service/chat/scenes/roles.ts';

/** A request's first line, short enough to be quoted. */
export function subjectOf(query: string): string {
  const [line = ''] = query.trim().split('\n');
  return beginningOf(line.replace(/[，。；.,;]+$/, ''), 80);
}

/** What an expert says in one step. */
function stepAnswer(label: string, agent: string, query: string): string {
  const { name, facts, steps } = roleOf(agent);
  const rows = facts.map((fact, index) => `| ${fact} | ${index ? '待核实' : '待补充'} |`);
  return [
    `## ${label}`,
    `${name}收到的事项是「${subjectOf(query)}」。本机服务不作实际分析，以下是这一步的示例底稿。`,
    ['| 需要确认 | 状态 |', '|---|---|', ...rows].join('\n'),
    `**建议**：${steps.join('；')}。`,
  ].join('\n\n');
}

const SIMPLIFIED = {
  /** Of the report: some workflows are named after theirs. */
  titleOf: (workflow: string) => (workflow.includes('报告') ? workflow : `${workflow}报告`),
  stepAnswer,
  handedToPerson: (label: string) =>
    `## ${label}\n\n这一步须由人确认，已转入「审批」。确认之前，本流程的结果只是草稿。`,
  note: NOTE,
};

const TRADITIONAL: typeof SIMPLIFIED = {
  titleOf: (workflow) => (workflow.includes('報告') ? workflow : `${workflow}報告`),
  stepAnswer: (label, _agent, query) => `## ${label}

專家收到的事項是「${subjectOf(query)}」。本機服務不作實際分析，以下是這一步的示例底稿。

| 需要確認 | 狀態 |
|---|---|
| 涉及哪間公司、哪個年度 | 待補充 |
| 金額、貨幣，以及交易在哪裡進行 | 待核實 |
| 合約、報稅表或稅務局來信 | 待核實 |

**建議**：先確認適用的條例及期限；按文件核對金額；計算稅款或費用。`,
  handedToPerson: (label) =>
    `## ${label}\n\n這一步須由人確認，已轉入「審批」。確認之前，本流程的結果只是草稿。`,
  note: NOTE_HK,
};

/** What a solution's workflows say, in its own script. */
export const textsFor = (solution: string) =>
  solution.startsWith('hk-') ? TRADITIONAL : SIMPLIFIED;
