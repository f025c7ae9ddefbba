/*
 * Gives a workflow template its emoji from a fixed table keyed by template id. An id without an
 * entry takes the icon of what the template delivers, and a missing or empty kind counts as
 * 'document'.
 */
import { lookUp } from '#page/ui/format/index.ts';
import { deliverableIcon } from './display.ts';

/**
 * The type promises a string for any key, though an id may have no entry. A plain object also
 * inherits names such as 'constructor', so reads go through lookUp; the test expects that id to
 * get '📄'.
 */
const WORKFLOW_TEMPLATE_ICONS: Record<string, string> = {
  auto_voucher: '🧾',
  batch_voucher: '📋',
  report_export: '📊',
  period_end_close: '📅',
  tax_deadline_scan: '🔔',
  monthly_tax_filing: '🏛️',
  contract_review: '📜',
  case_analysis: '⚖️',
  compliance_check: '🛡️',
  compensation_calc: '🧮',
  litigation_cost: '💰',
  onboarding: '🤝',
  salary_calc: '💵',
  performance_review: '📈',
  labor_compliance: '⚖️',
  separation: '📤',
  bill_of_quantities: '📐',
  cost_estimation: '🏗️',
  settlement_audit: '🔍',
  change_order: '📝',
  bid_analysis: '🎯',
  stock_analysis: '📊',
  industry_research: '🔬',
  portfolio_review: '💼',
  macro_monitor: '🌍',
  copd_assessment: '🫁',
  pneumonia_treatment: '💊',
  pft_interpretation: '📉',
  lead_qualification: '🎯',
  deal_review: '🤝',
  quote_generation: '💹',
  campaign_planning: '📣',
  content_calendar: '📅',
  ab_test_design: '🧪',
  ticket_triage: '🎫',
  satisfaction_analysis: '⭐',
  sla_health_check: '⏱️',
  claims_processing: '📋',
  policy_renewal: '🔄',
  compliance_audit: '🛡️',
};

/** A template's own emoji, else that of what it delivers. */
export const workflowTemplateIcon = (templateId: string, deliverableKind?: string): string =>
  lookUp(WORKFLOW_TEMPLATE_ICONS, templateId) ?? deliverableIcon(deliverableKind || 'document');
