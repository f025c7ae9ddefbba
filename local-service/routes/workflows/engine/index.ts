import { canvasRoutes } from './canvas.ts';
import { instanceRoutes, instanceSockets } from './instances.ts';
import { libraryRoutes } from './library.ts';
import { monitoringRoutes } from './monitoring.ts';
import { optimizationRoutes } from './optimization.ts';

/** What lies under /api/{kind}/workflow-os and /api/{kind}/optimization. */
export const engineRoutes = [
  ...canvasRoutes,
  ...instanceRoutes,
  ...instanceSockets,
  ...libraryRoutes,
  ...monitoringRoutes,
  ...optimizationRoutes,
];
