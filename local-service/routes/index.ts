import { Refusal, routes, type Routes, type SocketRoutes } from '../http/routes.ts';
import { accountRoutes } from './account.ts';
import { chatRoutes, chatSockets } from './chat.ts';
import { controlRoutes } from './control.ts';
import { designRoutes } from './design.ts';
import { documentRoutes } from './documents.ts';
import { experimentRoutes } from './experiments.ts';
import { graphRoutes } from './graph.ts';
import { insightRoutes } from './insights.ts';
import { knowledgeRoutes } from './knowledge.ts';
import { solutionRoutes } from './solutions.ts';
import { signInRoutes } from './users.ts';
import { webRoutes } from './web.ts';

/** For everybody. */
const openRoutes: Routes = {
  ...routes({ 'GET /api/health': () => ({ status: 'ok', service: 'kiv-local', demo: true }) }),
  ...controlRoutes,
  ...signInRoutes,
  ...webRoutes,
  ...experimentRoutes,
};

/** For who is signed in: one line for each family. */
const memberRoutes: Routes = {
  ...solutionRoutes,
  ...accountRoutes,
  ...documentRoutes,
  ...designRoutes,
  ...graphRoutes,
  ...knowledgeRoutes,
  ...insightRoutes,
  ...chatRoutes,
};

export const allRoutes: Routes = { ...openRoutes, ...membersOnly(memberRoutes) };

export const allSockets: SocketRoutes = { ...chatSockets };

function membersOnly(table: Routes): Routes {
  return Object.fromEntries(
    Object.entries(table).map(([address, route]) => [
      address,
      (ask) => {
        if (!ask.account) throw new Refusal(401, '登录已过期，请重新登录');
        return route(ask);
      },
    ]),
  );
}
