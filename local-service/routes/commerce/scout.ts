/*
 * Scores companies as takeover targets and ranks them for the account that asks. Seeded and posted
 * companies go through the same scoring function, which looks up the profile of their solution and
 * yields a record with a nested scorecard. The leaderboard flattens these records for display, and
 * pushing a target to the rollup changes its scorecard, so readiness depends on both the score and
 * whether the push has already happened.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { PROFILES } from './scout-profiles.ts';

/**
 * Highest first, since the first threshold that is reached decides the grade. Below 40 it is D.
 */
const GRADES = [
  [85, 'S'],
  [70, 'A'],
  [55, 'B'],
  [40, 'C'],
] as const;
/**
 * This lies inside grade B, so a B with 55 to 59 points is not ready.
 */
const READY_FROM = 60;

/** A rule of thumb, so that what is entered shows in the score. */
function score(intake: Record<string, unknown>) {
  // A missing or unreadable figure counts as 0 rather than spoiling the sum with NaN.
  const figure = (name: string) => Number(intake[name]) || 0;
  // Each part is limited and rounded by itself, so the total is exactly the sum of the parts
  // shown.
  const points = (value: number, most: number) => Math.round(Math.min(most, Math.max(0, value)));
  const solution_id = textOf(intake.solution_id);
  // An unknown solution is still scored: against 100 clients, and with 8 instead of 14 points for
  // fit.
  const profile = PROFILES.get(solution_id);
  const parts = {
    d1_decline: points(
      8 - 50 * figure('revenue_growth_yoy') + (figure('founder_age') >= 55 ? 4 : 0),
      20,
    ),
    d2_clients: points(
      10 * Math.min(1, figure('client_count') / (profile?.client_range[0] ?? 100)) +
        10 * figure('client_retention_rate') -
        5 * figure('top3_client_concentration'),
      20,
    ),
    d3_ai_potential: points(8 + figure('employee_count') / 3, 20),
    d4_solution_fit: points((profile ? 14 : 8) + (intake.has_license === true ? 6 : 0), 20),
    d5_data_assets: points(figure('data_years') + (intake.has_digital_system === true ? 4 : 0), 10),
    d6_integration: textOf(intake.seller_motivation) === 'unknown' ? 4 : 8,
  };
  // The first seed gets 18 + 19 + 14 + 20 + 10 + 8 = 89, an S, and is valued at 260 * (0.7 +
  // 0.445), rounded to 298.
  const total_score = Object.values(parts).reduce((a, b) => a + b);
  const rollup_ready = total_score >= READY_FROM;
  return {
    target_id: newId('target'),
    solution_id,
    solution_name: profile?.solution_name ?? '其他行业',
    estimated_valuation_wan: Math.round(figure('annual_revenue_wan') * (0.7 + total_score / 200)),
    scorecard: {
      ...parts,
      company_name: textOf(intake.company_name).trim(),
      total_score,
      grade: GRADES.find(([least]) => total_score >= least)?.[1] ?? 'D',
      rollup_ready,
      verdict: `${rollup_ready ? '条件基本成熟，建议进入尽职调查。' : '资料不足或条件尚未成熟，建议继续观察。'}（演示评分，不构成投资建议）`,
    },
  };
}

const targets = accountRecords('scout-targets', {
  key: 'target_id',
  missing: '标的不存在',
  // With the rules above these come to 89, 74, 53 and 38 points, so the first two can be pushed
  // and the last two show a refusal.
  seed: () =>
    [
      {
        company_name: '青禾代理记账（演示）',
        solution_id: 'finance-tax-service',
        annual_revenue_wan: 260,
        revenue_growth_yoy: -0.12,
        founder_age: 58,
        client_count: 420,
        client_retention_rate: 0.9,
        employee_count: 18,
        has_license: true,
        has_digital_system: true,
        data_years: 8,
      },
      {
        company_name: '北辰人力（演示）',
        solution_id: 'labor-dispatch',
        annual_revenue_wan: 480,
        client_count: 45,
        client_retention_rate: 0.8,
        employee_count: 24,
        has_license: true,
        data_years: 4,
      },
      {
        company_name: '远山造价咨询（演示）',
        solution_id: 'construction-cost',
        annual_revenue_wan: 350,
        revenue_growth_yoy: 0.05,
        client_count: 18,
        employee_count: 15,
        data_years: 3,
      },
      {
        company_name: '简木留学（演示）',
        solution_id: 'study-abroad-consulting',
        annual_revenue_wan: 120,
        revenue_growth_yoy: 0.2,
        client_count: 30,
        employee_count: 6,
      },
    ].map(score),
});

export const scoutRoutes = routes({
  'GET /api/v1/scout/profiles': () => Object.fromEntries(PROFILES),
  'GET /api/v1/scout/leaderboard': (request) => {
    const wanted = request.query.get('solution_id');
    // Filtering comes before ranking, so ranks count within the chosen solution. A top_n that is
    // missing, zero or not a number means 50.
    const leaderboard = targets(request)
      .all.filter(({ solution_id }) => !wanted || solution_id === wanted)
      .toSorted((a, b) => b.scorecard.total_score - a.scorecard.total_score)
      .slice(0, Number(request.query.get('top_n')) || 50)
      .map(({ scorecard, ...target }, index) => ({
        ...target,
        ...scorecard,
        score: scorecard.total_score,
        rank: index + 1,
        is_demo: true,
      }));
    return { leaderboard };
  },
  'POST /api/v1/scout/targets': (request) => {
    // Only the name is required; figures left out just score as 0.
    if (!textOf(request.body.company_name).trim()) throw new HttpError(422, '公司名称不能为空');
    return targets(request).add(score(request.body));
  },
  'POST /api/v1/scout/targets/{id}/to-rollup': (request) => {
    const { scorecard } = targets(request).get(request.path.id);
    if (!scorecard.rollup_ready) throw new HttpError(409, '该标的目前不能推送');
    // Clearing the flag is what makes a second push end in the 409 above. The score and grade stay
    // as they were.
    Object.assign(scorecard, { rollup_ready: false, verdict: '已推送到整合打包。' });
  },
});
