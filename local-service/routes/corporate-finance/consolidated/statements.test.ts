import { expect, test } from 'vitest';
import { consolidateIn } from './currencies.ts';
import { consolidate, type Entity } from './statements.ts';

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

test('holdings are eliminated, minorities shown, and associates bring only their profit', () => {
  const statements = consolidate([
    entity('parent', 100, [100.3, 40.1, 60.2, 80, 10]),
    entity('subsidiary', 66.67, [30, 20.9, 9.1, 20, 3]),
    entity('associate', 25, [999, 0, 999, 999, 8]),
  ]);
  expect(statements).toEqual({
    consolidated_bs: {
      combined_assets: 1_303_000,
      investment_elimination: -60_670,
      total_assets: 1_242_330,
      total_liabilities: 610_000,
      parent_equity: 602_000,
      minority_interest: 30_330,
      total_equity: 632_330,
      total_liabilities_and_equity: 1_242_330,
      elimination_note: expect.stringContaining('假定'),
    },
    consolidated_pl: {
      revenue: 1_000_000,
      costs_and_expenses: -870_000,
      share_of_associates: 20_000,
      net_profit: 150_000,
      parent_net_profit: 140_001,
      minority_net_profit: 9999,
    },
  });
});

test.each([
  // A subsidiary that owes more than it has, and one that is worth more than its parent owns.
  [
    [50, 80, -30],
    60,
    { total_assets: 1_500_000, parent_equity: 420_000, minority_interest: -120_000 },
  ],
  [[500, 200, 300], 100, { total_assets: 5_000_000, parent_equity: 2_600_000 }],
])('an odd subsidiary %j makes no odd group', (figures, holding, group) => {
  const { consolidated_bs: sheet } = consolidate([
    entity('parent', 100, [100, 40, 60]),
    entity('subsidiary', holding, figures),
  ]);
  expect(sheet).toMatchObject({ ...group, total_liabilities_and_equity: group.total_assets });
  expect(sheet).not.toHaveProperty('unreconciled_difference');
});

test('entered figures that do not balance show their difference', () => {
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
  const sheet = consolidateIn(currency, [entity('parent', 100, [has, owes, has - owes])]);
  expect(sheet.consolidated_bs).toMatchObject(expected);
  expect(sheet.consolidated_bs).not.toHaveProperty('unreconciled_difference');
});
