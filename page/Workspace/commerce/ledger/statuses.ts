/*
 * Maps the codes stored in brands and settlements to what the screen shows, and fixes the order in
 * which a settlement advances. The `Record` types stop compilation when a known code has no entry.
 * A stored settlement status can still be any string, so its look is found through a lookup with a
 * fallback.
 */
import { BadgeCheck, CircleCheck, FilePen, ReceiptText, type LucideIcon } from 'lucide-react';
import { lookUp } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import type { BrandStatus, SettlementStatus, SlaTier } from './records.ts';

export const BRAND_STATUS: Record<BrandStatus, { label: string; tone: Tone }> = {
  active: { label: '运营中', tone: 'good' },
  onboarding: { label: '入驻中', tone: 'info' },
  paused: { label: '已暂停', tone: 'warn' },
  churned: { label: '已流失', tone: 'bad' },
};

export const SLA_TIERS: Record<SlaTier, { label: string }> = {
  standard: { label: '标准（首响60s）' },
  premium: { label: '高级（首响30s）' },
  vip: { label: 'VIP（首响15s）' },
};

interface StatusLook {
  label: string;
  tone: Tone;
  icon: LucideIcon;
}

export const SETTLEMENT_STATUS: Record<SettlementStatus, StatusLook> = {
  draft: { label: '草稿', tone: 'neutral', icon: FilePen },
  confirmed: { label: '已确认', tone: 'info', icon: BadgeCheck },
  invoiced: { label: '已开票', tone: 'warn', icon: ReceiptText },
  paid: { label: '已收款', tone: 'good', icon: CircleCheck },
};

/**
 * Follows the order in which the keys are written above, from draft to paid.
 */
export const SETTLEMENT_STATUSES = Object.keys(SETTLEMENT_STATUS) as SettlementStatus[];

/**
 * 'paid' has no entry, which ends the chain: looking it up gives undefined, though the type
 * doesn't say so.
 */
export const NEXT_SETTLEMENT_STATUS: Record<string, SettlementStatus> = {
  draft: 'confirmed',
  confirmed: 'invoiced',
  invoiced: 'paid',
};

/** A stored status that nobody knows shows as it is written. */
export const settlementLook = (status: string): StatusLook =>
  lookUp(SETTLEMENT_STATUS, status) ?? { ...SETTLEMENT_STATUS.draft, label: status };
