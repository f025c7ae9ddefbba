import { approvalRoutes, approvalSockets } from './approvals.ts';
import { runRoutes } from './runs/index.ts';

/** Workflows and what they ask people to approve. */
export const workflowRoutes = [...approvalRoutes, ...approvalSockets, ...runRoutes];
