/*
 * Turns the service's loosely shaped answers into the records that the cards and panels render. In
 * each `record`, the first group reads fields under their own names, while the second is given the
 * whole record and can draw on alternative or nested keys. This is where differing spellings of a
 * field meet, so the components know only one name for each. The exported types are inferred from
 * the parsers and change with them.
 */
import {
  flag,
  isRecord,
  list,
  mapped,
  member,
  optional,
  record,
  webAddress,
  type Infer,
} from '#page/service/requests/schema.ts';
import { candidateFields, quote } from '../client/candidates.ts';
import { displayList, displayText, displayTitle } from '../client/display.ts';
import { figure } from '../client/values.ts';

/** A source in one line, whether it comes as a text or as a record. */
function evidenceText(evidence: unknown): string {
  // Anything that isn't a record, such as a plain text, is shown as it is and skips the steps
  // below.
  if (!isRecord(evidence)) return displayText(evidence);
  // Each group of keys yields one part, with later keys standing in for earlier ones. { name:
  // '年报', updated: '每季', required: true } becomes '年报 · 每季 · 必需复核'.
  const parts = [['name', 'type'], ['detail', 'pattern', 'updated', 'count'], ['url']].map((keys) =>
    member(displayText, ...keys)(evidence),
  );
  // Only a literal true adds the mark, not 1 or 'true'. The filter drops false and empty parts, so
  // no separator is left hanging.
  return [...parts, evidence['required'] === true && '必需复核'].filter(Boolean).join(' · ');
}

/**
 * Sources without any text are dropped after the conversion. A list of blank ones thus counts as
 * empty, and the deep card can show its fallback.
 */
const evidenceTexts = mapped(list(evidenceText), (texts) => texts.filter(Boolean));

/**
 * The label falls back on the category, and the evidence may come under either of two names.
 */
const validationItem = record(
  {
    conclusion: displayText,
    status: displayText,
    severity: displayText,
    key_metrics: displayList,
    verification_questions: displayList,
  },
  {
    label: member(displayText, 'label', 'category'),
    evidence: member(evidenceTexts, 'evidence_sources', 'sources'),
  },
);

/** An older service sends no `risk_validation`, only a verdict of its own. */
export const disruptionAssessment = record(
  {
    risk_validation: record({
      position_guardrails: record({
        suggested_max_position: figure,
        stop_loss_reference: displayText,
      }),
      validation_items: list(validationItem),
    }),
  },
  {
    verdict: member(displayText, 'risk_validation.overall_status', 'verdict'),
    reasoning: member(displayText, 'risk_validation.summary', 'reasoning', 'summary'),
    disruption_score: member(figure, 'disruption_score', 'score'),
  },
);

/**
 * Here 'verify' can stand in for the conclusion, so a check that only says what to verify still
 * has a text.
 */
const tickerCheck = record(
  {
    topic: displayText,
    metric: displayText,
    status: displayText,
    verification_gaps: displayList,
  },
  { conclusion: member(displayText, 'conclusion', 'verify') },
);

/**
 * The quote may be missing, and the card then says so. News addresses pass through webAddress,
 * which is what keeps script addresses from becoming links.
 */
const liveValidation = record({
  status: displayText,
  summary: displayText,
  quote: optional(quote),
  valuation_snapshot: record({ summary: displayText }),
  financial_quality: record(
    { ocf_to_profit_ratio: displayText, revenue_growth_yoy: figure },
    { summary: member(displayText, 'summary', 'status') },
  ),
  news_evidence: list(
    record({
      title: displayText,
      source: displayText,
      published_at: displayText,
      url: webAddress,
    }),
  ),
  verification_gaps: displayList,
  ticker_specific_checks: list(tickerCheck),
});

/**
 * `Boolean` as a parser turns a missing flag into false and any truthy value into true. The
 * direction itself stands in where no separate label is sent.
 */
const tradeValidation = record(
  {
    direction: displayText,
    core_hypothesis: displayText,
    verification_metrics: displayList,
    disconfirming_conditions: displayList,
    catalysts: displayList,
    valuation_status: record(
      { watch_metrics: displayList },
      { summary: member(displayText, 'summary', 'status') },
    ),
    position_risk: record({
      suggested_max_position: figure,
      stop_loss: displayText,
      borrow_check: displayText,
    }),
    live_validation: optional(liveValidation),
    evidence_sources: evidenceTexts,
    not_investment_advice: Boolean,
  },
  { direction_label: member(displayText, 'direction_label', 'direction') },
);

/** One entry of the short or long lists. */
export const tradeCandidate = record(
  { disruption_score: figure, trade_validation: optional(tradeValidation) },
  {
    ...candidateFields,
    direction: member(displayText, 'trade_validation.direction', 'signal_type'),
    signal: member(displayText, 'signal_type', 'strength', 'score'),
    reason: member(displayText, 'reason', 'rationale', 'summary', 'description'),
  },
);

/**
 * Metric values stay display texts with their unit beside them, because they are only printed and
 * never calculated with.
 */
const deepCheck = record(
  {
    metric: displayText,
    status: displayText,
    conclusion: displayText,
    metrics: list(record({ name: displayText, value: displayText, unit: displayText })),
    evidence_sources: evidenceTexts,
    verification_gaps: displayList,
  },
  { label: member(displayText, 'label', 'category') },
);

/**
 * The quote is required here, unlike in the live validation, and the card relies on that. Margin
 * and inventory are figures, as they are formatted later, while the two ratios are printed as they
 * come.
 */
export const deepValidation = record({
  ticker: displayText,
  scope: displayText,
  summary: displayText,
  overall_status: displayText,
  quote,
  fundamentals: record({
    forward_pe: displayText,
    price_to_sales_ttm: displayText,
    gross_margin: figure,
    inventory: figure,
  }),
  evidence_sources: evidenceTexts,
  checks: list(deepCheck),
  not_investment_advice: Boolean,
});

/** A holding, a consensus, a layer or a prediction. */
export const institutionSignal = record(
  {},
  {
    title: displayTitle,
    state: member(displayText, 'ticker', 'status', 'weight_pct', 'allocation_pct'),
    reason: member(displayText, 'reason', 'summary', 'signal', 'description', 'thesis'),
  },
);

/**
 * The panel reads `is_demo` to mark both its header and the accuracy tile, so a demo rate isn't
 * taken for a measured one.
 */
export const predictionAccuracy = record(
  { verified_count: figure, is_demo: flag },
  { accuracy: member(figure, 'accuracy', 'overall_accuracy') },
);

/**
 * Inferred from the parser above, so a field added there appears here without a second
 * declaration.
 */
export type ValidationItem = Infer<typeof validationItem>;
export type DisruptionAssessment = Infer<typeof disruptionAssessment>;
export type TickerCheck = Infer<typeof tickerCheck>;
export type LiveValidation = Infer<typeof liveValidation>;
export type TradeValidation = Infer<typeof tradeValidation>;
export type TradeCandidate = Infer<typeof tradeCandidate>;
export type DeepCheck = Infer<typeof deepCheck>;
export type DeepValidation = Infer<typeof deepValidation>;
export type InstitutionSignal = Infer<typeof institutionSignal>;
