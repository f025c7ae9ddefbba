/*
 * Keeps two sets of records, suggested steps to hand over and the rules already in force, and
 * serves both in one dashboard. Each set begins with demonstration rows from its seed function.
 * Accepting a suggestion removes it and adds a rule in its place, while dismissing one just
 * removes it. The dashboard stores no totals of its own: it computes them from the records held at
 * the time of the request.
 */
import { accountRecords, hoursAgo, newId } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';

const samples = [
  ['整理会议纪要', 'meeting_notes', 2700, 180, 0.86, 2160, 18],
  ['汇总每周业务数据', 'weekly_figures', 5400, 120, 0.74, 720, 6],
] as const;

const suggestions = accountRecords('optimization-suggestions', {
  key: 'suggestion_id',
  missing: '这条建议已经处理过',
  // The ratio and the percentage are derived from the sample row: the first row gives 2700 / 180 =
  // 15 and round(0.86 * 100) = 86.
  seed: () =>
    samples.map(([name, step_type, byHand, byAi, confidence, yuan, hours], i) => ({
      suggestion_id: `suggestion-${i + 1}`,
      step_type,
      step_display_name: `${name}（演示）`,
      current_avg_seconds: byHand,
      estimated_ai_seconds: byAi,
      speedup_ratio: byHand / byAi,
      matched_capabilities: ['要点提取', '文档生成'],
      confidence,
      estimated_monthly_savings: yuan,
      estimated_time_saved_hours: hours,
      score_pct: Math.round(confidence * 100),
      status: 'pending',
      created_at: hoursAgo(20),
    })),
});

const rules = accountRecords('optimization-rules', {
  key: 'rule_id',
  missing: '规则不存在',
  seed: () => [
    {
      rule_id: 'rule-1',
      step_type: '核对往来单据（演示）',
      target_agent: 'finance',
      trigger_mode: 'auto_silent',
      total_executions: 42,
      total_time_saved_seconds: 75_600,
      total_cost_saved: 2520,
    },
  ],
});

/** Steps of the user's work that an expert could take over, and those that one has. */
export const optimizationRoutes = routes({
  'GET /api/{kind}/optimization/dashboard': (request) => {
    const [active, pending] = [rules(request).all, suggestions(request).all];
    // Starting from 0 keeps the sum valid when there are no rules; the seeded rule alone gives
    // 2520 and 75,600 / 3600 = 21 hours.
    const total = (field: 'total_cost_saved' | 'total_time_saved_seconds') =>
      active.reduce((sum, rule) => sum + rule[field], 0);
    return {
      summary: {
        total_cost_saved: total('total_cost_saved'),
        total_time_saved_hours: total('total_time_saved_seconds') / 3600,
        active_rules: active.length,
        pending_suggestions: pending.length,
        auto_mode: false,
      },
      active_rules: active,
      pending_suggestions: pending.map((one) => ({ ...one, matched_agent: request.path.kind })),
      step_aggregates: [],
      is_demo: true,
    };
  },
  'POST /api/{kind}/optimization/suggestions/{id}/accept': (request) => {
    // The name has to be read before the removal, because the new rule takes it as its step_type.
    const { step_display_name } = suggestions(request).get(request.path.id);
    suggestions(request).remove(request.path.id);
    // The counters start at zero, so accepting raises active_rules but leaves the totals as they
    // were.
    return rules(request).add({
      rule_id: newId('rule'),
      step_type: step_display_name,
      target_agent: request.path.kind,
      trigger_mode: 'confirm',
      total_executions: 0,
      total_time_saved_seconds: 0,
      total_cost_saved: 0,
    });
  },
  'POST /api/{kind}/optimization/suggestions/{id}/dismiss': (request) =>
    suggestions(request).remove(request.path.id),
});
