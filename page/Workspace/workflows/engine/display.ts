import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import type { InstanceStatus } from './records.ts';

const statuses: StateLooks<InstanceStatus> = {
  draft: { label: '草稿', tone: 'neutral' },
  running: { label: '执行中', tone: 'info' },
  paused: { label: '暂停', tone: 'warn' },
  awaiting_approval: { label: '待审批', tone: 'orange' },
  completed: { label: '已完成', tone: 'good' },
  failed: { label: '失败', tone: 'bad' },
  cancelled: { label: '已取消', tone: 'neutral' },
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
export const instanceStatusStyle = (status: string) => lookUp(statuses, status) ?? statuses.draft;

/** A step is never drafted: whatever else it is not yet, it has not begun. */
export const stepStatusStyle = (status: string) => {
  const style = instanceStatusStyle(status);
  return style === statuses.draft ? { ...style, label: '未开始' } : style;
};

export const deliverableIcon = (type?: string): string => lookUp(icons, type) ?? '📦';
