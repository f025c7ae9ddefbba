/*
 * Maps five POST endpoints to calculations that work from the request body alone, with no stored
 * record read. The tax answer is a plain string, so it is wrapped in an object.
 */
import { routes } from '#local-service/http/routes.ts';
import { annualGuide, taxAnswer } from './advice.ts';
import { assessBseReadiness, assessListing, scoreInnovation } from './standards.ts';

export const neeqRoutes = routes({
  'POST /api/finance/neeq/listing-assessment': ({ body }) => assessListing(body),
  'POST /api/finance/neeq/innovation-score': ({ body }) => scoreInnovation(body),
  'POST /api/finance/neeq/bse-readiness': ({ body }) => assessBseReadiness(body),
  'POST /api/finance/neeq/annual-report-guide': ({ body }) => annualGuide(body),
  'POST /api/finance/neeq/tax-advisory': ({ body }) => ({ answer: taxAnswer(body) }),
});
