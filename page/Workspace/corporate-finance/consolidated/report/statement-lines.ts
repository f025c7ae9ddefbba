import { formatLocaleNumber, lookUp, roundTo } from '#page/ui/format/index.ts';
import type { ConsolidationProject, Statement } from '../api.ts';

const CURRENCY_SIGNS = { CNY: '¥', USD: 'US$', HKD: 'HK$' };

/** ¥1,234,568, HK$-1,235; any other currency by its code. A line that holds words shows them. */
export function formatStatementAmount(value: unknown, currency: string): string {
  if (typeof value !== 'number' && typeof value !== 'string') return '—';
  const amount = Number(value);
  if (!Number.isFinite(amount)) return String(value);
  const sign = lookUp(CURRENCY_SIGNS, currency || 'CNY') ?? `${currency} `;
  return sign + formatLocaleNumber(roundTo(amount));
}

/** Total Assets, from total_assets. */
export const lineTitle = (key: string): string =>
  key.replaceAll('_', ' ').replace(/\b[a-z]/g, (letter) => letter.toUpperCase());

export const isTotalLine = (key: string): boolean =>
  /^total_|_total$|^net_profit$|[合总]计$/.test(key);

/** What a Chinese statement calls the usual lines. The service may send any others. */
export const LINE_NAMES = {
  combined_assets: '各主体资产汇总',
  investment_elimination: '长期股权投资抵销',
  associates_adjustment: '联营企业投资的权益法调整',
  elimination_note: '投资抵销',
  associates_note: '联营企业',
  not_eliminated: '未抵销事项',
  total_assets: '资产总计',
  total_liabilities: '负债合计',
  parent_equity: '归属于母公司所有者权益',
  minority_interest: '少数股东权益',
  equity: '所有者权益',
  total_equity: '所有者权益合计',
  total_liabilities_and_equity: '负债和所有者权益总计',
  unreconciled_difference: '未平衡差额',
  revenue: '营业收入',
  costs_and_expenses: '成本、费用及税金',
  share_of_associates: '对联营企业的投资收益',
  net_profit: '净利润',
  parent_net_profit: '归属于母公司所有者的净利润',
  minority_net_profit: '少数股东损益',
  exchange_rate: '折算汇率',
};

export const lineName = (key: string): string => lookUp(LINE_NAMES, key) ?? lineTitle(key);

/** Longer texts stand below the lines; a word such as 不适用 stands for an amount. */
const LONGEST_WORD = 8;

/** What a statement says in sentences: what its lines rest on. */
export const notesOf = (statement: Statement): Record<string, string> =>
  Object.fromEntries(
    Object.entries(statement).filter(
      (entry): entry is [string, string] =>
        typeof entry[1] === 'string' &&
        entry[1].length > LONGEST_WORD &&
        Number.isNaN(Number(entry[1])),
    ),
  );

export const STATEMENTS = [
  ['consolidated_bs', '合并资产负债表'],
  ['consolidated_pl', '合并利润表'],
] as const;

/** Entities are entered in yuan: a statement without a rate is in yuan too, whatever the project reports in. */
export const currencyOf = (
  project: ConsolidationProject,
  statement: (typeof STATEMENTS)[number][0],
): string => (project[statement]?.['exchange_rate'] ? project.reporting_currency : 'CNY');
