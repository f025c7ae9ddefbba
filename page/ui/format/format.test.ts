import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import * as format from './index.ts';

afterEach(() => vi.useRealTimers());

test.each([
  [12.5, 12.5],
  ['12.5 元', 12.5],
  ['3.5kg', 3.5],
  ['-40%', -40],
  ['约 3 天', 7],
  ['', 7],
  [Infinity, 7],
  ['Infinity', 7],
  [null, 7],
  [true, 7],
])('%j counts as the number %j', (value, number) => {
  expect(format.toNumber(value, 7)).toBe(number);
});

const { formatChartAxisAmount, formatDurationSeconds, formatFixedOrDash, formatSignedPercent } =
  format;

test.each([
  [format.formatYuan(1_284_300), '¥1,284,300'],
  [format.formatYuan('没有'), '¥0'],
  [format.formatFixed('2.345 万', 2), '2.35'],
  [formatFixedOrDash('', 1), '—'],
  [formatFixedOrDash(0, 1), '0.0'],
  [formatSignedPercent(3.24), '+3.2%'],
  [formatSignedPercent(-1), '-1.0%'],
  [formatSignedPercent(undefined), '—'],
  [formatDurationSeconds(59), '59 秒'],
  [formatDurationSeconds(60), '1 分钟'],
  [formatDurationSeconds(3599), '60 分钟'],
  [formatDurationSeconds('3600'), '1.0 小时'],
  [formatChartAxisAmount(25_000), '3万'],
  [formatChartAxisAmount(9999), '10k'],
  [formatChartAxisAmount(-20_000), '-20k'],
  [format.formatBytes(1023), '1023 B'],
  [
    format.holdClauses('从 α 到 60-80% 人力 — 法律 财税').replaceAll(/\u{A0}|\u{2060}/gu, '_'),
    '从_α_到_60-_80%_人力_— 法律 财税',
  ],
  [format.formatBytes(1_572_864), '1.5 MB'],
  [format.formatBytes(5 * 1024 ** 4), '5120.0 GB'],
  [format.formatBytes(NaN), '0 B'],
  [format.cronText('30 9 * * 1-5'), '工作日 09:30'],
  [format.cronText('0 9 1 1,4,7,10 *'), '每年 1、4、7、10 月 1 日 09:00'],
  [format.cronText('5 9,18 * * 1,3'), '每周一、三 09:05、18:05'],
  [format.cronText('0 9 1 * 1'), '定时表达式 0 9 1 * 1'],
  [format.mailAddress('li@cliеnt.cn'), 'li@xn--clint-1we.cn'],
  [format.mailAddress('王芳@公司.cn'), '王芳@公司.cn'],
  [format.cronText('@daily'), '定时表达式 @daily'],
  [format.cronText('0 */5 9 * * * 2030'), '一小时多次（定时表达式 0 */5 9 * * * 2030）'],
])('%s', (text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  ['2026-03-15T12:00:30', '刚刚'],
  ['2026-03-15T11:58:30', '2分钟前'],
  ['2026-03-14T13:00:00', '23小时前'],
  ['2026-03-14T11:00:00', '2026/3/14'],
  ['gestern', '—'],
  [null, '—'],
])('%s is %s', (time, text) => {
  vi.useFakeTimers({ now: new Date('2026-03-15T12:00:00') });
  expect(format.formatRelativeTime(time && new Date(time))).toBe(text);
});

test.each([
  '2026-03-15T01:05:00',
  '2026-03-15 01:05:00',
  '2026-03-15T01:05:00.123456',
  '2026-03-15T01:05Z',
  '2026-03-15T09:05:00.000+08:00',
])('%s is five past one, UTC', (time) => {
  expect(new Date(format.parseTime(time)).toISOString()).toMatch(/^2026-03-15T01:05:00/);
});

test('midnight is the hour 00', () => {
  expect(format.formatShortDateTime(new Date('2026-03-05T00:07:00'))).toBe('03/05 00:07');
});

test.each([
  [1.005, '¥1.01'],
  [-1234.565, '-¥1,234.57'],
  [-0.004, '¥0.00'],
  [8.345 * 100, '¥834.50'],
  [null, '¥0.00'],
])('%s yuan are %s: half a cent goes up as on paper', (amount, text) => {
  expect(format.formatYuanCents(amount)).toBe(text);
});

test('days are those of the local calendar', () => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
  vi.setSystemTime('2026-02-28T17:00:00Z');
  expect(format.today()).toBe('2026-03-01');
  const days = ['2026-03-01', '2026-02-28', '2026-03-01T16:30:00Z', '不详'];
  expect(days.map(format.daysUntil)).toEqual([0, -1, 1, undefined]);
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

test('a time is told by the clock of the place where the machine is now', () => {
  onTestFinished(() => void vi.unstubAllEnvs());
  vi.stubEnv('TZ', 'Asia/Shanghai');
  expect(format.formatClockTime('2026-03-15T04:00:00Z')).toBe('12:00');
  vi.stubEnv('TZ', 'America/New_York');
  expect(format.formatClockTime('2026-03-15T04:00:00Z')).toBe('00:00');
});
