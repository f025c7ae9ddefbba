/**
 * Keeps the dashboards' shared wording in simplified and traditional Chinese, and picks a greeting
 * by the local hour.
 */
const simplified = {
  greetings: { morning: '早上好', afternoon: '下午好', evening: '晚上好' },
  remaining: (days: number, date: string) => `还剩 ${days} 天（${date}截止）`,
  urgent: '紧急',
  soon: '即将到期',
  unknown: '待核实',
  quickStart: '⚡ 快速开始',
};

/**
 * Typed after the simplified set, so that a text missing here fails to compile.
 */
const traditional: typeof simplified = {
  greetings: { morning: '早晨好', afternoon: '午安', evening: '晚上好' },
  remaining: (days, date) => `還剩 ${days} 天（${date}截止）`,
  urgent: '緊急',
  soon: '即將到期',
  unknown: '待核實',
  quickStart: '⚡ 快速開始',
};

export const TODAY_TEXTS = { simplified, traditional };
export type TodayTexts = typeof simplified;

/**
 * Noon already counts as afternoon and 18:00 as evening; from midnight on it is morning.
 */
export function greeting({ greetings } = simplified): string {
  const hour = new Date().getHours();
  if (hour < 12) return greetings.morning;
  return hour < 18 ? greetings.afternoon : greetings.evening;
}
