import { routes, type Routes } from '../http/routes.ts';
import { controlRoutes } from './control.ts';

/** Every family of routes: one line each. */
export const allRoutes: Routes = {
  ...routes({ 'GET /api/health': () => ({ status: 'ok', service: 'kiv-local', demo: true }) }),
  ...controlRoutes,
};
