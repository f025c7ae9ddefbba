import type { Scene } from '#local-service/chat/scene.ts';
import { yearEndBonus } from '../finance/bonus-tax.ts';
import { researchDeduction } from '../finance/research-deduction.ts';
import { smallTaxpayer } from '../finance/small-taxpayer.ts';
import { stampDuty } from '../finance/stamp-duty.ts';
import { auditNotes } from './audit.ts';
import { capitalNotes } from './capital.ts';
import { deductionLimits } from './deduction-limits.ts';
import { depreciation } from './depreciation.ts';
import { disabilityLevy } from './disability-levy.ts';
import { everyday } from './everyday.ts';
import { hongKongNotes } from './hong-kong.ts';
import { invoiceNotes } from './invoices.ts';
import { materiality } from './materiality.ts';
import { ownerNotes } from './owners.ts';
import { taxBurden } from './tax-burden.ts';
import { voucher } from './voucher.ts';

/** The daily work of a bookkeeping, tax or audit firm. */
export const bookkeeping: Scene[] = [
  ...invoiceNotes,
  ...ownerNotes,
  voucher,
  smallTaxpayer,
  yearEndBonus,
  stampDuty,
  deductionLimits,
  researchDeduction,
  depreciation,
  disabilityLevy,
  materiality,
  taxBurden,
  ...everyday,
  ...auditNotes,
  ...capitalNotes,
  ...hongKongNotes,
];
