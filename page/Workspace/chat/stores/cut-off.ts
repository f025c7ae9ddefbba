/*
 * Puts together an answer that broke off: the text up to `cutOff.at`, the reason in brackets, then
 * whatever was added after the cut.
 */
import { number, oneOf, record } from '#page/service/requests/schema.ts';
import { openFence } from '#page/ui/markdown/blocks.ts';
import type { ChatMessage, CutOffReason } from './records.ts';

const REASONS: Record<CutOffReason, string> = {
  question: '中途开始了新的提问',
  closed: '程序中途关闭',
  'sign-out': '中途退出登录',
  connection: '连接中断',
  service: '专家服务中断',
  stopped: '已停止',
};

export const cutOffRecord = record({ at: number, why: oneOf(REASONS, 'stopped') });

/** Half an answer says so wherever it is shown, copied or saved. */
export function withCutOff(content: string, cutOff: ChatMessage['cutOff']): string {
  if (!cutOff) return content;
  const half = content.slice(0, cutOff.at).trimEnd();
  // A code block that the cut left open is closed first, or the mark would be shown as code.
  const fence = openFence(half);
  const mark = `（回答未完成：${REASONS[cutOff.why]}）`;
  return `${half}${fence && `\n${fence}`}\n\n${mark}${content.slice(cutOff.at)}`;
}
