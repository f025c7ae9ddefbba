import { researchRoutes } from './research.ts';
import { trackerRoutes } from './trackers.ts';

/** Investment research. */
export const investRoutes = [...researchRoutes, ...trackerRoutes];
