import type { Scene } from '../scene.ts';
import { attachment } from './attachment.ts';
import { bookkeeping } from './bookkeeping/index.ts';
import { building } from './building/index.ts';
import { cough } from './care/cough.ts';
import { insuranceClaim } from './care/insurance-claim.ts';
import { weight } from './care/weight.ts';
import { company } from './company/index.ts';
import { dueDiligence } from './due-diligence.ts';
import { corporateTax } from './finance/corporate-tax.ts';
import { hkProfitsTax } from './finance/hk-profits-tax.ts';
import { incomeTax } from './finance/income-tax.ts';
import { vat } from './finance/vat.ts';
import { appeal } from './legal/appeal.ts';
import { companyLaw } from './legal/company-law.ts';
import { contractReview } from './legal/contract-review.ts';
import { everyday } from './legal/everyday.ts';
import { hearing } from './legal/hearing.ts';
import { labourCompensation } from './legal/labour-compensation.ts';
import { latePayment } from './legal/late-payment.ts';
import { limitation } from './legal/limitation.ts';
import { litigationFee } from './legal/litigation-fee.ts';
import { loan } from './legal/loan.ts';
import { adWords } from './market/ad-words.ts';
import { customerReply } from './market/customer-reply.ts';
import { interviews } from './market/interviews.ts';
import { quoteFollowUp } from './market/quote-follow-up.ts';
import { valuation } from './market/valuation.ts';
import { annualLeave } from './people/annual-leave.ts';
import { courseRefund } from './people/course-refund.ts';
import { dispatch } from './people/dispatch.ts';
import { doubleWage } from './people/double-wage.ts';
import { greeting } from './people/greeting.ts';
import { nonCompete } from './people/non-compete.ts';
import { overtime } from './people/overtime.ts';
import { servicePay } from './people/service-pay.ts';
import { socialInsurance } from './people/social-insurance.ts';
import { studyAbroad } from './people/study-abroad.ts';
import { workInjury } from './people/work-injury.ts';
import { selling } from './selling/index.ts';

/** Everything the experts can speak about: one file each. Where two fit alike, the first answers. */
export const scenes: Scene[] = [
  labourCompensation,
  contractReview,
  litigationFee,
  loan,
  latePayment,
  limitation,
  appeal,
  hearing,
  ...companyLaw,
  ...everyday,
  doubleWage,
  nonCompete,
  workInjury,
  ...dispatch,
  vat,
  incomeTax,
  corporateTax,
  ...bookkeeping,
  hkProfitsTax,
  ...selling,
  ...building,
  ...company,
  overtime,
  annualLeave,
  servicePay,
  socialInsurance,
  studyAbroad,
  courseRefund,
  customerReply,
  quoteFollowUp,
  adWords,
  valuation,
  interviews,
  cough,
  weight,
  insuranceClaim,
  dueDiligence,
  greeting,
  attachment,
];
