import { fillCatalogue } from './catalogue.ts';
import { definitions } from './definitions/index.ts';

fillCatalogue(definitions);

export { getPrimaryAgent, getSolution, SOLUTIONS } from './catalogue.ts';
export * from './profile.ts';
export * from './read.ts';
export type * from './records.ts';
export * from './status.ts';
export * from './theme.ts';
