/*
 * Pins down the arithmetic of the consolidation: one group worked out by hand, odd cases at the
 * limits, 500 generated groups that must balance, input that doesn't balance, and rounding after
 * conversion. Entities are entered in 万元 and statements come out in units of the currency, hence
 * the factor of 10,000 between figures put in and figures expected.
 */
import { expect, test } from 'vitest';
import { consolidateIn } from './currencies.ts';
import { consolidate, type Entity } from './statements.ts';

/**
 * Figures go in the order assets, liabilities, equity, revenue, profit; those left out are 0.
 */
const entity = (
  entity_type: Entity['entity_type'],
  ownership_pct: number,
  [total_assets = 0, total_liabilities = 0, equity = 0, revenue = 0, net_profit = 0]: number[],
): Entity => ({
  id: '',
  entity_name: '',
  entity_code: '',
  entity_type,
  ownership_pct,
  reporting_currency: 'CNY',
  balance_sheet: { total_assets, total_liabilities, equity },
  income_statement: { revenue, net_profit },
});

// The associate's 999s must leave no trace in the combined lines: only its profit of 8 counts, at
// 25 %, as 20,000. Minority interest is 33.33 % of 9.1, or 30,330.
test('profit, assets and equity tell the same of subsidiaries and associates', () => {
  // By hand: 66.67 % of 6.1 and 25 % of 8 were the holdings' worth when the period began. Of the 3 and the 8 that were
  // earned since, 2.0001 and 2 are the parent's, on top of its own 60.2 and 10.
  const statements = consolidate([
    entity('parent', 100, [100.3, 40.1, 60.2, 80, 10]),
    entity('subsidiary', 66.67, [30, 20.9, 9.1, 20, 3]),
    entity('associate', 25, [999, 0, 999, 999, 8]),
  ]);
  const notes = { not_eliminated: expect.stringContaining('均未抵销') };
  expect(statements).toEqual({
    consolidated_bs: {
      combined_assets: 1_303_000,
      investment_elimination: -40_669,
      associates_adjustment: 20_000,
      total_assets: 1_282_331,
      total_liabilities: 610_000,
      parent_equity: 642_001,
      minority_interest: 30_330,
      total_equity: 672_331,
      total_liabilities_and_equity: 1_282_331,
      elimination_note: expect.stringContaining('假定'),
      associates_note: expect.stringContaining('权益法'),
      ...notes,
    },
    consolidated_pl: {
      revenue: 1_000_000,
      costs_and_expenses: -870_000,
      share_of_associates: 20_000,
      net_profit: 150_000,
      parent_net_profit: 140_001,
      minority_net_profit: 9999,
      ...notes,
    },
  });
});

// The parent has 100, 40 and 60 throughout. In the first case its equity is 60 - 18 = 42 and the
// minority's -12; with debts of 120 that makes 150, so nothing was eliminated. In the second, 300
// would have to go but the parent has only 100 in assets: 600 - 100 = 500.
test.each([
  // A subsidiary that owes more than it has, and one that is worth more than its parent owns.
  [
    'subsidiary',
    [50, 80, -30],
    60,
    { total_assets: 1_500_000, parent_equity: 420_000, minority_interest: -120_000 },
  ],
  [
    'subsidiary',
    [500, 200, 300],
    100,
    {
      total_assets: 5_000_000,
      parent_equity: 2_600_000,
      elimination_note: expect.stringContaining('只按母公司总资产抵销'),
    },
  ],
  // A loss of 200 takes the 150 that the associate was worth, of which 40 % are the group's.
  ['associate', [50, 100, -50, 0, -200], 40, { total_assets: 400_000, parent_equity: 0 }],
  // Its profit makes up for losses that nobody had counted.
  ['associate', [50, 100, -50, 0, 30], 40, { total_assets: 1_000_000, parent_equity: 600_000 }],
] as const)('an odd %s %j makes no odd group', (type, figures, holding, group) => {
  const { consolidated_bs: sheet } = consolidate([
    entity('parent', 100, [100, 40, 60]),
    entity(type, holding, [...figures]),
  ]);
  // Comparing with the expected assets also proves that both sides of the sheet agree.
  expect(sheet).toMatchObject({ ...group, total_liabilities_and_equity: group.total_assets });
  expect(sheet).not.toHaveProperty('unreconciled_difference');
});

