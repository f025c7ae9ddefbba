/*
 * Answers with fixed settings and curves computed from them. A schedule is looked up by
 * environment and faded turn by turn, while the volatility and policy tables are reshaped into
 * named fields. The maturity answer has a warm-up weight that climbs from 0 at no queries to 0.632
 * at 5 and 0.982 at 20.
 */
import { HttpError, publicRoutes } from '#local-service/http/routes.ts';

/** Environment → length of the exploring phase, horizon, and the first value of blend, diversity, temperature. */
const schedules: Record<string, [explore: number, horizon: number, ...start: number[]]> = {
  default: [4, 8, 0.48, 0.3, 0.8],
  development: [6, 11, 0.56, 0.36, 0.9],
  production: [3, 6, 0.38, 0.2, 0.6],
};

/**
 * Exponential decay, to four decimals. At the horizon about 22 percent is left: 0.48 with a
 * horizon of 8 starts at 0.48 and is 0.1071 at turn 8.
 */
const fade = (start: number, turn: number, horizon: number) =>
  Math.round(start * Math.exp((-1.5 * turn) / horizon) * 10_000) / 10_000;

/**
 * The last number of a series is served as the present volatility, so new values belong at the
 * end.
 */
const volatility: Record<string, [priority: string, series: number[]]> = {
  tax_consultant: ['low', [0.071, 0.062, 0.05, 0.044, 0.039, 0.036, 0.034]],
  finance_accountant: ['low', [0.055, 0.05, 0.041, 0.037, 0.035, 0.031, 0.03]],
  contract_reviewer: ['high', [0.083, 0.06, 0.052, 0.057, 0.061, 0.066, 0.069]],
};
/**
 * Picks 0.034, 0.03 and 0.069, whose average of about 0.0443 is served for whatever domain is
 * asked.
 */
const latest = Object.values(volatility).map(([, series]) => series.at(-1)!);

/**
 * The order within a pair matters: the ratio is development divided by production, so 11 and 6
 * give 1.83x, and 300 and 3600 give 0.08x.
 */
const policy: Record<string, [development: number, production: number]> = {
  annealing_horizon: [11, 6],
  temperature_init: [0.9, 0.6],
  diversity_weight: [0.36, 0.2],
  cache_ttl: [300, 3600],
  kb_min_confidence: [0.5, 0.7],
};

/** What the experiment server answers, when this service runs on its port: `--port 9000`. */
export const experimentRoutes = publicRoutes({
  'GET /api/deepmind/scheduler/{env}': ({ path, query }) => {
    const found = schedules[path.env];
    if (!found) throw new HttpError(404, '环境不存在');
    const [explore, horizon, blend = 0, diversity = 0, temperature = 0] = found;
    // At most 100 turns, 12 if none are asked for. Text that is no number becomes NaN, which as an
    // array length counts as 0 and leaves the curve empty. With the default schedule turns 0 to 3
    // explore and the rest exploit.
    const turns = Math.min(100, Number(query.get('turns') ?? 12));
    return {
      env: path.env,
      horizon,
      curve: Array.from({ length: turns }, (_, turn) => ({
        turn,
        phase: turn < explore ? 'explore' : 'exploit',
        mode: 'blend',
        blend: fade(blend, turn, horizon),
        diversity: fade(diversity, turn, horizon),
        temperature: fade(temperature, turn, horizon),
      })),
    };
  },
  'GET /api/deepmind/volatility/{domain}': () => ({
    expert_volatility: Object.fromEntries(
      Object.entries(volatility).map(([expert, [iteration_priority, series]]) => [
        expert,
        { volatility: series.at(-1), recent_volatility_series: series, iteration_priority },
      ]),
    ),
    domain_avg_volatility: latest.reduce((a, b) => a + b, 0) / latest.length,
  }),
  'GET /api/deepmind/env-policy': () =>
    Object.fromEntries(
      Object.entries(policy).map(([key, [development, production]]) => [
        key,
        { development, production, asymmetry_ratio: `${(development / production).toFixed(2)}x` },
      ]),
    ),
  'GET /api/deepmind/maturity/{agent}': ({ path }) => ({
    agent: path.agent,
    maturity: 'production',
    gate: { cooldown_turns: 8 },
    warmup_curve: Array.from({ length: 21 }, (_, query_count) => ({
      query_count,
      weight: Math.round((1 - Math.exp(-query_count / 5)) * 1000) / 1000,
    })),
  }),
});
