/*
 * Answers the investment and valuation forms, partly with invented figures and partly with simple
 * formulas. Where company data would be needed, `chance` derives a stable number from the ticker,
 * so the same code gets the same result on each call, and such replies carry the `INVENTED` note.
 * The valuation and scoring handlers work on the entered figures alone, and some others return
 * fixed example text.
 */
import { DEMO, fixed, tools } from './tool.ts';

/** A number between 0 and 1 that belongs to a name: invented companies stay as they are. */
export function chance(name: string): number {
  // A small rolling hash: 「A」 gives 7 × 31 + 65 = 282, so 282 / 9973 ≈ 0.028. The remainder keeps
  // the result below 1. Changing any of these constants changes the invented figures of all
  // companies.
  let sum = 7;
  for (const letter of name) sum = (sum * 31 + letter.codePointAt(0)!) % 9973;
  return sum / 9973;
}

const INVENTED = '本机服务没有行情数据，数字由股票代码虚构';

/**
 * Ranges from 120 to 1020 万元. The three workforce handlers share it, so a ticker shows the same
 * saving in each of them.
 */
const saving = (ticker: string) => Math.round(120 + chance(ticker) * 900);
const EXTRA: Record<string, number> = { private: 2.5, hybrid: 1.8, offline: 4 };

const MULTIPLES: Record<string, number> = {
  accounting: 1.5,
  law_firm: 1.2,
  hr_outsource: 1,
  insurance: 1.8,
};

