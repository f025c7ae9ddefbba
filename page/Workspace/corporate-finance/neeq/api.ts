/*
 * Defines one function for each service, all built by `service` from the last part of the address
 * and a schema for the answer. The forms pass these functions on as `send`, and the types of their
 * results follow from the schemas, so a change to a field here shows up as a type error where it
 * is laid out.
 */
import { requestJson } from '#page/service/requests/request.ts';
import {
  anything,
  dictionary,
  flag,
  list,
  member,
  number,
  optional,
  record,
  text,
  type Schema,
} from '#page/service/requests/schema.ts';

/**
 * Called in two steps: the name and schema are fixed once, and the function that comes back takes
 * only the body.
 */
const service =
  <Answer>(name: string, answer: Schema<Answer>) =>
  (body: object) =>
    requestJson(`/api/finance/neeq/${name}`, answer, { body });

export const assessListing = service(
  'listing-assessment',
  record({
    summary: text,
    any_financial_met: flag,
    basic_eligibility: flag,
    basic_issues: list(text),
    financial_checks: list(
      record({ condition_id: text, condition_name: text, met: flag, detail: text }),
    ),
    ai_remediation: text,
  }),
);

export const scoreInnovation = service(
  'innovation-score',
  record({
    can_enter_innovation: flag,
    can_maintain_innovation: flag,
    eligible_standards: list(text),
    standard_checks: list(
      record({ standard_name: text, eligible: flag, details: dictionary(anything) }),
    ),
    recommendation: text,
  }),
);

/**
 * The gap may be missing, so the headline that shows it needs a fallback.
 */
export const assessBseReadiness = service(
  'bse-readiness',
  record({
    overall_ready: flag,
    any_standard_met: flag,
    estimated_gap_months: optional(number),
    base_condition_issues: list(text),
    standard_results: list(record({ standard_name: text, met: flag, gap_description: text })),
    ai_action_plan: text,
  }),
);

export const guideAnnualReport = service(
  'annual-report-guide',
  record({ deadline: text, audit_requirement: text, guide: text }),
);

/**
 * Takes just the `answer` member, so callers get a string, not a record.
 */
export const askTaxDesk = service('tax-advisory', member(text, 'answer'));
