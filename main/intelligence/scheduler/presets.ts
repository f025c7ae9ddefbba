/*
 * Offers a fixed list of ready-made cron schedules, turned from tuples into new objects at each
 * call.
 */
import type { CronPreset } from '#bridge/records/scheduler.ts';

/**
 * The fields are minute, hour, day of month, month and weekday: `0 17 * * 5` is Friday at 17:00.
 */
const PRESETS: [id: string, label: string, cronExpr: string, description: string][] = [
  ['weekday_9am', '工作日早 9 点', '0 9 * * 1-5', '周一到周五每天 9:00'],
  ['monday_9am', '每周一早 9 点', '0 9 * * 1', '每周一 9:00'],
  ['friday_5pm', '每周五下午 5 点', '0 17 * * 5', '每周五 17:00'],
  ['daily_9am', '每天早 9 点', '0 9 * * *', '每天 9:00'],
  ['monthly_1st', '每月 1 号早 9 点', '0 9 1 * *', '每月 1 号 9:00'],
  ['monthly_15th', '每月 15 号早 9 点', '0 9 15 * *', '每月 15 号 9:00'],
  ['quarterly', '每季度首日早 9 点', '0 9 1 1,4,7,10 *', '1/4/7/10 月 1 号 9:00'],
  ['every_30min', '每 30 分钟', '*/30 * * * *', '每隔 30 分钟'],
  ['every_hour', '每小时', '0 * * * *', '每小时整点'],
];

export const getCronPresets = (): CronPreset[] =>
  PRESETS.map(([id, label, cronExpr, description]) => ({ id, label, cronExpr, description }));
