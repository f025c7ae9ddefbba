/*
 * Holds the date rules to fixed moments: each maker is given its own "now", and its rows are
 * flattened into short strings, so that order, date, day count and urgency are compared together.
 * Times written without a zone are read as local time, as are the calendar fields that the makers
 * use.
 */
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

// The due day counts as 0 until 23:59, and a minute later the row moves on to its next date. On 10
// April all three are 5 days off, but only the quarterly one is urgent, its limit being 5 and not
// 3. Equal counts keep the order of the table.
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

test('Hong Kong returns are due a month after their issue, a registration on its own day', () => {
  const rows = (now: string) =>
    hkTaxDeadlines(new Date(now)).map(
      ({ name, date, daysLeft, urgent }) =>
        `${/BIR\d+|商業/.exec(name!)![0]} ${date} ${daysLeft}${urgent ? '!' : ''}`,
    );
  // From 17 April to 1 May is 14 days, just within the limit. The registration has no count, hence
  // "undefined".
  expect(rows('2026-04-17T12:00')).toEqual([
    'BIR51 2026年5月1日 14!',
    'BIR56 2026年5月1日 14!',
    'BIR60 2026年6月2日 46',
    'BIR60 2026年7月2日 76',
    '商業 按各客戶證書上的屆滿日 undefined',
  ]);
  // On paper it's too late, electronically it isn't.
  expect(rows('2026-06-03T09:00')[0]).toBe('BIR60 2026年7月2日 29');
});

// A bare date is read as midnight UTC, which may be the day before in local time; the expected
// months hold either way.
test.each([
  ['2026-03-23', '3月'],
  ['2026-03-27', '3月'],
  ['2026-12-28', '12月'],
  ['2027-01-05', '12月'],
])('the wages that are due five days after %s are those of %s', (now, month) => {
  const wages = laborDispatchDemoDeadlines(new Date(now)).find(({ type }) => type === 'settlement');
  expect(wages?.name).toBe(`${month}薪资结算截止`);
});

// Only the law firm's list is sorted; the others keep their written order. The wages are urgent at
// 5 days because their row says so itself.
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
