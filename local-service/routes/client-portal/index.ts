/*
 * Joins the invite, message, reply, work and statistics routes into one list for the client
 * portal.
 */
import { inviteRoutes } from './invites.ts';
import { messageRoutes } from './messages.ts';
import { replyRoutes } from './replies.ts';
import { statisticsRoutes } from './statistics.ts';
import { workRoutes } from './work.ts';

export const clientPortalRoutes = [
  ...inviteRoutes,
  ...messageRoutes,
  ...replyRoutes,
  ...workRoutes,
  ...statisticsRoutes,
];
