import { EXAMPLE, SIMPLIFIED, unmet, type Conditions } from '../examples.ts';
import { figureOf } from '../fields.ts';

/** Each board's first listing standard, as far as six figures can tell. Amounts are in 万元. */
export function assessBoards(body: Record<string, unknown>) {
  const last = figureOf(body['net_profit_last_year']);
  const before = figureOf(body['net_profit_prev_year']);
  const revenue = figureOf(body['revenue_last_year']);
  const value = figureOf(body['total_market_cap_estimate']);
  const profitable = last > 0 && before > 0;

  const boards: [board: string, label: string, conditions: Conditions][] = [
    [
      'main_board',
      '沪深主板',
      {
        最近两年净利润均为正: profitable,
        '最近一年净利润不低于 1 亿元': last >= 10_000,
        '最近一年营业收入不低于 5 亿元': revenue >= 50_000,
      },
    ],
    [
      'chinext',
      '创业板',
      {
        最近两年净利润均为正: profitable,
        '两年累计净利润不低于 1 亿元': last + before >= 10_000,
        '最近一年净利润不低于 6,000 万元': last >= 6000,
      },
    ],
    [
      'star_market',
      '科创板',
      {
        '预计市值不低于 10 亿元': value >= 100_000,
        '两年均盈利且累计不低于 5,000 万元，或最近一年盈利且营业收入不低于 1 亿元':
          (profitable && last + before >= 5000) || (last > 0 && revenue >= 10_000),
        '研发投入占比不低于 5%': figureOf(body['rd_ratio']) >= 5,
      },
    ],
    [
      'bse',
      '北交所',
      {
        '预计市值不低于 2 亿元': value >= 20_000,
        '两年净利润均不低于 1,500 万元，或最近一年不低于 2,500 万元':
          Math.min(last, before) >= 1500 || last >= 2500,
        '净资产不低于 5,000 万元': figureOf(body['net_assets']) >= 5000,
      },
    ],
  ];

  const results = boards.map(([board, board_label, conditions]) => {
    const open = unmet(conditions);
    return {
      board,
      board_label,
      eligible: open.length === 0,
      met_conditions: Object.keys(conditions).filter((text) => conditions[text]),
      unmet_conditions: open,
      recommendation:
        open.length === 0
          ? '可与保荐机构进一步核对板块定位和其他发行条件。'
          : `尚有 ${open.length} 项未达到，也可核对该板块的其他上市标准。`,
    };
  });
  const fitting = results.filter(({ eligible }) => eligible).map(({ board_label }) => board_label);
  const verdict = fitting.length > 0 ? `初步符合：${fitting.join('、')}。` : '暂无符合条件的板块。';
  return { summary: EXAMPLE + verdict + SIMPLIFIED, results };
}
