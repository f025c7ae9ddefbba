import { DOCUMENT_TYPES } from '#bridge/records/document-types.ts';
import { API_BASE } from '#page/service/address.ts';
import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../stores/records.ts';

/** Levels: 0 and 1 may run by themselves, 2 needs a press, 3 a yes after the press. */
const ACTION_SECURITY_LEVELS = {
  clipboard_write: { level: 0, icon: '📋', name: '复制到剪贴板' },
  notify: { level: 0, icon: '🔔', name: '显示提醒' },
  kb_query: { level: 0, icon: '📚', name: '查询知识库' },
  show_copilot_card: { level: 0, icon: '💬', name: '加入回复队列' },
  memory_recall: { level: 0, icon: '💭', name: '查看记忆' },
  offline_hint: { level: 0, icon: '📡', name: '离线回答' },
  docgen: { level: 1, icon: '📄', name: '生成文档' },
  app_open: { level: 1, icon: '🚀', name: '打开' },
  calculate: { level: 1, icon: '🧮', name: '本地计算' },
  memory_save: { level: 1, icon: '🧠', name: '记住信息' },
  system_notify: { level: 1, icon: '🔔', name: '发送系统通知' },
  accessibility_read: { level: 1, icon: '🔎', name: '读取客服窗口' },
  file_read: { level: 2, icon: '📂', name: '读取文件' },
  web_read: { level: 2, icon: '🌐', name: '读取网页' },
  app_read: { level: 2, icon: '👁', name: '读取行情页面' },
  dir_scan: { level: 2, icon: '🔍', name: '扫描文件夹' },
  batch_analyze: { level: 2, icon: '📊', name: '批量分析文件' },
  pipeline: { level: 2, icon: '🔗', name: '运行数据管道' },
  schedule: { level: 2, icon: '⏰', name: '创建定时任务' },
  watch: { level: 2, icon: '👁', name: '监控文件夹' },
  file_write: { level: 3, icon: '💾', name: '写入文件' },
};
const UNKNOWN = { level: 2, icon: '⚡', name: '未知操作' };

export type ActionKind = keyof typeof ACTION_SECURITY_LEVELS;

const kindOf = (type: string) => lookUp(ACTION_SECURITY_LEVELS, type) ?? UNKNOWN;

export const actionTypeIcon = (type: string): string => kindOf(type).icon;
export const actionTypeName = (type: string): string => kindOf(type).name;
export const labelOf = ({ label, type }: LocalAction): string => label || actionTypeName(type);

/** By its ending, which the back end looks at again. On Windows "run.exe:a.txt" is a stream of run.exe. */
export const isDocument = (path: string): boolean =>
  DOCUMENT_TYPES.has(/^(?:[a-z]:)?[^:]*\.(\w+)$/i.exec(path)?.[1]?.toLowerCase() ?? '');

/** A document, or a page of our own service. Any other address could carry the user's data away. */
function opensNothingRisky({ target = '', params = {} }: LocalAction): boolean {
  if (params['action'] === 'open_url') {
    return URL.canParse(target) && new URL(target).origin === new URL(API_BASE).origin;
  }
  return params['action'] === 'open_file' && !params['withApp'] && isDocument(target);
}

/** An answer can raise the level of its action, never lower it. */
export function effectiveLevel(action: LocalAction): number {
  const { type, params, security_level: wanted = 0 } = action;
  // A notice that opens something is a trap for a hasty click.
  const risky =
    type === 'app_open' ? !opensNothingRisky(action) : params?.['onClick'] !== undefined;
  return Math.max(kindOf(type).level, wanted, risky ? 2 : 0);
}

export const isAutoExecutable = (action: LocalAction): boolean =>
  action.auto_execute === true && effectiveLevel(action) <= 1;
