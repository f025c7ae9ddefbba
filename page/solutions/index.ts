import { fillCatalogue } from './catalogue.ts';
import type { SolutionDefinition } from './records.ts';

/** The order in which screens list the solutions; each is defined in the file of its name. */
const ORDER = [
  'labor-dispatch',
  'law-firm',
  'finance-tax-service',
  'hk-finance-tax',
  'construction-cost',
  'clinic-respiratory',
  'smb-operations',
  'study-abroad-consulting',
  'education-training',
  'ecommerce-brand-service',
  'insurance-operations',
  'investment-research',
  'professional-service-marketing',
  'acquisition-growth',
  'government-procurement',
  'agriculture-tech',
  'real-estate-management',
  'ip-agency',
  'tax-agency',
  'pharmaceutical-compliance',
  'logistics-supply-chain',
  'capital-markets',
  'oem-manufacturing',
  'legacy-erp-ai',
];

const found = import.meta.glob<SolutionDefinition>('./definitions/*.ts', {
  eager: true,
  import: 'default',
});

fillCatalogue(ORDER.flatMap((id) => found[`./definitions/${id}.ts`] ?? []));

export { getPrimaryAgent, getSolution, SOLUTIONS } from './catalogue.ts';
export * from './lookups/command-text.ts';
export * from './lookups/profile.ts';
export type * from './records.ts';
export * from './lookups/status.ts';
export * from './theme.ts';
