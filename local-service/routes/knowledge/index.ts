import { knowledgeBaseRoutes } from './bases.ts';
import { designRoutes } from './design.ts';
import { experimentRoutes } from './experiments.ts';
import { graphRoutes } from './graph.ts';
import { heatMapRoutes } from './heat-maps.ts';

/** Knowledge bases, the graph, the design engine and the screens for staff. */
export const knowledgeRoutes = [
  ...knowledgeBaseRoutes,
  ...designRoutes,
  ...experimentRoutes,
  ...graphRoutes,
  ...heatMapRoutes,
];
