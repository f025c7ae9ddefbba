/*
 * Runs the health check of an agent and shows it as a chat message. `runDoctor` first puts up a
 * question and a placeholder answer, then fetches the report, has it written as Markdown and
 * replaces the placeholder by its id. A failure takes the same way, as text in that message.
 */
import { failureText } from '#page/service/errors.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import { list, number, record, text, type Infer } from '#page/service/requests/schema.ts';
import { getPrimaryAgent, type SolutionDefinition } from '#page/solutions/index.ts';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { ChatMessageStore } from '../stores/message-store.ts';

/** What an agent says about its own health. */
const doctorReport = record({
  agent: text,
  overall: text,
  duration_ms: number,
  checks: list(record({ name: text, status: text, duration_ms: number, message: text })),
  summary: text,
});
type DoctorReport = Infer<typeof doctorReport>;

const signs: Partial<Record<string, string>> = { ok: '✅', warn: '⚠️' };
/**
 * A status other than `ok` or `warn`, even an unknown one, gets the cross.
 */
const sign = (status: string): string => signs[status] ?? '❌';
const duration = (ms: number): string => `${Math.round(ms)}ms`;

/** Neither a bar nor a line break may end its cell. */
const cell = (words: string): string =>
  words
    .replaceAll(/\s*[\r\n]+\s*/g, ' ')
    .replaceAll(/(\\*)\|/g, (_, before: string) => `${'&#92;'.repeat(before.length)}\\|`);

/**
 * Each check becomes one table row, so its free texts go through `cell`. There a bar gets a
 * backslash in front, and backslashes already standing before it become character entities;
 * otherwise they would pair with the new one and the bar would end the cell.
 */
function formatDoctorReport(report: DoctorReport): string {
  const { agent, overall, duration_ms, checks, summary } = report;
  return [
    `## 🩺 诊断报告 — ${agentField(agent)}`,
    '',
    `**整体状态：** ${sign(overall)} ${overall.toUpperCase()}　|　**耗时：** ${duration(duration_ms)}`,
    '',
    '| 检查项 | 状态 | 耗时 | 信息 |',
    '|--------|------|------|------|',
    ...checks.map(
      ({ name, status, duration_ms: ms, message }) =>
        `| ${cell(name)} | ${sign(status)} ${cell(status)} | ${duration(ms)} | ${cell(message)} |`,
    ),
    '',
    `> ${summary}`,
  ].join('\n');
}

/** Asks the solution's first agent how it is. Question and answer stay on the screen only. */
export async function runDoctor(solution: SolutionDefinition): Promise<void> {
  const { addMessage, updateMessage } = ChatMessageStore.getState();
  addMessage({ role: 'user', content: '/doctor' });
  const id = addMessage({ role: 'assistant', content: '🩺 正在运行诊断…', streaming: true });
  // Success and failure both end here, so the message doesn't stay marked as streaming.
  const finish = (content: string) => updateMessage(id, { content, streaming: false });
  try {
    // Stands inside the `try` so that an error in finding the agent also reaches the message.
    const agent = getPrimaryAgent(solution);
    const report = await requestJson(path`/api/${agent.id}/doctor`, doctorReport, {
      refused: (status, reason) => reason ?? `HTTP ${status}`,
      allowUnsuccessful: true,
    });
    finish(formatDoctorReport(report));
  } catch (error) {
    // The error is not thrown on, so `runCommand` still answers true after a failed check.
    finish(`❌ 诊断失败：${failureText(error, String(error))}`);
  }
}
