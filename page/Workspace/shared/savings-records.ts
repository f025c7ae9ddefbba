/*
 * Reads the savings and analytics answers into plain objects whose kinds of value the screens can
 * rely on. Schemas are built from small readers, and most sets of totals are wrapped in `figures`,
 * which gives up the whole set when one member came in another kind. Lists of rules, suggestions
 * and steps are read outside that wrapper, so a bad entry there leaves the totals alone. The
 * exported types are inferred from the same schemas.
 */
import {
  flag,
  isRecord,
  list,
  number,
  record,
  text,
  withDefault,
  type Infer,
  type Schema,
} from '#page/service/requests/schema.ts';

/** Figures that are read together: beside a false 0 the others mislead, so one of another kind costs all. */
const figures =
  <Value extends object>(read: Schema<Value>): Schema<Value> =>
  (value) => {
    // An answer that is no record is read as an empty one, so it ends in the same defaults as
    // `read({})`.
    const sent = isRecord(value) ? value : {};
    // `known` has the members of the schema alone, so extra fields in the answer are never
    // compared.
    const known = read(sent);
    // A missing member is no fault, but null is: `typeof null` is "object", not "number". With
    // `growth_rate: "3"` the kinds are string and number, so `confidence` and the rest are given
    // up too.
    const isSound = Object.entries(known).every(
      ([key, member]) => sent[key] === undefined || typeof sent[key] === typeof member,
    );
    return isSound ? known : read({});
  };

export const parseAnalyticsOverview = figures(
  record({
    period_days: withDefault(number, 30),
    total_executions: number,
    success_rate: number,
    avg_duration_ms: number,
    total_roi_saved: number,
    active_workflows: number,
    recommendations_count: number,
  }),
);

export const parseRoiPrediction = figures(
  record({
    current_monthly_savings: number,
    predicted_next_month: number,
    predicted_quarterly: number,
    growth_rate: number,
    confidence: number,
  }),
);

const optimizationRule = record({
  rule_id: text,
  step_type: text,
  target_agent: text,
  trigger_mode: text,
  total_executions: number,
  total_time_saved_seconds: number,
  total_cost_saved: number,
});

const optimizationSuggestion = record({
  suggestion_id: text,
  step_type: text,
  step_display_name: text,
  current_avg_seconds: number,
  estimated_ai_seconds: number,
  speedup_ratio: number,
  matched_agent: text,
  matched_capabilities: list(text),
  confidence: number,
  estimated_monthly_savings: number,
  estimated_time_saved_hours: number,
  score_pct: number,
  status: text,
  created_at: text,
});

/**
 * Only `summary` stands or falls together; its `active_rules` is a count, while the one beside it
 * is the list of rules.
 */
export const parseOptimizationDashboard = record({
  summary: figures(
    record({
      total_cost_saved: number,
      total_time_saved_hours: number,
      active_rules: number,
      pending_suggestions: number,
      auto_mode: flag,
    }),
  ),
  active_rules: list(optimizationRule),
  pending_suggestions: list(optimizationSuggestion),
  step_aggregates: list(record({ step_type: text, count: number, avg_ms: number })),
  is_demo: flag,
});

/**
 * The comparison goes one level deep: `roles` counts merely as an object, so a wrong figure inside
 * one role doesn't reset the totals.
 */
export const parseEntrepreneurRoi = figures(
  record({
    total_revenue: number,
    total_cost: number,
    total_profit: number,
    overall_roi: number,
    roles: list(
      record({
        role: text,
        role_display: text,
        revenue: number,
        cost: number,
        profit: number,
        roi_percent: number,
        user_count: number,
      }),
    ),
    period: text,
  }),
);

export type AnalyticsOverview = Infer<typeof parseAnalyticsOverview>;
export type RoiPrediction = Infer<typeof parseRoiPrediction>;
export type OptimizationRule = Infer<typeof optimizationRule>;
export type OptimizationSuggestion = Infer<typeof optimizationSuggestion>;
export type EntrepreneurRoi = Infer<typeof parseEntrepreneurRoi>;
