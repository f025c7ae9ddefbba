/*
 * Compares the figures of one form with the listing conditions of four boards and answers with a
 * result for each board plus a summary sentence. Each condition is keyed by the text shown to the
 * user and holds true, false or undefined, so one table supplies both the test and the wording.
 * The lists of unmet and undecided texts then decide eligibility and advice.
 */
import {
  EXAMPLE,
  met,
  NOT_ENTERED,
  reaches,
  SIMPLIFIED,
  undecided,
  unmet,
  type Conditions,
} from '../examples.ts';
import { figureOf, optionalFigure } from '../fields.ts';

/** Each board's first listing standard, as far as six figures can tell. Amounts are in 万元. */
export function assessBoards(body: Record<string, unknown>) {
  // Empty profits and revenue become 0 and so fail their thresholds, while an empty market value
  // stays undefined and leaves its condition undecided.
  const last = figureOf(body['net_profit_last_year']);
  const before = figureOf(body['net_profit_prev_year']);
  const revenue = figureOf(body['revenue_last_year']);
  const value = optionalFigure(body['total_market_cap_estimate']);
  const profitable = last > 0 && before > 0;

  // With a profit of 7,000 last year and 3,500 the year before, main_board fails because 7,000 is
  // below 10,000, but chinext passes: 10,500 in total, and 7,000 is above 6,000.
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
        '预计市值不低于 10 亿元': reaches(value, 100_000),
        '两年均盈利且累计不低于 5,000 万元，或最近一年盈利且营业收入不低于 1 亿元':
          (profitable && last + before >= 5000) || (last > 0 && revenue >= 10_000),
        '研发投入占比不低于 5%': reaches(optionalFigure(body['rd_ratio']), 5),
      },
    ],
    [
      'bse',
      '北交所',
      {
        '预计市值不低于 2 亿元': reaches(value, 20_000),
        '两年净利润均不低于 1,500 万元，或最近一年不低于 2,500 万元':
          Math.min(last, before) >= 1500 || last >= 2500,
        '净资产不低于 5,000 万元': figureOf(body['net_assets']) >= 5000,
      },
    ],
  ];

  const results = boards.map(([board, board_label, conditions]) => {
    const [open, missing] = [unmet(conditions), undecided(conditions)];
    return {
      board,
      board_label,
      eligible: open.length + missing.length === 0,
      met_conditions: met(conditions),
      unmet_conditions: open,
      undecided_conditions: missing,
      recommendation: adviceFor(open.length, missing.length),
    };
  });
  const labels = (chosen: typeof results) =>
    chosen.map(({ board_label }) => board_label).join('、');
  const fitting = labels(results.filter(({ eligible }) => eligible));
  // Only boards held up solely by empty figures; one failed condition is already enough to rule a
  // board out.
  const waiting = labels(
    results.filter((board) => !board.eligible && board.unmet_conditions.length === 0),
  );
  const verdicts = [
    fitting && `初步符合：${fitting}。`,
    waiting && `有数据${NOT_ENTERED}，尚不能判断：${waiting}。`,
  ].filter(Boolean);
  return {
    summary: EXAMPLE + (verdicts.join('') || '暂无符合条件的板块。') + SIMPLIFIED,
    results,
  };
}

function adviceFor(unmetCount: number, missingCount: number): string {
  if (unmetCount > 0) return `尚有 ${unmetCount} 项未达到，也可核对该板块的其他上市标准。`;
  return missingCount > 0 ? '补填后可得出结论。' : '可与保荐机构进一步核对板块定位和其他发行条件。';
}