test('any group balances, and its equity has grown by the profit that it reports', () => {
  // A fixed seed gives the same groups on each run, so a failure can be repeated. The products
  // stay well below 2^53 and are therefore exact.
  let seed = 7;
  const upTo = (most: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % (most + 1);
  };
  for (let round = 0; round < 500; round += 1) {
    const member = (type: Entity['entity_type'], largest: number) => {
      const [owes, profit] = [upTo(largest), upTo(largest) - largest / 2];
      // Worth something before and after the period
      const has = owes + largest + upTo(largest);
      // Equity is at least the largest amount and profit at most half of it either way, so equity
      // at the start of the period is positive too and none of the odd cases above arises.
      const figures = [has, owes, has - owes, upTo(largest), profit].map((wan) => wan / 100);
      return entity(type, type === 'parent' ? 100 : upTo(10_000) / 100, figures);
    };
    const parent = member('parent', 1_000_000);
    // Up to five others, each worth at most 125,000 at the start, come to 625,000. The parent has
    // at least 1,000,000 in assets, so their elimination is never cut short.
    const others = Array.from({ length: upTo(5) }, () =>
      member(upTo(1) === 0 ? 'subsidiary' : 'associate', 50_000),
    );
    const { consolidated_bs: sheet, consolidated_pl: income } = consolidate([parent, ...others]);
    // A line that is missing gives undefined, and the comparisons below then fail on NaN.
    const line = (lines: object, key: string) => (lines as Record<string, number>)[key]!;
    const grown = line(sheet, 'parent_equity') - parent.balance_sheet.equity * 10_000;
    const earned = line(income, 'parent_net_profit') - parent.income_statement.net_profit * 10_000;
    // What the others add to the parent's equity must equal what they add to its profit. Close is
    // enough, as the holdings are fractions.
    expect(grown).toBeCloseTo(earned, 4);
    expect(line(sheet, 'total_assets')).toBeCloseTo(
      line(sheet, 'total_liabilities') + line(sheet, 'total_equity'),
      4,
    );
    expect(sheet).not.toHaveProperty('unreconciled_difference');
  }
});

test('entered figures that do not balance show their difference', () => {
  // 10 in assets against 4 + 5 leaves 1, or 10,000 yuan. Without a parent there is nothing to
  // eliminate, so the assets stay whole.
  expect(consolidate([entity('subsidiary', 100, [10, 4, 5])]).consolidated_bs).toMatchObject({
    total_assets: 100_000,
    unreconciled_difference: 10_000,
  });
});

test.each([
  ['USD', 8, 4, { total_assets: 11_111, total_liabilities: 5556, total_equity: 5555 }],
  // To the cent, 12.34 less 3.72 yuan.
  ['CNY', 0.001234, 0.000372, { total_assets: 12, total_liabilities: 4, total_equity: 8 }],
])('%s statements balance in whole units, as they are printed', (currency, has, owes, expected) => {
  // 80,000 yuan at 7.2 are 11,111 dollars and 40,000 are 5556. Equity rounded by itself would be
  // 5556 as well, one too many; as the difference of the two it is 5555. In yuan, 8.62 would
  // likewise become 9 where 12 - 4 leaves 8.
  const sheet = consolidateIn(currency, [entity('parent', 100, [has, owes, has - owes])]);
  expect(sheet.consolidated_bs).toMatchObject(expected);
  expect(sheet.consolidated_bs).not.toHaveProperty('unreconciled_difference');
});
