import { MAINLAND_PLACES } from '../../../support/values/places.ts';
import { simplified } from '../../../support/values/simplified.ts';

const HONG_KONG_SOLUTION = 'hk-finance-tax';
const MAINLAND = new RegExp(`内地|大陆|国内|${MAINLAND_PLACES}`);

/** The solution tells whose law is meant, unless the question names a place of the mainland. */
export const isHongKongs = (question: string, solutionId?: string): boolean =>
  solutionId === HONG_KONG_SOLUTION && !MAINLAND.test(simplified(question));
