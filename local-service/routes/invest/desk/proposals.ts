/*
 * Lets a person review trading proposals made by an AI. Each account has its own records, seeded
 * with three pending proposals and two reviewed ones. Approve, adjust and reject check their own
 * input and then meet in decide, which permits the step out of pending once. The list and the
 * statistics read the same records, so a decision shows in both at once.
 */
import { accountRecords, hoursAgo } from '#local-service/core/records.ts';
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { nameOf, scoreOf } from '../market.ts';

/** Levels are fractions here, and a stop-loss is negative. */
interface Review {
  status: 'pending' | 'approved' | 'adjusted' | 'rejected';
  final_stop_loss_pct?: number;
  final_take_profit_pct?: number;
  human_annotation?: string;
  reviewed_at?: string;
}

/**
 * The review is spread in last and adds its final levels beside the AI's, which stay readable for
 * comparison. The AI stop-loss of -0.07 is the sum of the two parts in the reasoning, -0.08 and
 * 0.01, so change them together.
 */
const proposal = (
  ticker: string,
  action: string,
  thesis: string,
  hours: number,
  review: Review,
) => ({
  id: `proposal-${ticker}`,
  ticker,
  ai_action: action,
  ai_stop_loss_pct: -0.07,
  ai_take_profit_pct: 0.16,
  ai_confidence: scoreOf(ticker) / 100,
  ai_tier: 'T2 稳健',
  ai_thesis: `${nameOf(ticker)}${thesis}（演示）`,
  ai_reasoning: { 基准止损: -0.08, 波动率调整: 0.01, 'TORVA 评分': scoreOf(ticker) },
  created_at: hoursAgo(hours),
  ...review,
});

const proposals = accountRecords('invest-proposals', {
  key: 'id',
  missing: '提案不存在',
  // A function, so that the ages are counted from when the seed is made and not from when the
  // module loads.
  seed: () => [
    proposal('609101', 'buy', '封装产能满载，提价将在下季体现。', 2, { status: 'pending' }),
    proposal('07901.HK', 'sell', '续约单价连续下滑，收入指引可能下调。', 5, { status: 'pending' }),
    proposal('609404', 'hold', '购电协议已落地，等待电价细则。', 9, { status: 'pending' }),
    proposal('609202', 'buy', '中标液冷集采，订单覆盖全年产能。', 50, {
      status: 'adjusted',
      final_stop_loss_pct: -0.05,
      final_take_profit_pct: 0.15,
      human_annotation: '财报前波动较大，收紧止损。',
      reviewed_at: hoursAgo(46),
    }),
    proposal('QLSM', 'buy', '进入两家手机厂的旗舰机型。', 75, {
      status: 'approved',
      reviewed_at: hoursAgo(70),
    }),
  ],
});

/**
 * Changes the stored record in place. A second decision gets a 409 and leaves the first untouched.
 */
function decide(request: ApiRequest<'id'>, review: Review) {
  const pending = proposals(request).get(request.path.id);
  if (pending.status !== 'pending') throw new HttpError(409, '这项提案已经审核过');
  // An annotation wins over a reason, and even an empty one does, since ?? passes on just null and
  // undefined.
  const human_annotation = textOf(request.body.annotation ?? request.body.reason);
  return Object.assign(pending, review, { human_annotation, reviewed_at: hoursAgo(0) });
}

export const proposalRoutes = routes({
  'GET /api/invest/hitl/proposals': (request) => {
    const asked = request.query.get('status');
    return { proposals: proposals(request).all.filter(({ status }) => !asked || status === asked) };
  },
  'GET /api/invest/hitl/stats': (request) => {
    const count = (status: Review['status']) =>
      proposals(request).all.filter((one) => one.status === status).length;
    const [approved, adjusted, rejected] = [
      count('approved'),
      count('adjusted'),
      count('rejected'),
    ];
    // Pending proposals stay out of the rates. The seed has one approved and one adjusted, which
    // gives 0.5, 0.5 and 0.
    const reviewed = approved + adjusted + rejected;
    return {
      pending: count('pending'),
      approved,
      adjusted,
      rejected,
      approval_rate: approved / reviewed,
      adjustment_rate: adjusted / reviewed,
      rejection_rate: rejected / reviewed,
    };
  },
  'POST /api/invest/hitl/proposals/{id}/approve': (request) =>
    decide(request, { status: 'approved' }),
  'POST /api/invest/hitl/proposals/{id}/adjust': (request) => {
    const stopLoss = Number(request.body.stop_loss_pct);
    const takeProfit = Number(request.body.take_profit_pct);
    // Written as a negation so that NaN from absent or non-numeric input fails too. A stop-loss of
    // -0.05 passes, while 5 and -1 do not.
    if (!(stopLoss < 0 && stopLoss > -1 && takeProfit > 0)) {
      throw new HttpError(422, '止损应在 0 到 100% 之间，止盈应大于 0');
    }
    return decide(request, {
      status: 'adjusted',
      final_stop_loss_pct: stopLoss,
      final_take_profit_pct: takeProfit,
    });
  },
  'POST /api/invest/hitl/proposals/{id}/reject': (request) => {
    if (!textOf(request.body.reason).trim()) throw new HttpError(422, '否决时必须填写理由');
    return decide(request, { status: 'rejected' });
  },
});
