import type { ReplyDraft } from '#bridge/automation/ecommerce-cs.ts';
import { mapped, number, record, text, withDefault } from '#page/service/requests/schema.ts';

const USUAL_CONFIDENCE = 0.8;

/** The reply that an action's `params` describe. */
export const draftOf = mapped(
  record({
    customer_name: withDefault(text, '客户'),
    customer_query: text,
    text,
    confidence: mapped(withDefault(number, USUAL_CONFIDENCE), (share) =>
      share >= 0 && share <= 1 ? share : USUAL_CONFIDENCE,
    ),
    source_app: withDefault(text, 'unknown'),
  }),
  (params): ReplyDraft => ({
    customerName: params.customer_name,
    customerQuery: params.customer_query,
    aiReply: params.text,
    confidence: params.confidence,
    sourceApp: params.source_app,
  }),
);
