/*
 * Maps each account status to the label, tone and icon of its badge, and derives the type of valid
 * statuses from the same table.
 */
import { CircleAlert, CircleCheck, CircleX, Clock, type LucideIcon } from 'lucide-react';
import type { Tone } from '#page/ui/look/tone.ts';

/** Of contracts and invoices alike. */
export const CONTRACT_STATUS_BADGES = {
  active: { label: '生效中', tone: 'good', icon: CircleCheck },
  signed: { label: '已签约', tone: 'good', icon: CircleCheck },
  pending: { label: '待处理', tone: 'warn', icon: Clock },
  draft: { label: '草稿', tone: 'neutral', icon: Clock },
  sent: { label: '待签约', tone: 'info', icon: CircleAlert },
  expired: { label: '已过期', tone: 'bad', icon: CircleX },
  cancelled: { label: '已取消', tone: 'neutral', icon: CircleX },
  paid: { label: '已支付', tone: 'good', icon: CircleCheck },
  issued: { label: '已开具', tone: 'info', icon: CircleCheck },
} satisfies Record<string, { label: string; tone: Tone; icon: LucideIcon }>;

/**
 * Follows the table's keys: "satisfies" checks the entries without widening them to string, so a
 * new entry extends this type.
 */
export type AccountStatus = keyof typeof CONTRACT_STATUS_BADGES;
