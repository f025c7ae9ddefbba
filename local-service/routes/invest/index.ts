import { backtestRoutes } from './desk/backtest.ts';
import { distillRoutes } from './desk/distill.ts';
import { interviewRoutes } from './desk/interviews.ts';
import { proposalRoutes } from './desk/proposals.ts';
import { opportunityRoutes } from './loop/opportunities.ts';
import { outlookRoutes } from './loop/outlook.ts';
import { paperLoopRoutes } from './loop/paper-loop.ts';
import { riskRoutes } from './loop/risks.ts';
import { researchRoutes } from './research.ts';
import { trackerRoutes } from './trackers.ts';

/** Investment research: `loop/` leads from an opportunity to its result, `desk/` holds the analyst's other work. */
export const investRoutes = [
  ...researchRoutes,
  ...trackerRoutes,
  ...opportunityRoutes,
  ...riskRoutes,
  ...paperLoopRoutes,
  ...outlookRoutes,
  ...distillRoutes,
  ...backtestRoutes,
  ...proposalRoutes,
  ...interviewRoutes,
];
