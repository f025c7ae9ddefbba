import type { InstanceStatus } from './records.ts';

const statuses: Record<InstanceStatus, { text: string; color: string }> = {
  draft: { text: '草稿', color: '#a1a1aa' },
  running: { text: '执行中', color: '#3b82f6' },
  paused: { text: '暂停', color: '#eab308' },
  awaiting_approval: { text: '待审批', color: '#f97316' },
  completed: { text: '已完成', color: '#22c55e' },
  failed: { text: '失败', color: '#ef4444' },
  cancelled: { text: '已取消', color: '#71717a' },
};

const icons: Record<string, string> = {
  document: '📄',
  record: '📝',
  report: '📊',
  notification: '🔔',
  data_sync: '🔄',
  calculation: '🧮',
};

/** An instance with a status that nobody knows counts as a draft. */
export const instanceStatusStyle = (status: string): { text: string; color: string } =>
  Object.hasOwn(statuses, status) ? statuses[status as InstanceStatus] : statuses.draft;

export const deliverableIcon = (type?: string): string => icons[type ?? ''] ?? '📦';
