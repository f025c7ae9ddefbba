import { canvasRoutes } from './canvas.ts';
import { exportRoutes, instanceRoutes, instanceSockets } from './instances.ts';
import { libraryRoutes } from './library.ts';
import { monitoringRoutes } from './monitoring.ts';

/** What lies under /api/{kind}/workflow-os. */
export const engineRoutes = [
  ...canvasRoutes,
  ...exportRoutes,
  ...instanceRoutes,
  ...instanceSockets,
  ...libraryRoutes,
  ...monitoringRoutes,
];
