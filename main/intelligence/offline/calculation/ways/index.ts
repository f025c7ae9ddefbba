import { costFee, costTax, estimate } from './building.ts';
import { litigationFee } from './court.ts';
import { surcharges, vat } from './vat.ts';
import { incomeTax, severance } from './wages.ts';
import type { Way } from './way.ts';

/** The first one that takes everything into account answers. */
export const WAYS: readonly Way[] = [
  surcharges,
  vat,
  severance,
  litigationFee,
  costTax,
  costFee,
  estimate,
  incomeTax,
];
