import { canvasRoutes } from './canvas.ts';
import { instanceRoutes, instanceSockets } from './instances.ts';
import { libraryRoutes } from './library.ts';
import { monitoringRoutes } from './monitoring.ts';

/** What lies under /api/{kind}/workflow-os. */
export const engineRoutes = [
  ...canvasRoutes,
  ...instanceRoutes,
  ...instanceSockets,
  ...libraryRoutes,
  ...monitoringRoutes,
];
