import { expect, test } from 'vitest';
import {
  financeTaxDeadlines,
  hkTaxDeadlines,
  investDemoEvents,
  laborDispatchDemoDeadlines,
  lawFirmDemoDeadlines,
  type DeadlineItem,
} from './deadlines.ts';

/** The first two characters of a name tell the rows apart; "!" marks an urgent one. */
const brief = (items: DeadlineItem[]) =>
  items
    .map((row) => `${row.name!.slice(0, 2)} ${row.date} ${row.daysLeft}${row.urgent ? '!' : ''}`)
    .join(', ');

test.each([
  ['2026-03-14T10:00', '稅務 3月15日 1!, 个税 3月15日 1!, 企业 4月15日 32'],
  ['2026-03-15T23:59', '稅務 3月15日 0!, 个税 3月15日 0!, 企业 4月15日 31'],
  ['2026-03-16T00:00', '稅務 4月15日 30, 企业 4月15日 30, 个税 4月15日 30'],
  ['2026-04-10T09:00', '稅務 4月15日 5, 企业 4月15日 5!, 个税 4月15日 5'],
  ['2026-04-16T09:00', '稅務 5月15日 29, 个税 5月15日 29, 企业 7月15日 90'],
  ['2026-12-20T09:00', '稅務 1月15日 26, 企业 1月15日 26, 个税 1月15日 26'],
])('mainland filings on %s', (now, expected) => {
  expect(brief(financeTaxDeadlines(new Date(now)))).toBe(expected);
});

test.each([
  [
    '2026-03-17T12:00',
    '商業 2026年3月31日 14!, 利得 2026年4月1日 15, 僱主 2026年5月1日 45, 個別 2026年7月2日 107',
  ],
  [
    '2026-04-01T09:00',
    '利得 2026年4月1日 0!, 僱主 2026年5月1日 30, 個別 2026年7月2日 92, 商業 2027年3月31日 364',
  ],
])('Hong Kong returns on %s', (now, expected) => {
  expect(brief(hkTaxDeadlines(new Date(now)))).toBe(expected);
});

test.each([
  ['2026-03-23', '3月'],
  ['2026-03-27', '3月'],
  ['2026-12-28', '12月'],
  ['2027-01-05', '12月'],
])('the wages that are due five days after %s are those of %s', (now, month) => {
  const wages = laborDispatchDemoDeadlines(new Date(now)).find(({ type }) => type === 'settlement');
  expect(wages?.name).toBe(`${month}薪资结算截止`);
});

test.each([
  [lawFirmDemoDeadlines, '2026-01-30T12:00', '2月1日 2!, 2月2日 3!, 2月6日 7, 2月15日 16'],
  [
    laborDispatchDemoDeadlines,
    '2026-12-28T12:00',
    '12月31日 3!, 1月2日 5!, 1月4日 7, 1月15日 18, 1月20日 23',
  ],
  [investDemoEvents, '2026-12-31T12:00', '1月2日 2!, 1月1日 1!, 1月5日 5, 1月8日 8, 1月1日 1!'],
])('demonstration dates and the days until them (%#)', (make, now, expected) => {
  const rows = make(new Date(now)).map(
    ({ date, daysLeft, urgent }) => `${date} ${daysLeft}${urgent ? '!' : ''}`,
  );
  expect(rows.join(', ')).toBe(expected);
});
