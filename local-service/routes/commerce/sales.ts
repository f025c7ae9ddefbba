import { routes } from '#local-service/http/routes.ts';

/** Nothing in the program changes these. The board's events are the sales agent's workflows. */
export const salesRoutes = routes({
  'GET /api/sales/pipeline/health': () => ({
    is_demo: true,
    stage_distribution: {
      qualification: 18,
      discovery: 11,
      proposal: 6,
      negotiation: 3,
      closed_won: 4,
    },
    stage_amounts: {
      qualification: 396_000,
      discovery: 308_000,
      proposal: 234_000,
      negotiation: 147_000,
      closed_won: 186_000,
    },
    total_value: 1_085_000,
    total_count: 38,
    ai_tasks_week: 31,
    human_tasks_week: 8,
    won_month: 4,
    won_amount_month: 186_000,
  }),
  'GET /api/sales/calls/stats': () => ({
    is_demo: true,
    total_calls: 40,
    today_calls: 6,
    connect_rate: '55.0%',
    positive_rate: '25.0%',
    top_outcomes: {
      no_answer: 13,
      connected_later: 12,
      connected_interested: 7,
      front_desk_blocked: 5,
      connected_demo: 3,
    },
    top_objections: { 价格: 4, 时机: 3 },
  }),
});