export const researchTools = tools({
  '/api/invest/torva-score': ({ text }) => {
    // Adding the part's name to the ticker gives each part its own number, between 45 and 95.
    const parts = ['成长', '盈利', '估值', '治理', '风险'].map(
      (part) => [part, Math.round(45 + chance(text('ticker') + part) * 50)] as const,
    );
    const score = Math.round(parts.reduce((sum, [, points]) => sum + points, 0) / parts.length);
    return {
      score,
      grade: score >= 75 ? 'A' : score >= 60 ? 'B' : 'C',
      ...Object.fromEntries(parts),
      说明: INVENTED,
    };
  },
  '/api/invest/pellan-os/analyze': ({ text }) => {
    const ticker = text('ticker', 'DEMO');
    const [pe, peer] = [fixed(10 + chance(ticker) * 30), 22];
    const [pb, peerPb] = [fixed(1 + chance(`${ticker}b`) * 4), 2.6];
    // The distance from the peer average as a fraction: a ratio of 16.5 against 22 is −0.25, which
    // reads as `discount` and `undervalued_quality`. The branches run from low to high, so their
    // order matters.
    const gap = pe / peer - 1;
    const position =
      gap < -0.3
        ? 'deep_discount'
        : gap < -0.1
          ? 'discount'
          : gap < 0.1
            ? 'in_line'
            : gap < 0.3
              ? 'slight_premium'
              : 'premium';
    return {
      pellan_os_signal: fixed(40 + chance(`${ticker}s`) * 55, 1),
      summary: INVENTED,
      peer_relative: {
        relative_verdict:
          gap < -0.1 ? 'undervalued_quality' : gap < 0.3 ? 'watchlist' : 'quality_priced_in',
        valuation_position: position,
        confidence: 'low',
        note: INVENTED,
        pe_vs_peer_pct: fixed(gap * 100, 1),
        pb_vs_peer_pct: fixed((pb / peerPb - 1) * 100, 1),
        peer_avg_pe: peer,
        peer_avg_pb: peerPb,
        target: { pe, pb, source: '演示数据' },
      },
    };
  },
  '/api/invest/valuation': (form) => {
    const { number, text } = form;
    const growth = number('growth_rate');
    // Two kinds of form post to this path. The presence of `eps` selects the per-share formulas;
    // otherwise `method` decides, with discounted cash flow as the last resort.
    if (form.has('eps')) {
      return {
        格雷厄姆估值: fixed(number('eps') * (8.5 + 2 * growth)),
        净资产估值: fixed(number('bvps') * 1.5),
        市销率估值: fixed(number('revenue_ps') * 2),
        formula: 'EPS × (8.5 + 2 × 增长率)',
        提示: '增长率超过 15% 时，这个公式会明显高估',
      };
    }
    const method = text('method', 'dcf');
    if (method === 'ebitda')
      return { 企业价值: `${fixed(number('ebitda') * 8)} 万元`, formula: 'EBITDA × 8 倍' };
    if (method === 'comparable')
      return { 股权价值: `${fixed(number('net_profit') * 15)} 万元`, formula: '净利润 × 15 倍' };
    // Growth is capped at 30 % and the discount rate held at 4 % or more, so `r - 0.02` below
    // stays positive.
    const [g, r] = [Math.min(growth / 100, 0.3), Math.max(0.04, number('wacc', 10) / 100)];
    let [cash, value] = [number('net_profit'), 0];
    // `cash` grows before it is discounted, and the terminal value needs its fifth-year figure, so
    // that step must follow the loop. A profit of 100 with both rates at 10 % adds 100 a year,
    // then 1275, giving 1775.
    for (let year = 1; year <= 5; year++) value += (cash *= 1 + g) / (1 + r) ** year;
    value += (cash * 1.02) / (r - 0.02) / (1 + r) ** 5;
    return {
      企业价值: `${fixed(value)} 万元`,
      formula: '五年增长后永续 2%，以净利润代替自由现金流',
    };
  },
  '/api/invest/workforce_ai/roi_only': ({ text }) => {
    const [ticker, mode] = [text('ticker', 'DEMO'), text('deployment_mode', 'auto')];
    // A mode not listed in `EXTRA` costs the plain 80 万元, while `private` costs 200.
    const [saved, cost] = [saving(ticker), Math.round(80 * (EXTRA[mode] ?? 1))];
    return {
      股票代码: ticker,
      每年节省: `${saved} 万元`,
      每年投入: `${cost} 万元`,
      投入产出比: fixed(saved / cost),
      说明: INVENTED,
    };
  },
  '/api/invest/workforce_ai/full_report': ({ text }) => ({
    标题: text('title_override', `${text('ticker', 'DEMO')} 应用场景研究`),
    先做: '客服和单据录入：量大、规则清楚，三个月见效',
    再做: '报价和排产：需要先整理历史数据',
    预计节省: `${saving(text('ticker', 'DEMO'))} 万元/年`,
    说明: INVENTED,
  }),
  '/api/invest/workforce_ai/batch_scan': ({ text }) => {
    const given = text('tickers')
      .split(/[,;，；、\s]+/)
      .filter(Boolean);
    // Duplicates go before the cut, so they do not use up the 50 places. The count in the reply is
    // taken after it.
    const tickers = [...new Set(given)].slice(0, 50);
    return {
      共扫描: `${tickers.length} 家`,
      // A code alone, being a number, would be sorted before all other names.
      ...Object.fromEntries(
        tickers.map((ticker) => [`股票 ${ticker}`, `每年约省 ${saving(ticker)} 万元`]),
      ),
      说明: INVENTED,
    };
  },
  '/api/invest/calc/target-score': ({ number }) => {
    const perHead = number('monthly_revenue') / Math.max(1, number('staff_count', 1));
    // The caps of 40, 30 and 30 limit the total to 100. Retention 90, 200 clients and 1.5 per head
    // give 36 + 20 + 22.5 = 78.5. The grade uses this unrounded sum, so 74.6 is shown as 75 but
    // graded B.
    const score =
      Math.min(40, number('retention_rate') * 0.4) +
      Math.min(30, number('client_count') / 10) +
      Math.min(30, perHead * 15);
    return {
      score: Math.round(score),
      grade: score >= 75 ? 'A' : score >= 50 ? 'B' : 'C',
      人均月收入: `${fixed(perHead)} 万元`,
      interpretation: score >= 75 ? '优先接触' : score >= 50 ? '先核实续费率' : '暂不考虑',
    };
  },
  '/api/invest/calc/ma-valuation': ({ number }) => {
    const yearly = number('monthly_revenue') * 12;
    // At the default of 60 the multiple is 1.5 + 0.3 = 1.8, so a monthly revenue of 10 is priced
    // at 120 × 1.8 = 216.
    const multiple = MULTIPLES.accounting! + number('ai_replacement', 60) / 200;
    return {
      参考价格: `${fixed(yearly * multiple)} 万元`,
      年收入: `${fixed(yearly)} 万元`,
      formula: `年收入 × ${fixed(multiple)}`,
      每个客户: `${fixed((yearly * multiple) / Math.max(1, number('client_count', 1)))} 万元`,
    };
  },
  '/api/invest/ma/screening': ({ text }) => ({
    行业: text('industry_focus', '-'),
    规模: text('size_range', '-'),
    候选一: '示例财务咨询（虚构），续费率 92%',
    候选二: '青禾代账（虚构），客户 680 户',
    筛选条件: '续费率高于 85%，单一客户收入低于 10%',
    说明: DEMO,
  }),
  '/api/finance/hk/bank-stmt/parse-csv': () => ({
    result: '請在對話中上傳月結單，專家會逐筆分類',
    說明: '示範服務在此不接收檔案',
  }),
  '/api/finance/tp/analyze-csv': () => ({
    可比公司: '12 間（虛構）',
    四分位區間: '3.1% 至 7.8%',
    中位數: '5.2%',
    結論: '示範公司 4.6%，在區間內',
    說明: '示範資料',
  }),
  '/api/finance/hk/aml/screen': ({ text }) => {
    const places = [text('jurisdiction', 'HK'), text('incorporation_jurisdiction')].map((code) =>
      code.toUpperCase(),
    );
    // One listed code is enough, whether it is the place of business or of incorporation;
    // upper-casing makes `ir` count as well.
    const risky = places.some((code) => ['KP', 'IR', 'MM'].includes(code));
    return {
      客戶: text('entity_name', '-'),
      制裁名單: '本機沒有名單，未作比對',
      地區風險: risky ? '高風險地區，須加強盡職審查' : '一般',
      提示: '正式接受客戶前，必須以最新名單查核',
    };
  },
});
