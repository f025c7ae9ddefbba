/*
 * Checks two promises of the investment routes through a signed-in test service: that an exported
 * backtest agrees with the one on screen, and that a replay changes no stored position.
 */
import { expect, test } from 'vitest';
import { testService } from '#local-service/core/testing.ts';
import { copiedText } from '#main/support/pdf/testing/copied-text.ts';

const signIn = testService();

test('each tier of a backtest has its own result, and the PDF holds what the verdict rests on', async () => {
  const { call, post } = signIn();
  const body = { ticker: 'QLSM', start_date: '2025-01-01', end_date: '2025-12-31' };
  const address = '/api/invest/strategy/backtest/compare';
  type Tier = Record<string, number>;
  const { verdict, dynamic, tiers } = await post<{ verdict: string; dynamic: Tier; tiers: Tier[] }>(
    address,
    body,
  );
  const rows = [dynamic, ...tiers];
  // A set drops equal values, so two tiers with the same return would make it smaller than the row
  // count.
  expect(new Set(rows.map((row) => row['total_return_pct'])).size).toBe(rows.length);

  const pdf = await call('POST', `${address}/export-pdf`, body);
  const text = await copiedText(new Uint8Array(await pdf.arrayBuffer()));
  expect(text).toContain(verdict);
  // Drawdown is a fraction here despite its name: 0.1235 becomes 123.5, rounds to 124 and prints
  // as 12.4%. The tiny addend lifts halves that floating point puts just below.
  for (const { sharpe_ratio, profit_factor, max_drawdown_pct } of rows) {
    expect(text).toContain(sharpe_ratio!.toFixed(2));
    expect(text).toContain(profit_factor!.toFixed(2));
    // Halves go up, as on the screen.
    expect(text).toContain(`${(Math.round(max_drawdown_pct! * 1000 + 1e-6) / 10).toFixed(1)}%`);
  }
});

test('a replay shows another course, and leaves the positions as they are', async () => {
  const { get, post } = signIn();
  const address = '/api/invest/four-pillar/paper-loop';
  const before = await get(address);
  const { loops } = await post<{ loops: { marks: object[] }[] }>(
    `${address}/history-backfill/a-share`,
    { days: 60 },
  );
  // Two of the seeded positions are A-shares, hence two loops.
  expect(loops.map(({ marks }) => marks.length)).toEqual([60, 60]);
  expect(await get(address)).toEqual(before);
});
