/*
 * Describes the answers of the scout endpoints and wraps two reads and two writes around them.
 * Each record schema is passed to a request and is also the source of the exported type, so shape
 * and type change together. The reads are query options with cache keys, while the writes are
 * plain functions that carry the message for a refusal.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestChange, requestJson, requestOk } from '#page/service/requests/request.ts';
import {
  dictionary,
  flag,
  list,
  mapped,
  number,
  optional,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';
import type { ScoutTargetIntake } from './tables.ts';

/** A missing figure must not read as 0. */
const figure = withDefault(number, '—' as const);

/** "100-500" */
const range = mapped(list(number), (ends) => (ends.length > 0 ? ends.slice(0, 2).join('-') : '—'));

/**
 * Rank, score and valuation are each a number or a dash, so code that sorts or calculates with
 * them has to handle both.
 */
const entry = record({
  target_id: text,
  rank: figure,
  company_name: text,
  grade: text,
  rollup_ready: flag,
  solution_name: text,
  score: figure,
  estimated_valuation_wan: figure,
  verdict: text,
  is_demo: flag,
});

/**
 * Both ranges arrive as lists and leave as text: [1, 2] becomes "1-2", a single end stands alone,
 * and an empty list becomes a dash.
 */
const profile = record({
  solution_name: text,
  rollup_priority: text,
  ideal_target: text,
  client_range: range,
  valuation_range_wan: range,
  valuation_multiple: text,
  key_assets: list(text),
});

/**
 * The scorecard is optional, so an answer can name a target without scoring it.
 */
const intakeAnswer = record({
  target_id: text,
  scorecard: optional(
    record({
      grade: text,
      company_name: text,
      total_score: figure,
      d1_decline: figure,
      d2_clients: figure,
      d3_ai_potential: figure,
      d4_solution_fit: figure,
      d5_data_assets: figure,
      d6_integration: figure,
      verdict: text,
      rollup_ready: flag,
    }),
  ),
});

export type ScoutLeaderboardEntry = Infer<typeof entry>;
export type ScoutSolutionProfile = Infer<typeof profile>;
export type ScoutScorecard = Infer<typeof intakeAnswer>;

/**
 * Query keys match by prefix, so this one addresses the cached leaderboards of all solutions at
 * once.
 */
export const LEADERBOARD_KEY = ['scout', 'leaderboard'];

/**
 * The solution is part of the key as well as of the request, which gives each solution its own
 * cached list.
 */
export const leaderboardQuery = (solution_id: string) =>
  queryOptions({
    queryKey: [...LEADERBOARD_KEY, solution_id],
    queryFn: ({ signal }) =>
      requestJson('/api/v1/scout/leaderboard', list(entry, 'leaderboard'), {
        query: { top_n: 50, solution_id },
        signal,
      }),
  });

export const profilesQuery = queryOptions({
  queryKey: ['scout', 'profiles'],
  queryFn: ({ signal }) => requestJson('/api/v1/scout/profiles', dictionary(profile), { signal }),
});

export const submitScoutTarget = (body: ScoutTargetIntake) =>
  requestChange('/api/v1/scout/targets', intakeAnswer, { body, refused: '评估失败' });

export const pushTargetToRollup = (target: string) =>
  requestOk(path`/api/v1/scout/targets/${target}/to-rollup`, {
    method: 'POST',
    refused: '推送失败',
  });
