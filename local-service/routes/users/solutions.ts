/*
 * Serves the catalogue of business solutions: which ones an account sees, which fit a sentence,
 * and the config snapshot of each. The offers are fixed data from the module next door, and
 * nothing here changes them. Named accounts may override the status of an offer and also make up
 * the member list. Handlers that take a solution id from the path mostly go through one lookup,
 * which answers 404 when no offer has it.
 */
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { namedAccounts } from '#local-service/core/named-accounts.ts';
import { offers, type Offer } from './offers.ts';

/** The best offers for what somebody says about their business. */
function recommend(query: string, limit: number) {
  // Case and spaces are taken out of the sentence, so the words of an offer must be in lower case
  // to be found.
  const said = query.toLowerCase().replace(/\s/g, '');
  // Points are the total length of the words found, so long words weigh more than short ones. One
  // word of two characters gives 0.6 + 2 × 0.08 = 0.76; from five characters on the cap of 0.98
  // holds. Equal points keep the order of the offers, as the sort is stable. Offers without a hit
  // are dropped first, which is why hits[0] exists further down.
  return offers
    .map((offer) => ({ offer, hits: offer.words.split(' ').filter((word) => said.includes(word)) }))
    .filter(({ hits }) => hits.length > 0)
    .map(({ offer, hits }) => ({ offer, hits, points: hits.join('').length }))
    .toSorted((a, b) => b.points - a.points)
    .slice(0, limit)
    .map(({ offer, hits, points }) => ({
      id: offer.id,
      name: offer.name,
      tagline: offer.tagline,
      color: offer.color,
      confidence: Math.min(0.98, 0.6 + points * 0.08),
      match_reasons: [`提到「${hits[0]!.toUpperCase()}」`, offer.covers],
      ai_team_summary: [...offer.team],
      top_scenario: { question: offer.question },
    }));
}

/**
 * The version route, the snapshot and the up-to-date check share this number. Raise it when the
 * content of a snapshot changes, or clients that hold 4 go on hearing that they are up to date.
 */
const VERSION = 4;

/** How well the experts of a solution did lately, and which answers to keep ready. */
function snapshot({ id, team }: Offer) {
  // Figures follow from the place in the team alone: the first role gets a score of 0.92 and 240
  // samples, the second 0.86 and 120, the third 0.80 and 80.
  return {
    solution_id: id,
    version: VERSION,
    expert_rankings: Object.fromEntries(
      team.map((role, i) => [
        role,
        { score: 0.92 - i * 0.06, confidence: 0.8, sample_count: Math.round(240 / (i + 1)) },
      ]),
    ),
    cache_warmup: [{ key: `${id}:welcome`, priority: 0.8, ttl_hours: 72, workflow_id: '' }],
    ui_hints: {},
  };
}

function offerOf({ path }: ApiRequest<'id'>): Offer {
  const offer = offers.find(({ id }) => id === path.id);
  if (!offer) throw new HttpError(404, '方案不存在');
  return offer;
}

/** Work that is often done by hand, and the workflow that would do it. */
const patterns = [
  ['对账 流水 银行', 'finance-tax-service', 'bank_reconcile', '银行流水对账', 180, 6],
  ['合同 修订 批注', 'law-firm', 'contract_review', '合同逐条审查', 240, 5],
  ['考勤 工资表', 'labor-dispatch', 'payroll', '考勤核算工资', 300, 8],
].map(([words, solutionId, workflowId, label, estimatedManualMin, estimatedAiMin]) => ({
  patternKeywords: String(words).split(' '),
  solutionId,
  workflowId,
  label,
  estimatedManualMin,
  estimatedAiMin,
}));

/**
 * A since_version that is missing or no number is not >= VERSION, so the whole snapshot goes out.
 */
export const solutionRoutes = routes({
  'GET /api/v1/solutions': ({ account }) => {
    // An account without a name entry has no overrides and sees each offer as available. The
    // status hidden takes an offer off the list; other values are passed on as they are.
    const own = namedAccounts[account.email]?.solutionStatus ?? {};
    return {
      solutions: offers
        .filter(({ id }) => own[id] !== 'hidden')
        .map(({ id }) => ({ id, status: own[id] ?? 'available' })),
    };
  },
  'POST /api/v1/solutions/intake': ({ body }) => ({
    recommendations: recommend(textOf(body.query), Number(body.limit ?? 3)),
  }),
  'GET /api/v1/solutions/miner/patterns': () => ({ patterns }),
  // It keeps no real cases or staff. Invented ones would pass for live, where the page's own say that they are not.
  'GET /api/v1/solutions/{id}/dashboard': (request) => {
    // Called for its 404 alone; the offer itself is not used.
    offerOf(request);
    return { stat_cards: [], deadlines: [] };
  },
  'GET /api/v1/users/me/solution-role': ({ account }) => ({
    solution_role: account.role === 'admin' ? 'owner' : 'consultant',
    sub_account_id: `sub_${account.id}`,
  }),
  'GET /api/v1/config-snapshot/{id}/version': (request) => {
    offerOf(request);
    return { version: VERSION };
  },
  'GET /api/v1/config-snapshot/{id}': (request) =>
    Number(request.query.get('since_version')) >= VERSION
      ? { status: 'up_to_date', version: VERSION }
      : snapshot(offerOf(request)),
  'GET /admin/api/admin/solutions/{id}/users': ({ account }) => {
    if (account.role !== 'admin') throw new HttpError(403, '需要方案管理员权限');
    // Accounts with a refusal are left out before numbering, so u_1 is the first one that remains.
    const members = Object.entries(namedAccounts).filter(([, member]) => !member?.refusal);
    return {
      success: true,
      users: members.map(([email, member], i) => ({
        user_id: `u_${i + 1}`,
        email,
        is_admin: member?.role === 'admin',
        solution_role: member?.role === 'admin' ? '方案管理员' : '顾问',
      })),
    };
  },
});
