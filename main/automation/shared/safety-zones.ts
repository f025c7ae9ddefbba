/*
 * Tells what automation may do in an application, looked up by its key. A row names only its zone;
 * the rights and the stated reason follow from that, so moving an application to another zone
 * changes both together.
 */
import type { AppSafetyProfile, SafetyZone, WriteCheck } from '#bridge/automation/ecommerce-cs.ts';
import { rowOf } from '../../support/values/row-of.ts';

// The platforms close the accounts of shops that send messages by machine: what the AI may do depends on the application.

const RIGHTS = {
  safe: { canRead: true, canWrite: true, writePolicy: 'ai_direct' },
  readonly: { canRead: true, canWrite: false, writePolicy: 'human_clipboard' },
  banned: { canRead: false, canWrite: false, writePolicy: 'forbidden' },
} as const;

const REASONS: Record<SafetyZone, string> = {
  safe: '安全区应用，AI 可直接操作',
  readonly: '只读区应用，请手动粘贴发送（防封号）',
  banned: '红线区应用，禁止任何自动化操作',
};

const app = (
  zone: SafetyZone,
  label: string,
  readMethod: AppSafetyProfile['readMethod'],
): AppSafetyProfile => ({ zone, label, readMethod, ...RIGHTS[zone] });

/**
 * A key missing here has no profile, and window checks that stop only on a profile without
 * canWrite let it pass. An application that must be kept off therefore needs a row.
 */
export const APP_SAFETY: Readonly<Record<string, AppSafetyProfile>> = {
  jushuitan: app('safe', '聚水潭 ERP', 'cdp'),
  wangdiantong: app('safe', '旺店通 ERP', 'cdp'),
  guanyiyun: app('safe', '管易云 ERP', 'cdp'),
  qianniu: app('readonly', '千牛工作台', 'accessibility'),
  wangwang: app('readonly', '阿里旺旺', 'accessibility'),
  feige: app('readonly', '抖店飞鸽', 'cdp'),
  pinduoduo_seller: app('readonly', '拼多多商家后台', 'cdp'),
  xiaohongshu_seller: app('readonly', '小红书商家后台', 'cdp'),
  wechat: app('banned', '微信', 'none'),
  wecom: app('banned', '企业微信', 'none'),
};

export const getAppSafety = (appKey: unknown): AppSafetyProfile | null =>
  rowOf(APP_SAFETY, appKey) ?? null;

export function checkWrite(appKey: unknown): WriteCheck {
  const profile = getAppSafety(appKey);
  // An unknown key is refused without zone or policy, whereas getAppSafety answers null and leaves
  // the decision to its caller.
  if (!profile) return { canWrite: false, reason: '未知应用' };
  const { canWrite, zone, writePolicy } = profile;
  return { canWrite, zone, writePolicy, reason: REASONS[zone] };
}
