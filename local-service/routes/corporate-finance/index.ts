import { consolidatedRoutes } from './consolidated/projects.ts';

/** The workbenches under /api/finance. */
export const corporateFinanceRoutes = [...consolidatedRoutes];
