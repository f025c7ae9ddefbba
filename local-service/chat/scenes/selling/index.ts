import type { Scene } from '#local-service/chat/scene.ts';
import { campaignRoi } from './campaign-roi.ts';
import { commissionQuote } from './commission-quote.ts';
import { consumerClaim } from './consumer-claim.ts';
import { everyday } from './everyday.ts';
import { settlement } from './settlement.ts';
import { settlementSheet } from './settlement-sheet.ts';

/** What the operators of online shops ask. */
export const selling: Scene[] = [
  settlementSheet,
  settlement,
  campaignRoi,
  commissionQuote,
  consumerClaim,
  ...everyday,
];
