import { Refusal, routes, type Routes, type SocketRoutes } from '../http/routes.ts';
import { toolRoutes } from '../tools/index.ts';
import { noticeRoutes } from './account/notices.ts';
import { recordRoutes } from './account/records.ts';
import { signInRoutes } from './account/sign-in.ts';
import { solutionRoutes } from './account/solutions.ts';
import { webRoutes } from './account/web.ts';
import { controlRoutes } from './control.ts';
import { chatRoutes, chatSockets } from './experts/chat.ts';
import { designRoutes } from './experts/design.ts';
import { documentRoutes } from './experts/documents.ts';
import { experimentRoutes } from './experts/experiments.ts';
import { graphRoutes } from './experts/graph.ts';
import { insightRoutes } from './experts/insights.ts';
import { knowledgeRoutes } from './experts/knowledge.ts';
import { researchRoutes } from './experts/research.ts';
import { approvalRoutes, approvalSockets } from './workflows/approvals.ts';
import { workflowCanvasRoutes } from './workflows/canvas.ts';
import { workflowLibraryRoutes } from './workflows/library.ts';
import { workflowExportRoutes, workflowRunRoutes, workflowSockets } from './workflows/runs.ts';
import { workflowWatchRoutes } from './workflows/watch.ts';

// One line for each family.

const forEverybody: Routes = {
  ...routes({ 'GET /api/health': () => ({ status: 'ok', service: 'kiv-local', demo: true }) }),
  ...controlRoutes,
  ...signInRoutes,
  ...webRoutes,
  ...experimentRoutes,
  ...workflowExportRoutes,
};

const forMembers: Routes = {
  ...solutionRoutes,
  ...noticeRoutes,
  ...recordRoutes,
  ...chatRoutes,
  ...documentRoutes,
  ...designRoutes,
  ...graphRoutes,
  ...knowledgeRoutes,
  ...insightRoutes,
  ...researchRoutes,
  ...toolRoutes,
  ...approvalRoutes,
  ...workflowRunRoutes,
  ...workflowLibraryRoutes,
  ...workflowCanvasRoutes,
  ...workflowWatchRoutes,
};

/** Sockets ask for a sign-in themselves, each in its own way. */
export const allSockets: SocketRoutes = {
  ...chatSockets,
  ...approvalSockets,
  ...workflowSockets,
};

const signedIn = (table: Routes): Routes =>
  Object.fromEntries(
    Object.entries(table).map(([address, route]) => [
      address,
      (ask) => {
        if (!ask.account) throw new Refusal(401, '登录已过期，请重新登录');
        return route(ask);
      },
    ]),
  );

export const allRoutes: Routes = { ...forEverybody, ...signedIn(forMembers) };
