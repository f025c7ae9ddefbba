/*
 * Checks that generateFileName uses local time: 16:30:09 UTC is half past midnight the next day in
 * Shanghai (+8), but 11:30 in New York (-5).
 */
import { afterEach, expect, test, vi } from 'vitest';
import { generateFileName } from './file-name.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

test.each([
  ['Asia/Shanghai', '报告_2026-03-05T00-30-09.xlsx'],
  ['America/New_York', '报告_2026-03-04T11-30-09.xlsx'],
])('a new file bears the date and time of %s', (zone, name) => {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date('2026-03-04T16:30:09Z') });
  expect(generateFileName('xlsx', '报告')).toBe(name);
});
