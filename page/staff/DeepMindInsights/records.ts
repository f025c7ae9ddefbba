/*
 * Defines how the four insight answers are read and what types result, for the loader, the charts
 * and the samples alike.
 */
import {
  dictionary,
  list,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

const figure = optional(number);

export const schedule = record({ horizon: figure, curve: list(record({ blend: figure })) });

export const volatility = record({
  expert_volatility: dictionary(
    record({
      volatility: figure,
      recent_volatility_series: list(number),
      iteration_priority: text,
    }),
  ),
  domain_avg_volatility: figure,
});

/** A policy's value may also be a switch. */
const setting = (value: unknown): string =>
  typeof value === 'boolean' ? String(value) : text(value);

/**
 * Both settings end up as text, a switch as "true" or "false", so the table can compare and print
 * them alike.
 */
export const policy = dictionary(
  record({ development: setting, production: setting, asymmetry_ratio: text }),
);

export const maturity = record({
  maturity: text,
  gate: record({ cooldown_turns: figure }),
  warmup_curve: list(record({ query_count: number, weight: figure })),
});

/**
 * Used for the request, the chart's width and the sample curves, which keeps all three the same
 * length.
 */
export const TURNS = 12;

export interface Insights {
  /** By environment. */
  schedules: Record<string, Infer<typeof schedule>>;
  volatility: Infer<typeof volatility>;
  policy: Infer<typeof policy>;
  maturity: Infer<typeof maturity>;
}
