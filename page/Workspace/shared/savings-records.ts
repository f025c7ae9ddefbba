import * as z from 'zod/mini';
import { _default as withDefault } from 'zod/mini';

const number = withDefault(z.number(), 0);
const text = withDefault(z.string(), '');
const flag = withDefault(z.boolean(), false);

const analyticsOverview = z.object({
  period_days: withDefault(z.number(), 30),
  total_executions: number,
  success_rate: number,
  avg_duration_ms: number,
  total_roi_saved: number,
  active_workflows: number,
  recommendations_count: number,
});

const roiPrediction = z.object({
  current_monthly_savings: number,
  predicted_next_month: number,
  predicted_quarterly: number,
  growth_rate: number,
  confidence: number,
});

const optimizationRule = z.object({
  rule_id: text,
  step_type: text,
  target_agent: text,
  trigger_mode: text,
  total_executions: number,
  total_time_saved_seconds: number,
  total_cost_saved: number,
});

const optimizationSuggestion = z.object({
  suggestion_id: text,
  step_type: text,
  step_display_name: text,
  current_avg_seconds: number,
  estimated_ai_seconds: number,
  speedup_ratio: number,
  matched_agent: text,
  matched_capabilities: withDefault(z.array(z.string()), []),
  confidence: number,
  estimated_monthly_savings: number,
  estimated_time_saved_hours: number,
  score_pct: number,
  status: text,
  created_at: text,
});

const optimizationDashboard = z.object({
  summary: z.prefault(
    z.object({
      total_cost_saved: number,
      total_time_saved_hours: number,
      active_rules: number,
      pending_suggestions: number,
      auto_mode: flag,
    }),
    {},
  ),
  active_rules: withDefault(z.array(optimizationRule), []),
  pending_suggestions: withDefault(z.array(optimizationSuggestion), []),
  step_aggregates: withDefault(
    z.array(z.object({ step_type: text, count: number, avg_ms: number })),
    [],
  ),
});

const entrepreneurRoi = z.object({
  total_revenue: number,
  total_cost: number,
  total_profit: number,
  overall_roi: number,
  roles: withDefault(
    z.array(
      z.object({
        role: text,
        role_display: text,
        revenue: number,
        cost: number,
        profit: number,
        roi_percent: number,
        user_count: number,
      }),
    ),
    [],
  ),
  period: text,
});

export type AnalyticsOverview = z.infer<typeof analyticsOverview>;
export type RoiPrediction = z.infer<typeof roiPrediction>;
export type OptimizationRule = z.infer<typeof optimizationRule>;
export type OptimizationSuggestion = z.infer<typeof optimizationSuggestion>;
type OptimizationDashboard = z.infer<typeof optimizationDashboard>;
export type EntrepreneurRoi = z.infer<typeof entrepreneurRoi>;

/**
 * The record in an answer. What it lacks gets its default; an answer with a member of another kind is
 * no such record, and gives one that has defaults only.
 */
function parseWithDefaults<Schema extends z.ZodMiniType>(
  schema: Schema,
  value: unknown,
): z.infer<Schema> {
  const checked = schema.safeParse(value);
  return checked.success ? checked.data : schema.parse({});
}

export const parseAnalyticsOverview = (value: unknown): AnalyticsOverview =>
  parseWithDefaults(analyticsOverview, value);
export const parseRoiPrediction = (value: unknown): RoiPrediction =>
  parseWithDefaults(roiPrediction, value);
export const parseOptimizationDashboard = (value: unknown): OptimizationDashboard =>
  parseWithDefaults(optimizationDashboard, value);
export const parseEntrepreneurRoi = (value: unknown): EntrepreneurRoi =>
  parseWithDefaults(entrepreneurRoi, value);
