/** Figures are in 万元. */
export interface Entity {
  id: string;
  entity_name: string;
  entity_code: string;
  entity_type: 'parent' | 'subsidiary' | 'associate';
  ownership_pct: number;
  reporting_currency: string;
  balance_sheet: { total_assets: number; total_liabilities: number; equity: number };
  income_statement: { revenue: number; net_profit: number };
}

/** Sums are made in 分, where they are exact. */
const cents = (wan: number) => Math.round(wan * 1_000_000);

/** The group's part of an amount, in whole yuan, so that the printed lines add up. */
const groupShare = ({ ownership_pct }: Entity, wan: number) =>
  ownership_pct === 100 ? cents(wan) : Math.round((cents(wan) * ownership_pct) / 10_000) * 100;

const sum = (entities: Entity[], of: (entity: Entity) => number) =>
  entities.reduce((total, entity) => total + of(entity), 0);

const inYuan = (lines: Record<string, number>) =>
  Object.fromEntries(Object.entries(lines).map(([key, amount]) => [key, amount / 100]));

/**
 * What the parent's own balance sheet holds of its subsidiaries isn't entered. It is taken to be the group's share of
 * their equity, which is worth nothing where they owe more than they have, and never more than the parent's assets.
 */
function investmentOf(parents: Entity[], subsidiaries: Entity[]): number {
  const shares = sum(subsidiaries, (one) => Math.max(0, groupShare(one, one.balance_sheet.equity)));
  return Math.min(
    shares,
    sum(parents, (one) => Math.max(0, cents(one.balance_sheet.total_assets))),
  );
}

/**
 * Both statements, in yuan. Subsidiaries are taken in full, associates with the group's share of their profit.
 * No trade within the group is known.
 */
export function consolidate(entities: Entity[]) {
  const ofType = (type: Entity['entity_type']) =>
    entities.filter((one) => one.entity_type === type);
  const [parents, subsidiaries] = [ofType('parent'), ofType('subsidiary')];
  const members = [...parents, ...subsidiaries];
  const minority = (of: (entity: Entity) => number) =>
    sum(subsidiaries, (one) => cents(of(one)) - groupShare(one, of(one)));

  const combined = sum(members, (one) => cents(one.balance_sheet.total_assets));
  const liabilities = sum(members, (one) => cents(one.balance_sheet.total_liabilities));
  const eliminated = investmentOf(parents, subsidiaries);
  const assets = combined - eliminated;
  const equity = sum(members, (one) => cents(one.balance_sheet.equity)) - eliminated;
  const minorityEquity = minority((one) => one.balance_sheet.equity);
  const difference = assets - liabilities - equity;

  const revenue = sum(members, (one) => cents(one.income_statement.revenue));
  const ownProfit = sum(members, (one) => cents(one.income_statement.net_profit));
  const fromAssociates = sum(ofType('associate'), (one) =>
    groupShare(one, one.income_statement.net_profit),
  );
  const profit = ownProfit + fromAssociates;
  const minorityProfit = minority((one) => one.income_statement.net_profit);

  return {
    consolidated_bs: {
      ...inYuan({ combined_assets: combined, investment_elimination: 0 - eliminated }),
      ...(parents.length > 0 &&
        subsidiaries.length > 0 && { elimination_note: '投资额未录入，按子公司权益份额假定' }),
      ...inYuan({
        total_assets: assets,
        total_liabilities: liabilities,
        parent_equity: equity - minorityEquity,
        minority_interest: minorityEquity,
        total_equity: equity,
        total_liabilities_and_equity: liabilities + equity,
        ...(difference !== 0 && { unreconciled_difference: difference }),
      }),
    },
    consolidated_pl: inYuan({
      revenue,
      costs_and_expenses: ownProfit - revenue,
      share_of_associates: fromAssociates,
      net_profit: profit,
      parent_net_profit: profit - minorityProfit,
      minority_net_profit: minorityProfit,
    }),
  };
}
