import { approvalRoutes, approvalSockets } from './approvals.ts';
import { engineRoutes } from './engine/index.ts';
import { scheduleRoutes } from './schedules/index.ts';
import { runRoutes } from './streams/index.ts';

/** Workflows and what they ask people to approve. */
export const workflowRoutes = [
  ...approvalRoutes,
  ...approvalSockets,
  ...runRoutes,
  ...engineRoutes,
  ...scheduleRoutes,
];
