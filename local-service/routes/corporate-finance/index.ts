import { auditRoutes } from './audit/projects.ts';
import { consolidatedRoutes } from './consolidated/projects.ts';
import { ipoRoutes } from './ipo/projects.ts';
import { workAreaRoutes } from './ipo/work-areas.ts';
import { neeqRoutes } from './neeq/index.ts';

/** The workbenches under /api/finance. */
export const corporateFinanceRoutes = [
  ...auditRoutes,
  ...consolidatedRoutes,
  ...ipoRoutes,
  ...workAreaRoutes,
  ...neeqRoutes,
];
