/*
 * Describes the answers of the invest service and turns them into the records that the views read.
 * Small schemas are nested in larger ones, and the exported types are inferred from them, so a
 * changed field reaches its readers through the type checker. Where answers differ in naming, a
 * field lists several keys; where they differ in layout, a function tries one form after another.
 */
import {
  anything,
  flag,
  list,
  mapped,
  member,
  optional,
  record,
  type Infer,
} from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { displayList, displayPrice, displayText, displayTitle } from '../client/display.ts';
import { asRecord, extractList, figure, pick } from '../client/values.ts';

/**
 * A missing figure stays apart from a zero: in the test a return sent as null shows as 0.0%, while
 * one that is not sent shows as a dash.
 */
const paperLoopMark = record({
  price_date: displayText,
  price: displayPrice,
  /** In percent, like the other returns and the drawdown. */
  return_pct: figure,
  excess_return_pct: figure,
  drawdown_pct: figure,
  triggered: displayList,
});

/** Oldest first. */
const sortedMarks = mapped(list(paperLoopMark), (marks) =>
  marks.toSorted((a, b) => a.price_date.localeCompare(b.price_date)),
);

/**
 * Readers depend on the order of marks: latestMark falls back to the last one, the detail table
 * takes the final ten and the chart draws from left to right. The sort compares days as text,
 * which is right for dates written like 2026-01-05, and an empty day goes first.
 */
export const paperLoop = record({
  /** Its prices are invented. */
  is_demo: flag,
  id: displayText,
  ticker: displayText,
  market: displayText,
  status: displayText,
  entry_date: displayText,
  entry_price: displayPrice,
  position_pct: figure,
  stop_loss_pct: figure,
  take_profit_pct: figure,
  mark_count: figure,
  signal: record({ composite_score: displayText }),
  latest_mark: optional(paperLoopMark),
  marks: sortedMarks,
});

/** How all positions did together. The four-pillar dashboard may say it too. */
const results = {
  win_rate: member(figure, 'performance.win_rate_pct', 'win_rate', 'accuracy'),
  excess_return_pct: member(figure, 'performance.avg_excess_return_pct', 'excess_return_pct'),
  /** A fraction or in percent, of an older service. */
  avg_excess_return: member(figure, 'avg_excess_return'),
};

const pillarCombo = record({
  combo: displayText,
  sample_count: figure,
  benchmark_win_rate_pct: figure,
  avg_excess_return_pct: figure,
});

const count = optional(figure);

/**
 * The shared results are added so that win rate and excess return have the same names here as in
 * the dashboard's view. In the test the metrics fail, and the dashboard's accuracy of 0.55 is
 * shown as 55.0% instead.
 */
export const paperLoopMetrics = record(
  {
    is_demo: flag,
    loop_counts: record({
      total: count,
      active: count,
      total_marks: count,
      distinct_mark_days: count,
      marked: figure,
    }),
    performance: record({ win_rate_pct: figure, avg_excess_return_pct: figure }),
    quality_gate: record({ verdict: displayText, summary: displayText }),
    four_pillar_attribution: record({ pillar_combo_outperformance: extractList(pillarCombo) }),
  },
  results,
);

const pillar = record(
  { score: displayText, direction: displayText, confidence: displayText },
  { name: member(displayText, 'name', 'label') },
);

/** The pillars as a list, or as maps by their names. */
function pillarList(view: unknown): Pillar[] {
  // The list form wins if it holds anything; the maps are read only when it is empty.
  const pillars = extractList(pillar)(pick(view, 'pillars'));
  if (pillars.length > 0) return pillars;
  // An absent map becomes an empty object, so no scores means no pillars and not an error. The
  // scores decide which pillars exist, and the other maps only add to them: scores { 宏观: 8 } with
  // directions { 宏观: 'Bullish' } give one pillar holding both. A name found only among the
  // directions is left out.
  const table = (...keys: string[]) => asRecord(pick(view, ...keys)) ?? {};
  return Object.entries(table('pillar_scores', 'scores')).map(([name, score]) =>
    pillar({
      name,
      score,
      direction: lookUp(table('pillar_directions'), name),
      confidence: lookUp(table('pillar_confidence'), name),
    }),
  );
}

/**
 * A signal may lack its category here, since signalList can fill it in from the group that holds
 * it.
 */
const signal = record(
  { category: displayText },
  {
    name: member(displayText, 'name', 'indicator', 'title'),
    note: member(displayText, 'note', 'reason', 'conclusion', 'summary'),
  },
);

function signalList(view: unknown): Signal[] {
  // The group's key becomes the category of a signal that has none of its own. A signal under
  // leading with an empty category ends up as leading.
  const grouped = Object.entries(asRecord(pick(view, 'signal_groups')) ?? {}).flatMap(
    ([category, signals]) =>
      extractList(signal)(signals).map((one) => ({ ...one, category: one.category || category })),
  );
  // The sources are never merged. The first list with entries is taken, raw_signals before
  // signals, and the grouped ones serve only when both are empty.
  const lists = ['raw_signals', 'signals'].map((key) => extractList(signal)(pick(view, key)));
  return lists.find((signals) => signals.length > 0) ?? grouped;
}

/** The dashboard's view of the market; an entry of the China quadrant is one of the same kind. */
export const fourPillarView = record(
  {},
  {
    ...results,
    title: displayTitle,
    quadrant: member(
      displayText,
      'quadrant',
      'current_quadrant',
      'china_quadrant',
      'overall_advice',
      'verdict',
    ),
    composite_score: member(displayText, 'composite_score', 'score', 'overall_score'),
    confidence: member(displayText, 'confidence', 'confidence_level', 'quality_gate'),
    advice: member(displayText, 'overall_advice', 'summary', 'reason', 'strategy_implication'),
    /** Beside its title in the list of candidates. */
    position: member(displayText, 'quadrant', 'reason', 'summary'),
    pillars: pillarList,
    signals: signalList,
    as_sent: anything,
  },
);

export const bottleneck = record(
  {},
  {
    max_layer: member(displayText, 'max_layer', 'layer', 'bottleneck_layer'),
    pressure_index: member(displayText, 'pressure_index', 'score'),
  },
);

/** It also describes itself in the fields that its own tab reads. */
export const schedulerStatus = record(
  { running: optional(flag) },
  {
    status: member(displayText, 'status', 'state'),
    run_at: member(displayText, 'last_run_at', 'next_run_at', 'last_run', 'next_run'),
  },
);

/**
 * The heat is kept as text because its last key is a category, which need not be a number.
 */
export const hotTopic = record(
  {},
  { title: displayTitle, heat: member(displayText, 'score', 'heat', 'category') },
);

export type PaperLoop = Infer<typeof paperLoop>;
export type PaperLoopMark = Infer<typeof paperLoopMark>;
export type PaperLoopMetrics = Infer<typeof paperLoopMetrics>;
export type Pillar = Infer<typeof pillar>;
type Signal = Infer<typeof signal>;
export type FourPillarView = Infer<typeof fourPillarView>;
export type Bottleneck = Infer<typeof bottleneck>;
export type SchedulerStatus = Infer<typeof schedulerStatus>;
export type HotTopic = Infer<typeof hotTopic>;
