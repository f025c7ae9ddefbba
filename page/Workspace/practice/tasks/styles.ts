/*
 * Maps status and priority strings to their label, colour tone and icon or sort rank. The status
 * table is read directly by key, while priorities go through priorityStyle, which copes with
 * unknown strings.
 */
import { Circle, CircleCheck, CircleDashed, type LucideIcon } from 'lucide-react';
import { lookUp } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';

/**
 * Without `as const` the tone would widen to string and fail the `satisfies` check below.
 */
const todo = { icon: Circle, tone: 'neutral' } as const;
const doing = { label: '进行中', icon: CircleDashed, tone: 'info' } as const;

/** `pending` and `in_progress` come from the service only. */
export const TASK_STATUS_STYLES = {
  todo: { label: '待办', ...todo },
  doing,
  done: { label: '已完成', icon: CircleCheck, tone: 'good' },
  pending: { label: '待处理', ...todo },
  in_progress: doing,
} satisfies Record<string, { label: string; icon: LucideIcon; tone: Tone }>;

const TASK_PRIORITY_STYLES = {
  high: { label: '紧急', tone: 'bad', rank: 0 },
  medium: { label: '普通', tone: 'warn', rank: 1 },
  low: { label: '低', tone: 'neutral', rank: 2 },
} satisfies Record<string, { label: string; tone: Tone; rank: number }>;

/**
 * An unknown priority is treated as 'medium', so it sorts with rank 1, between high and low.
 */
export const priorityStyle = (priority: string) =>
  lookUp(TASK_PRIORITY_STYLES, priority) ?? TASK_PRIORITY_STYLES.medium;
