import { marketRoutes } from './market.ts';
import { pipelineRoutes } from './pipelines.ts';
import { taskRoutes } from './tasks.ts';

/** Recurring tasks, pipelines and their templates. No clock runs here: they run when they are asked to. */
export const scheduleRoutes = [...taskRoutes, ...pipelineRoutes, ...marketRoutes];
