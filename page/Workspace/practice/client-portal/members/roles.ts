/*
 * Maps each member role to its label, tone and icon, and lists the roles that the add form offers.
 */
import { Crown, Eye, Shield, User, UserRound, type LucideIcon } from 'lucide-react';
import type { Hue } from '#page/ui/look/tone.ts';
import type { ChannelMember } from '../data/records.ts';

/**
 * The Record type makes the compiler demand an entry for each role, which is why ChannelMemberRow
 * can read from it without a check. A new role needs its badge here first.
 */
export const MEMBER_ROLE_BADGES: Record<
  ChannelMember['role'],
  { label: string; tone: Hue; icon: LucideIcon }
> = {
  owner: { label: '创建者', tone: 'warn', icon: Crown },
  admin: { label: '管理员', tone: 'violet', icon: Shield },
  member: { label: '成员', tone: 'neutral', icon: User },
  viewer: { label: '观察员', tone: 'neutral', icon: Eye },
  client: { label: '客户', tone: 'info', icon: UserRound },
};

/** The owner is who made the channel, and clients come through the link. */
export const OFFERED_ROLES = [
  { value: 'admin', label: '管理员 — 可管理成员和消息' },
  { value: 'member', label: '成员 — 可发消息和文件' },
  { value: 'viewer', label: '观察员 — 只读旁听' },
] as const;
