import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { failureText, ServiceError } from '#page/service/errors.ts';
import type { RoutingDecision } from './routing/route.ts';
import type { FileBlock } from './uploads.ts';

/** Says at the top of an answer who took the question over, and as what. */
export function introOf({ autoRouted, domainIntent }: RoutingDecision, role: string): string {
  const lines = [
    autoRouted && `> 已为你转接 **${role}**`,
    domainIntent && '> 已识别为 **访谈图谱情报** 任务',
  ].filter(Boolean);
  return lines.length > 0 ? `${lines.join('\n')}\n\n` : '';
}

/** The answer alone, for whoever takes it elsewhere: who took the question over matters only here. */
export const withoutIntro = (content: string): string =>
  content.replace(/^(> 已(为你转接|识别为) \*\*.*\n)+\n*/, '');

export const withInstruction = (question: string, instruction: string | undefined): string =>
  instruction ? `${instruction}\n\n---\n用户原始问题：\n${question}` : question;

export const withFiles = (question: string, blocks: FileBlock[]): string =>
  blocks.length > 0
    ? `${question}\n\n---\n以下是系统自动识别的文件内容：\n${blocks.map(({ text }) => text).join('\n\n')}`
    : question;

/** Stays with the answer: whoever reads it later has to know what it goes by. */
export const missingFiles = (blocks: FileBlock[]): string =>
  blocks.flatMap(({ missing }) => (missing ? `> 📎 ${missing}\n\n` : [])).join('');

export const SIGN_IN_EXPIRED = [
  '## 🔐 登录已过期',
  '',
  '您的登录会话已过期，请**退出后重新登录**以继续使用 AI 专家功能。',
  '',
  '> 提示：点击左下角头像 → 退出登录，然后重新登录即可。',
].join('\n');

export function failedText(role: string, error: unknown): string {
  const reason = failureText(error, '请求失败');
  // Then the service was reached, and said why.
  return error instanceof ServiceError
    ? `⚠️ ${role}未能回答：${reason}\n\n您的问题已保留在对话中；本地计算功能仍可使用。`
    : `⚠️ 连接${role}失败：${reason}\n\n请检查网络连接，或使用本地计算功能。`;
}

const OFFLINE_HEADERS: Record<OfflineAnswer['source'], string> = {
  calc: '> 🔢 **离线计算** — 本地精确计算引擎',
  knowledge: '> 📚 **离线知识** — 内置知识库匹配',
  memory: '> 📝 **本机记忆**',
  pattern: '> 🧠 **离线推理** — 本地意图识别',
  fallback: '> ⚡ **离线模式**',
};

const FILES_UNREAD = '> 📎 附件没有读取，下面只回答文字部分。\n\n';

export const offlineText = (answer: OfflineAnswer, filesUnread: boolean): string =>
  `${OFFLINE_HEADERS[answer.source] ?? OFFLINE_HEADERS.fallback}\n\n${filesUnread ? FILES_UNREAD : ''}${answer.text}${
    answer.suggestOnline ? '\n\n---\n💡 _连接网络后可获得更完整的 AI 专家分析_' : ''
  }`;
