/*
 * Joins the routes of the folders, HTTP and sockets alike, into one flat table. Addresses must be
 * distinct across all of them: `makeRouter` throws when two differ only in the names of their
 * placeholders, so a new route can clash with one in another folder.
 */
import { controlRoutes } from '../http/control.ts';
import type { Route } from '../http/routes.ts';
import { accountRoutes } from './account/index.ts';
import { clientPortalRoutes } from './client-portal/index.ts';
import { commerceRoutes } from './commerce/index.ts';
import { dispatchRoutes } from './dispatch/index.ts';
import { corporateFinanceRoutes } from './corporate-finance/index.ts';
import { expertRoutes } from './experts/index.ts';
import { investRoutes } from './invest/index.ts';
import { knowledgeRoutes } from './knowledge/index.ts';
import { toolRoutes } from './tools/index.ts';
import { userRoutes } from './users/index.ts';
import { workflowRoutes } from './workflows/index.ts';

export const allRoutes: Route[] = [
  // One line for each folder.
  ...controlRoutes,
  ...accountRoutes,
  ...clientPortalRoutes,
  ...commerceRoutes,
  ...dispatchRoutes,
  ...corporateFinanceRoutes,
  ...expertRoutes,
  ...investRoutes,
  ...knowledgeRoutes,
  ...toolRoutes,
  ...userRoutes,
  ...workflowRoutes,
];
