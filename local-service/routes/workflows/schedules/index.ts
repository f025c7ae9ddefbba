import { marketRoutes } from './market.ts';
import { pipelineRoutes } from './pipelines.ts';
import { taskRoutes } from './tasks.ts';

/** Recurring tasks, pipelines and their templates. Tasks also run by the clock, pipelines only when asked to. */
export const scheduleRoutes = [...taskRoutes, ...pipelineRoutes, ...marketRoutes];
