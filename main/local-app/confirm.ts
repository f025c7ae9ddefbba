/*
 * Asks the user before a local action, according to its level. Level 0 passes silently, level 1
 * sends a notice to the page and passes, and levels 2 and 3 wait for an answer in a dialog, which
 * for 3 is a warning.
 */
import type { SecurityLevel } from '#bridge/records/local-app.ts';
import { UNSEEN_SIGNS } from '#bridge/rules/unseen-signs.ts';
import { platform } from '../platform/index.ts';
import { mainPage } from '../support/page-link.ts';

export const SECURITY_DESCRIPTIONS: Record<SecurityLevel, string> = {
  0: '生成文件（自动执行）',
  1: '打开文件（通知后执行）',
  2: '执行外部命令（需确认）',
  3: '发送消息/修改外部数据（需二次确认）',
};

export const CANCELLED = { success: false, error: '用户取消' } as const;

/** Spells out line breaks, direction marks and other unseen signs. */
export const visible = (text: string): string =>
  text.replaceAll(UNSEEN_SIGNS, (sign) => `\\u{${sign.codePointAt(0)?.toString(16)}}`);

export async function requestUserConfirm(
  level: SecurityLevel,
  description: string,
  detail?: string,
): Promise<boolean> {
  if (level === 0) return true;
  // Escaped first, so that a line break or direction mark in an argument can't change how the
  // question reads.
  const texts = { message: visible(description), detail: detail && visible(detail) };
  if (level === 1) {
    mainPage.send('localApp:notify', { level, ...texts });
    return true;
  }
  const pressed = await platform.dialogs.message({
    kind: level === 3 ? 'warning' : 'question',
    title: `Kiv 操作确认 [${SECURITY_DESCRIPTIONS[level]}]`,
    ...texts,
    buttons: ['取消', level === 3 ? '确认执行（不可撤销）' : '确认执行'],
    cancel: 0,
    parent: mainPage.window,
  });
  // Button 1 is consent; anything else counts as a refusal.
  return pressed === 1;
}
