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
 * What a holding was worth to the group when the period began: its share of the equity, without the period's profit.
 * A company that owes more than it has is worth nothing.
 */
const openingShare = (one: Entity) =>
  Math.max(
    0,
    groupShare(one, one.balance_sheet.equity) - groupShare(one, one.income_statement.net_profit),
  );

/** By the equity method. A loss takes no more than the investment, and no profit counts until losses are made up for. */
const associateProfit = (one: Entity) =>
  one.balance_sheet.equity < 0
    ? 0 - openingShare(one)
    : groupShare(one, one.income_statement.net_profit);

const NOT_ELIMINATED = '集团内部的销售、往来款项、股利和未实现利润没有录入，均未抵销';

/**
 * Both statements, in yuan. Subsidiaries are taken in full, associates by the equity method. What the parent's own
 * balance sheet holds of them isn't entered: it is taken to be their worth when the period began, so that the
 * period's profit is in the assets and the equity too.
 */
export function consolidate(entities: Entity[]) {
  const ofType = (type: Entity['entity_type']) =>
    entities.filter((one) => one.entity_type === type);
  const [parents, subsidiaries, associates] = [
    ofType('parent'),
    ofType('subsidiary'),
    ofType('associate'),
  ];
  const members = [...parents, ...subsidiaries];
  const minority = (of: (entity: Entity) => number) =>
    sum(subsidiaries, (one) => cents(of(one)) - groupShare(one, of(one)));

  const combined = sum(members, (one) => cents(one.balance_sheet.total_assets));
  const liabilities = sum(members, (one) => cents(one.balance_sheet.total_liabilities));
  const invested = sum(subsidiaries, openingShare);
  // Never more than the parent has.
  const eliminated = Math.min(
    invested,
    sum(parents, (one) => Math.max(0, cents(one.balance_sheet.total_assets))),
  );
  const fromAssociates = sum(associates, associateProfit);
  const assets = combined - eliminated + fromAssociates;
  const equity =
    sum(members, (one) => cents(one.balance_sheet.equity)) - eliminated + fromAssociates;
  const minorityEquity = minority((one) => one.balance_sheet.equity);
  const difference = assets - liabilities - equity;

  const revenue = sum(members, (one) => cents(one.income_statement.revenue));
  const ownProfit = sum(members, (one) => cents(one.income_statement.net_profit));
  const profit = ownProfit + fromAssociates;
  const minorityProfit = minority((one) => one.income_statement.net_profit);

  const notes = entities.length > 1 && { not_eliminated: NOT_ELIMINATED };
  return {
    consolidated_bs: {
      ...inYuan({
        combined_assets: combined,
        investment_elimination: 0 - eliminated,
        ...(associates.length > 0 && { associates_adjustment: fromAssociates }),
        total_assets: assets,
        total_liabilities: liabilities,
        parent_equity: equity - minorityEquity,
        minority_interest: minorityEquity,
        total_equity: equity,
        total_liabilities_and_equity: liabilities + equity,
        ...(difference !== 0 && { unreconciled_difference: difference }),
      }),
      ...(parents.length > 0 &&
        subsidiaries.length > 0 && {
          elimination_note:
            eliminated === invested
              ? '对子公司的投资额没有录入，假定等于期初应占的子公司权益'
              : '对子公司的投资额没有录入，期初应占的子公司权益超过母公司总资产，只按母公司总资产抵销',
        }),
      ...(associates.length > 0 && {
        associates_note: '假定单体报表未含联营企业的本期损益，按权益法计入资产和权益',
      }),
      ...notes,
    },
    consolidated_pl: {
      ...inYuan({
        revenue,
        costs_and_expenses: ownProfit - revenue,
        share_of_associates: fromAssociates,
        net_profit: profit,
        parent_net_profit: profit - minorityProfit,
        minority_net_profit: minorityProfit,
      }),
      ...notes,
    },
  };
}
