import { campaign, lateParcel, minutes, quotation } from './customers.ts';
import { dismissal } from './dismissal.ts';
import {
  bodyMass,
  buildingEstimate,
  courseRefund,
  medicalClaim,
  overtime,
  valuation,
  vat,
} from './figures.ts';
import type { Example } from './scene.ts';

/** One for each kind of expert; together they show every feature of the protocol. */
export const examples: Example[] = [
  dismissal,
  vat,
  overtime,
  buildingEstimate,
  valuation,
  medicalClaim,
  courseRefund,
  bodyMass,
  lateParcel,
  quotation,
  campaign,
  minutes,
];
