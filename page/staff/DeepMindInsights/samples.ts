/*
 * Builds the insights the page starts with, before or without live answers. Curves are computed
 * from short formulas, while the policies and volatility series are written out.
 */
import { TURNS, type Insights } from './records.ts';

/**
 * Starts at `amplitude` and falls to about 37% of it after `scale` turns: the default goes from
 * 0.5 to 0.184 at turn 6. A smaller scale falls faster. `horizon` is only displayed and doesn't
 * shape the curve.
 */
const fading = (horizon: number, amplitude: number, scale: number) => ({
  horizon,
  curve: Array.from({ length: TURNS }, (_, turn) => ({
    blend: amplitude * Math.exp(-turn / scale),
  })),
});

const SAMPLE_SCHEDULER_CURVES = {
  default: fading(8, 0.5, 6),
  development: fading(10, 0.55, 8),
  production: fading(6, 0.4, 4),
};

/**
 * The current volatility is the last value of the series, so the series must not be empty.
 */
const expert = (iteration_priority: string, series: number[]) => ({
  volatility: series.at(-1)!,
  recent_volatility_series: series,
  iteration_priority,
});

const SAMPLE_EXPERT_VOLATILITY = {
  expert_volatility: {
    tax_consultant: expert('medium', [0.08, 0.066, 0.052, 0.043, 0.04, 0.042, 0.045]),
    finance_accountant: expert('low', [0.05, 0.044, 0.037, 0.031, 0.028, 0.03, 0.032]),
    contract_reviewer: expert('high', [0.09, 0.074, 0.061, 0.053, 0.05, 0.054, 0.058]),
  },
  domain_avg_volatility: 0.042,
};

/**
 * Each ratio is development over production, worked out by hand: 300 / 3600 gives 0.08x.
 */
const SAMPLE_ENV_POLICY = {
  annealing_horizon: { development: '10', production: '6', asymmetry_ratio: '1.67x' },
  temperature_init: { development: '0.9', production: '0.6', asymmetry_ratio: '1.50x' },
  diversity_weight: { development: '0.35', production: '0.2', asymmetry_ratio: '1.75x' },
  cache_ttl: { development: '300', production: '3600', asymmetry_ratio: '0.08x' },
  kb_min_confidence: { development: '0.5', production: '0.7', asymmetry_ratio: '0.71x' },
};

/**
 * Points 0 to 20, with the weight rising from 0 over 0.632 at 4 queries to 0.993 at 20.
 */
const SAMPLE_KB_MATURITY = {
  maturity: 'production',
  gate: { cooldown_turns: 10 },
  warmup_curve: Array.from({ length: 21 }, (_, query_count) => ({
    query_count,
    weight: 1 - Math.exp(-query_count / 4),
  })),
};

export const SAMPLE_INSIGHTS: Insights = {
  schedules: SAMPLE_SCHEDULER_CURVES,
  volatility: SAMPLE_EXPERT_VOLATILITY,
  policy: SAMPLE_ENV_POLICY,
  maturity: SAMPLE_KB_MATURITY,
};
