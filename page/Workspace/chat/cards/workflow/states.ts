import type { Hue } from '#page/ui/look/tone.ts';

export type StepState = 'completed' | 'running' | 'failed' | 'pending';

const states: Partial<Record<string, StepState>> = {
  completed: 'completed',
  done: 'completed',
  running: 'running',
  active: 'running',
  in_progress: 'running',
  failed: 'failed',
  error: 'failed',
};

/** The engines word the state of a step in several ways. */
export const normalizeStepStatus = (status = ''): StepState => states[status] ?? 'pending';

export type SegmentState = 'done' | 'active' | 'pending';

/** The line between two steps. */
export function trackSegmentState(left: StepState, right: StepState): SegmentState {
  if (left === 'completed' && right === 'completed') return 'done';
  const moving = left === 'running' || (left === 'completed' && right === 'running');
  return moving ? 'active' : 'pending';
}

interface Badge {
  text: string;
  hue: Hue;
}
const draft: Badge = { text: '草稿', hue: 'neutral' };
const badges: Partial<Record<string, Badge>> = {
  running: { text: '执行中', hue: 'info' },
  paused: { text: '暂停', hue: 'warn' },
  awaiting_approval: { text: '待审批', hue: 'orange' },
  completed: { text: '完成', hue: 'good' },
  failed: { text: '失败', hue: 'bad' },
  cancelled: { text: '已取消', hue: 'neutral' },
};
export const instanceBadge = (status: string): Badge => badges[status] ?? draft;
