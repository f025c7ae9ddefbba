/*
 * Answers the forms on listing, refinancing, disclosure and legal documents. The screening
 * handlers compare the entered figures with fixed thresholds, and most of the others pick a text
 * by the chosen option and fall back to a general one. `sumOf` turns a free-text list of yearly
 * figures into one total for the board match and rejects bad input with an `HttpError`. Amounts
 * are in 万元 unless a label says otherwise.
 */
import { HttpError } from '#local-service/http/routes.ts';
import { DEMO, fixed, tools } from './tool.ts';

/**
 * One 亿 expressed in 万元, so `2 * YI` reads as two 亿.
 */
const YI = 10_000;
/** In 万元: profit and revenue of three years, market value; what the first standard of each board asks for. */
const BOARDS: [name: string, profit: number, revenue: number, value: number][] = [
  ['主板', 2 * YI, 15 * YI, 0],
  ['创业板', 1 * YI, 0, 0],
  ['科创板', 0.5 * YI, 0, 10 * YI],
  ['北交所', 0.3 * YI, 0, 2 * YI],
];

/** Three years' figures in one text, as the form asks for them. */
function sumOf(years: string): number {
  // 「5000，6000、7000」 gives 18,000 and an empty text gives 0. A comma always separates figures, so
  // they must be entered without thousands separators: 「5,000」 would count as 5 and 0.
  const figures = years
    .split(/[,，、\s]+/)
    .filter(Boolean)
    .map(Number);
  // `Number` turns stray words into NaN, which would spoil the sum and make each comparison with a
  // threshold fail silently. The request is refused with 422 instead.
  if (!figures.every(Number.isFinite)) throw new HttpError(422, `「${years}」里有的不是数字`);
  return figures.reduce((sum, figure) => sum + figure, 0);
}

const DEADLINES: Record<string, string> = {
  annual: '会计年度结束后四个月内',
  semi: '上半年结束后两个月内',
  quarter: '季度结束后一个月内',
};

