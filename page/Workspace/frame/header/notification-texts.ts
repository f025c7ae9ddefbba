/*
 * Words and icons for notification rows. The tables are keyed by the type and channel of an item;
 * `desktop` is in both because the store gives that value to local notices. Callers must handle a
 * key that is missing.
 */
import { AlarmClock, Database, Mail, MessageSquare, type LucideIcon } from 'lucide-react';
import { parseTime } from '#page/ui/format/index.ts';

export const NOTIFICATION_TYPE_LABELS: Record<string, string> = {
  contract_sent: '合同发送',
  contract_customer_signed: '客户签约',
  contract_counter_signed: '我方签章',
  contract_activated: '合同生效',
  contract_expiring: '合同到期',
  contract_sign_reminder: '签约提醒',
  subaccount_created: '子账户创建',
  subaccount_role_assigned: '角色分配',
  subaccount_deactivated: '账户停用',
  invoice_issued: '发票开具',
  desktop: '本机提醒',
};

export const NOTIFICATION_CHANNEL_ICONS: Record<string, LucideIcon> = {
  email: Mail,
  sms: MessageSquare,
  db: Database,
  desktop: AlarmClock,
};

/** 刚刚, 5 分钟前, 3 小时前, 2 天前; empty for what is no time. */
export function notificationAge(createdAt: string): string {
  const minutes = (Date.now() - parseTime(createdAt)) / 60_000;
  // NaN fails every comparison below, so without this line the result would be "NaN 天前".
  if (Number.isNaN(minutes)) return '';
  // Also catches times slightly ahead of this clock, whose age is negative. Further down, 90
  // minutes give 1 hour and 1500 give 1 day.
  if (minutes < 1) return '刚刚';
  if (minutes < 60) return `${Math.floor(minutes)} 分钟前`;
  if (minutes < 1440) return `${Math.floor(minutes / 60)} 小时前`;
  return `${Math.floor(minutes / 1440)} 天前`;
}
