import { fillCatalogue } from './catalogue.ts';
import { ORDER } from './order.ts';
import type { SolutionDefinition } from './records.ts';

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
