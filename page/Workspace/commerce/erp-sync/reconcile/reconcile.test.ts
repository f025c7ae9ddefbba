/*
 * Checks how differences become a status and a list of rules, by running whole reconciliations of
 * one settlement with the default rules.
 */
import { expect, test } from 'vitest';
import { reconcileSettlements } from './reconcile.ts';
import { reconRuleDefaults } from './rules.ts';

/**
 * Taken by position, so the first three defaults must keep their order.
 */
const [GMV, COMMISSION, ALERT] = reconRuleDefaults.map(({ name }) => name);

/**
 * Both arrays hold GMV first, then commission. The key has to be spelled as sumKey builds it, or
 * the sums are not found and the result is empty.
 */
function compare(ours: number[], theirs: (number | null)[], brandName = '青禾') {
  const settlement = { id: '1', brandName, month: '2024-03', gmv: ours[0]!, totalAmount: ours[1]! };
  const sums = { gmv: theirs[0]!, commission: theirs[1]!, refunds: 0 };
  return reconcileSettlements(
    [settlement],
    new Map([[`${brandName}|2024-03`, sums]]),
    reconRuleDefaults,
  );
}

// In the second row 0.5% of 100000 allows 500, so 400 passes, while a commission off by 300
// exceeds 100. In the third, 6000 is above 5000, and the alert outranks the commission that
// agrees. With a GMV of 0 the base is 1, which allows 0.005.
test.each([
  [[100_000, 8000], [100_000, 8000], 'matched', [GMV, COMMISSION]],
  [[100_000, 8000], [100_400, 8300], 'within_tolerance', [GMV]],
  [[100_000, 8000], [106_000, 8000], 'alert', [COMMISSION, ALERT]],
  [[0, 0], [0.004, 200], 'within_tolerance', [GMV]],
  // Exactly on a limit, where doubles are a little above it
  [[1002, 0], [1007.01, 200], 'within_tolerance', [GMV]],
  [[1000, 28.02], [2000, 128.02], 'within_tolerance', [COMMISSION]],
  [[1000, 3192.03], [2000, 8192.03], 'diff', []],
  // A cent beyond
  [[1002, 28.02], [1007.02, 128.03], 'diff', []],
  // What the orders don't tell agrees with nothing
  [[1000, 0], [1000, null], 'open', [GMV]],
  [[1000, 40], [null, 40], 'open', [COMMISSION]],
  [[1000, 0], [2000, null], 'diff', []],
  [[1000, 0], [9000, null], 'alert', [ALERT]],
  // A negative GMV doesn't make every difference small
  [[-1000, 0], [500, 200], 'diff', []],
])('ours %j against theirs %j is %s', (ours, theirs, status, triggeredRules) => {
  expect(compare(ours, theirs)).toMatchObject([{ status, triggeredRules }]);
});

test('orders without a brand are not held against the settlement of a removed brand', () => {
  // Both sides share the key "|2024-03", so the sums are found and it is the check for an empty
  // brand name that drops the result.
  expect(compare([1000, 40], [5, 0], '')).toEqual([]);
});
