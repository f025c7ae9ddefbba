import { caseRoutes } from './cases.ts';
import { contractRoutes } from './contracts.ts';
import { accountDocumentRoutes } from './documents.ts';
import { noticeRoutes } from './notices.ts';
import { roiRoutes } from './roi.ts';
import { accountTaskRoutes } from './tasks.ts';

/** What lies under /api/v1/account, and the account's cases and return on investment. */
export const accountRoutes = [
  ...caseRoutes,
  ...contractRoutes,
  ...accountDocumentRoutes,
  ...noticeRoutes,
  ...roiRoutes,
  ...accountTaskRoutes,
];
