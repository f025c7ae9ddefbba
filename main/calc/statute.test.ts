/*
 * Runs the statute calculator on fixed dates and checks the end day, the days left with their
 * status, the note and the refusals. The time zone is stubbed before each test and restored after
 * it, and the helper passes its own moment as now, so neither the machine's clock nor its zone
 * matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { handleCalcStatute } from './statute.ts';

beforeEach(() => {
  vi.stubEnv('TZ', 'Asia/Shanghai');
});
afterEach(() => {
  vi.unstubAllEnvs();
});

const statute = (type: string, start: string, now = '2026-12-26T12:00') =>
  handleCalcStatute(['--case-type', type, '--start-date', start], new Date(`${now}:00+08:00`));

// February 29 survives only when the end year is a leap year: 2044 has the day, 2025 and 2027
// don't.
test.each([
  ['general', '2026-03-01', '2029-03-01'],
  ['special_1y', '2024-02-29', '2025-02-28'],
  ['general', '2024-02-29', '2027-02-28'],
  ['longest', '2024-02-29', '2044-02-29'],
  ['labor', '2023-02-28', '2024-02-28'],
  ['product_defect', '2025-12-31', '2027-12-31'],
])('%s from %s ends on %s', (type, start, expire_date) => {
  expect(statute(type, start)).toMatchObject({ start_date: start, expire_date });
});

// labor runs for one year, so these starts end one day before the fixed today up to 31 days after
// it, on both sides of each status edge.
test.each([
  ['2025-12-25', -1, '已过期'],
  ['2025-12-26', 0, '即将到期（≤30天）'],
  ['2026-01-25', 30, '即将到期（≤30天）'],
  ['2026-01-26', 31, '有效'],
])('a year from %s: %d days left, %s', (start, remaining_days, status) => {
  // Early in the morning the day in London is still the one before.
  for (const now of ['2026-12-26T00:01', '2026-12-26T23:59']) {
    expect(statute('labor', start, now)).toMatchObject({
      today: '2026-12-26',
      remaining_days,
      status,
      expired: remaining_days < 0,
    });
  }
});

test('only the 20-year period is not said to restart', () => {
  expect(statute('general', '2026-01-01')).toHaveProperty(
    'note',
    expect.stringContaining('重新起算'),
  );
  expect(JSON.stringify(statute('longest', '2026-01-01'))).not.toContain('重新起算');
});

test('an unknown case type is refused, an unreadable date fails', () => {
  expect(statute('injury', '2026-01-01')).toEqual({
    error:
      '不支持的案件类型: injury，可选: general, special_1y, labor, body_injury, product_defect, environmental, longest',
  });
  // 2026-02-30 has the right shape but is no calendar day; the other three fail the pattern.
  for (const date of ['', '2026-02-30', '2026/01/01', '26-1-1']) {
    expect(() => statute('general', date)).toThrow('起算日期无效');
  }
});
