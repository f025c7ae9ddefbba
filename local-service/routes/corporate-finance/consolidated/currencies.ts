import { consolidate, type Entity } from './statements.ts';

/** Yuan for one unit. They are examples, and the statements say so. */
const RATES = new Map([
  ['USD', 7.2],
  ['HKD', 0.92],
]);

/** In whole units, and without a difference that only rounding would make. */
function converted(entity: Entity, rate: number): Entity {
  const convert = (wan: number) => Math.round((wan * 10_000) / rate) / 10_000;
  const { total_assets: assets, total_liabilities: debts, equity } = entity.balance_sheet;
  const { revenue, net_profit } = entity.income_statement;
  return {
    ...entity,
    balance_sheet: {
      total_assets: convert(assets),
      total_liabilities: convert(debts),
      equity: convert(assets) - convert(debts) - convert(assets - debts - equity),
    },
    income_statement: { revenue: convert(revenue), net_profit: convert(net_profit) },
  };
}

/** Entities report in yuan; the statements are in the project's currency, and in whole units, as they are printed. */
export function consolidateIn(currency: string, entities: Entity[]) {
  const rate = RATES.get(currency);
  const statements = consolidate(entities.map((entity) => converted(entity, rate ?? 1)));
  if (!rate) return statements;
  const exchange_rate = `1 ${currency} = ${rate} CNY（演示汇率）`;
  return {
    consolidated_bs: { ...statements.consolidated_bs, exchange_rate },
    consolidated_pl: { ...statements.consolidated_pl, exchange_rate },
  };
}
