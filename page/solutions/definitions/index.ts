import type { SolutionDefinition } from '../records.ts';

/** In the order in which screens list them. */
export const definitions: SolutionDefinition[] = [];
