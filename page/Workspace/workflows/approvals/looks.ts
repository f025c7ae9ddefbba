/*
 * Holds the labels, tones and icons for risk levels and statuses, and turns a creation time and
 * expiry into the time left as text.
 */
import { Info, TriangleAlert, type LucideIcon } from 'lucide-react';
import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import { parseTime } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';

/**
 * The key order is the order of the panel's tiles.
 */
export const APPROVAL_RISK_LEVELS = {
  critical: { label: '严重', tone: 'bad', icon: TriangleAlert },
  high: { label: '高', tone: 'orange', icon: TriangleAlert },
  medium: { label: '中', tone: 'warn', icon: Info },
  low: { label: '低', tone: 'good', icon: Info },
} satisfies Record<string, { label: string; tone: Hue; icon: LucideIcon }>;

export const APPROVAL_STATUSES = {
  pending: { label: '待审批', tone: 'warn' },
  approved: { label: '已通过', tone: 'good' },
  rejected: { label: '已拒绝', tone: 'bad' },
  expired: { label: '已过期', tone: 'neutral' },
  auto_approved: { label: '自动通过', tone: 'info' },
} satisfies StateLooks;

/** NaN where it isn't known. */
export const minutesLeft = (
  createdAt: string,
  expireMinutes: number | undefined,
  now: number,
): number => (parseTime(createdAt) - now) / 60_000 + (expireMinutes ?? NaN);

/**
 * NaN is caught first because it fails every comparison and would end up as 'NaN 天'. Units are
 * rounded down: 119 minutes give '1 小时', and half a minute gives '0 分钟', not yet expired.
 */
export function formatTimeLeft(minutes: number): string {
  if (Number.isNaN(minutes)) return '—';
  if (minutes <= 0) return '已过期';
  if (minutes < 60) return `${Math.floor(minutes)} 分钟`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours} 小时` : `${Math.floor(hours / 24)} 天`;
}
