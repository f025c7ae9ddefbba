import { researchRoutes } from './research.ts';

/** Investment research. */
export const investRoutes = [...researchRoutes];
