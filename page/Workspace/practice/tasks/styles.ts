import { Circle, CircleCheck, CircleDashed, type LucideIcon } from 'lucide-react';
import type { Tone } from '#page/ui/tone.ts';

const todo = { icon: Circle, tone: 'neutral' } as const;
const doing = { label: '进行中', icon: CircleDashed, tone: 'info' } as const;

/** `pending` and `in_progress` come from the service only. */
export const TASK_STATUS_STYLES: Record<string, { label: string; icon: LucideIcon; tone: Tone }> = {
  todo: { label: '待办', ...todo },
  doing,
  done: { label: '已完成', icon: CircleCheck, tone: 'good' },
  pending: { label: '待处理', ...todo },
  in_progress: doing,
};

export const TASK_PRIORITY_STYLES: Record<string, { label: string; tone: Tone }> = {
  high: { label: '紧急', tone: 'bad' },
  medium: { label: '普通', tone: 'warn' },
  low: { label: '低', tone: 'neutral' },
};
