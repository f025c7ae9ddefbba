import { API_BASE, authFetch } from '#page/service/client.ts';
import { failureText } from '#page/service/errors.ts';
import { getPrimaryAgent, type SolutionDefinition } from '#page/solutions/index.ts';
import { ChatMessageStore } from '../stores/message-store.ts';

interface DoctorCheck {
  name: string;
  status: string;
  duration_ms?: number;
  message: string;
}

/** What an agent says about its own health. */
export interface DoctorReport {
  agent?: string;
  overall?: string;
  duration_ms?: number;
  checks?: DoctorCheck[];
  summary?: string;
}

const signs: Partial<Record<string, string>> = { ok: '✅', warn: '⚠️' };
const sign = (status = ''): string => signs[status] ?? '❌';
const duration = (ms = 0): string => `${Math.round(ms)}ms`;

export function formatDoctorReport(report: DoctorReport): string {
  const { agent = '', overall = '', duration_ms, checks = [], summary = '' } = report;
  return [
    `## 🩺 诊断报告 — ${agent}`,
    '',
    `**整体状态：** ${sign(overall)} ${overall.toUpperCase()}　|　**耗时：** ${duration(duration_ms)}`,
    '',
    '| 检查项 | 状态 | 耗时 | 信息 |',
    '|--------|------|------|------|',
    ...checks.map(
      ({ name, status, duration_ms: ms, message }) =>
        `| ${name} | ${sign(status)} ${status} | ${duration(ms)} | ${message} |`,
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
  const finish = (content: string) => updateMessage(id, { content, streaming: false });
  try {
    const agent = getPrimaryAgent(solution);
    const response = await authFetch(`${API_BASE}/api/${agent.id}/doctor`);
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    finish(formatDoctorReport((await response.json()) as DoctorReport));
  } catch (error) {
    finish(`❌ 诊断失败：${failureText(error, String(error))}`);
  }
}
