import { contractRoutes } from './contracts.ts';
import { noticeRoutes } from './notices.ts';
import { recordRoutes } from './records.ts';

/** What lies under /api/v1/account. */
export const accountRoutes = [...contractRoutes, ...noticeRoutes, ...recordRoutes];