export const capitalTools = tools({
  '/api/finance/ipo/board-match': ({ number, text }) => {
    const [earned, sold] = [sumOf(text('net_profit_3y')), sumOf(text('revenue_3y'))];
    // A board is kept only if all its thresholds are met; `has_rd` matters for 科创板 alone. Profit
    // 12,000, revenue 100,000 and value 50,000 leave 创业板 and 北交所. The names in `BOARDS` are
    // compared here too, so renaming one changes the filter.
    const fits = BOARDS.filter(
      ([name, profit, revenue, value]) =>
        earned >= profit &&
        sold >= revenue &&
        number('market_cap_estimate') >= value &&
        (name !== '科创板' || text('has_rd', 'yes') === 'yes'),
    ).map(([name]) => name);
    return {
      可以考虑: fits.join('、') || '暂时都不满足',
      持续经营: number('founded_years') >= 3 ? '满三年' : '不满三年，需要再等',
      提示: '只比较了利润、收入和市值，按各板块第一套标准粗筛，金额以万元计',
    };
  },
  '/api/finance/ipo/compliance-check': ({ text }) => ({
    目标板块:
      { main: '主板', chinext: '创业板', star: '科创板', bse: '北交所', hk: '港交所' }[
        text('target_board', 'main')
      ] ?? '主板',
    先整改: '关联方资金占用、社保公积金、收入确认',
    再补齐: '股东核查、募投项目备案、内控制度',
    说明: DEMO,
  }),
  '/api/finance/ma/due-diligence': ({ text }) => ({
    标的: text('target_name', '-'),
    重点:
      { legal: '股权、诉讼、重大合同', financial: '收入、应收账款、税务' }[
        text('focus_area', 'financial')
      ] ?? '股权、收入、税务、重大合同',
    第一周: '发清单、建资料室、查公开信息',
    第二周: '访谈管理层和前五大客户',
    第三周: '出报告，每个问题给出金额和处理办法',
    说明: DEMO,
  }),
  '/api/finance/disclosure/periodic': ({ text }) => ({
    报告期: text('period', '-'),
    披露期限:
      text('exchange', 'sse') === 'hkex' || text('exchange') === 'nyse'
        ? '按上市地规则'
        : (DEADLINES[text('report_type', 'annual')] ?? '-'),
    必备内容: '主要财务数据、管理层讨论、重要事项、股东情况、财务报表',
    说明: DEMO,
  }),
  '/api/finance/refinancing/design': ({ number, text }) => {
    const [shares, assets] = [number('current_shares'), number('net_assets')];
    const limits = {
      private: `定向增发不超过发行前总股本的 30%，即 ${fixed(shares * 0.3)} 万股`,
      convertible: `累计债券余额不超过净资产的 50%，即 ${fixed(assets * 0.5)} 万元`,
      rights: `配股不超过总股本的 50%，即 ${fixed(shares * 0.5)} 万股`,
    };
    // The cast checks nothing at run time. A value outside the three keys finds no entry in
    // `limits`, and the reply then lists all three caps.
    const chosen = text('instrument', 'private') as keyof typeof limits;
    return {
      ...(limits[chosen]
        ? { 上限: limits[chosen] }
        : { 定增: limits.private, 可转债: limits.convertible, 配股: limits.rights }),
      募集用途: text('purpose', '-'),
      legal_basis: '《上市公司证券发行注册管理办法》及适用意见',
    };
  },
  '/api/finance/bp/plans': ({ text, number }) => ({
    轮次:
      { angel: '天使轮', 'pre-a': 'Pre-A 轮', 'series-a': 'A 轮', 'series-b': 'B 轮及以上' }[
        text('round', 'angel')
      ] ?? '天使轮',
    融资金额: `${number('target_amount')} 万元`,
    第一页: `用一句话说清为${text('industry', '这个')}行业的谁解决了什么问题`,
    目录: '问题、方案、市场、客户证据、竞争、团队、财务、融资用途',
    最容易漏: '单个客户的获客成本，和多久能收回来',
    说明: DEMO,
  }),
  '/api/legal/disclosure/related-party': ({ number }) => {
    const [amount, share] = [number('amount'), number('proportion')];
    // Both conditions must hold, and the amount must exceed its limit while the share may equal
    // it. An amount of 5000 at 3 % therefore goes to the board only.
    const meeting = amount > 3000 && share >= 5;
    const board = amount > 300 && share >= 0.5;
    // The shareholders' meeting is tested first because whatever meets its limits also meets the
    // board's.
    return {
      审议程序: meeting ? '董事会和股东会' : board ? '董事会，并及时披露' : '按公司内部制度',
      回避表决: '关联董事、关联股东应当回避',
      提示: '按与关联法人交易、金额以万元计；担保不论金额都要提交股东会',
    };
  },
  '/api/legal/disclosure/announcement': ({ text }) => ({
    披露时限: '触发之日起两个交易日内',
    公告要点:
      {
        lawsuit: '当事人、诉讼请求、金额、对本期利润的影响',
        contract: '对方、金额、履行期限、解除条件',
        executive: '姓名、职务、原因、生效时间',
        profit_warning: '预计区间、变动幅度、原因',
      }[text('event_type', 'acquisition')] ?? '交易双方、标的、定价依据、审议程序、风险提示',
    说明: DEMO,
  }),
  '/api/legal/ai/contract-review': () => ({
    result: '请在对话里上传合同，法律专家会逐条标注风险',
    说明: '演示服务在这里不接收文件',
  }),
  '/api/legal/documents/generate': ({ text }) => {
    // The title is used twice below, as the document type and as the heading of the draft. An
    // unlisted type gets a general title.
    const name =
      {
        complaint: '起诉状',
        answer: '民事答辩状',
        appeal: '上诉状',
        lawyer_letter: '律师函',
        evidence: '证据清单',
        authorization: '授权委托书',
        opinion: '法律意见书',
        contract: '委托代理合同',
        arbitration: '仲裁申请书',
        review_report: '合同审查报告',
        defense_statement: '辩护词',
        bail_application: '取保候审申请书',
      }[text('type', 'complaint')] ?? '法律文书';
    return {
      文书: name,
      正文: `${name}\n\n当事人：（姓名、住址、联系方式）\n\n事实与理由：${text('facts', '（请补充）')}\n\n此致\n（收件机关或收件人）\n\n（签名、日期）`,
      说明: '演示草稿，提交前由律师核对',
    };
  },
});
