/*
 * Defines a consolidation project and gives accounts a finished example to start from. The
 * example's statements come from the same consolidation as computed ones, so its status and its
 * figures agree from the start.
 */
import { accountRecords } from '#local-service/core/records.ts';
import { lastYear } from '../fields.ts';
import { consolidate, type Entity } from './statements.ts';

export interface Project {
  id: string;
  name: string;
  group_name: string;
  reporting_currency: string;
  reporting_standard: string;
  period_year: number;
  period_month: number | null;
  period_label: string;
  notes: string;
  /**
   * Returns to draft whenever the entities change.
   */
  status: 'draft' | 'computed';
  entities: Entity[];
  /**
   * Both are absent until the first compute. In a draft they may still be there, from the entities
   * of an earlier run.
   */
  consolidated_bs?: object;
  consolidated_pl?: object;
}

/** Name, code, type, holding; assets, liabilities, revenue and profit in 万元. */
const EXAMPLES = [
  ['远川控股集团有限公司', 'HQ', 'parent', 100, 86_400, 31_250, 42_800, 5160],
  ['远川精密制造有限公司', 'SUB01', 'subsidiary', 100, 23_750.5, 11_420.5, 31_600, 2874.6],
  ['远川供应链管理有限公司', 'SUB02', 'subsidiary', 70, 9680, 6135, 18_250, 642.8],
  ['澄江新材料股份有限公司', 'ASC01', 'associate', 30, 15_200, 7400, 12_900, 1085],
] as const;

function example(): Project {
  // Equity is derived, 86,400 - 31,250 = 55,150 for the parent, so the example balances.
  const entities = EXAMPLES.map(([name, code, type, holding, assets, debts, revenue, profit]) => ({
    id: `entity_${code}`,
    entity_name: name,
    entity_code: code,
    entity_type: type,
    ownership_pct: holding,
    reporting_currency: 'CNY',
    balance_sheet: { total_assets: assets, total_liabilities: debts, equity: assets - debts },
    income_statement: { revenue, net_profit: profit },
  }));
  return {
    id: 'group_demo',
    name: `${lastYear()}年度集团合并报表（演示）`,
    group_name: '远川控股集团',
    reporting_currency: 'CNY',
    reporting_standard: 'CAS',
    period_year: lastYear(),
    period_month: null,
    period_label: `${lastYear()}年度`,
    notes: '演示数据',
    status: 'computed',
    entities,
    ...consolidate(entities),
  };
}

export const projects = accountRecords<Project>('consolidation-projects', {
  key: 'id',
  missing: '合并报表项目不存在',
  // A function, so each call builds fresh objects; projects are changed in place by the routes.
  seed: () => [example()],
});
