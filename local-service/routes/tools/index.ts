import { accountingTools } from './accounting.ts';
import { buildingTools } from './building.ts';
import { capitalTools } from './capital.ts';
import { peopleTools } from './people.ts';
import { researchTools } from './research.ts';
import { sellingTools } from './selling.ts';
import { taxTools } from './tax.ts';
import { workTools } from './work.ts';

/** What the forms of the tools tab ask for. */
export const toolRoutes = [
  ...workTools,
  ...taxTools,
  ...accountingTools,
  ...buildingTools,
  ...peopleTools,
  ...sellingTools,
  ...capitalTools,
  ...researchTools,
];
