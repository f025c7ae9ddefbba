import { call, event } from '../contract.ts';

/** Safe: the AI reads and operates. Read-only: it drafts, a person sends. Banned: no automation at all. */
export type SafetyZone = 'safe' | 'readonly' | 'banned';

export interface AppSafetyProfile {
  zone: SafetyZone;
  label: string;
  canRead: boolean;
  canWrite: boolean;
  readMethod: 'cdp' | 'accessibility' | 'none';
  writePolicy: 'ai_direct' | 'human_clipboard' | 'forbidden';
}

/** CSS selectors for the web page of an ERP, each with its alternatives. */
export interface ErpDomProfile {
  orderListSelector: string;
  orderDetailSelector: string;
  customerNameSelector: string;
  orderStatusSelector: string;
  remarkInputSelector: string;
}

/** Zone and policy are missing for an application that nobody knows. */
export interface WriteCheck extends Partial<Pick<AppSafetyProfile, 'zone' | 'writePolicy'>> {
  canWrite: boolean;
  reason: string;
}

export interface ReplyDraft {
  customerName: string;
  customerQuery: string;
  aiReply: string;
  /** From 0 to 1. */
  confidence: number;
  /** The key of an application with a safety zone, or `unknown`. */
  sourceApp: string;
}

export type ReplyStatus = 'pending' | 'copied' | 'sent' | 'skipped' | 'escalated';

export interface CopilotReply extends ReplyDraft {
  id: string;
  /** A `ReplyStatus`, or whatever else a caller has set. */
  status: string;
  createdAt: string;
  copiedAt?: string;
}

export type ReplyStats = Record<ReplyStatus, number>;

export interface ReplyOutcome {
  success: boolean;
  error?: string;
}

export const ecommerceCsRows = {
  ecommerceCs: {
    getAppSafety: call('ecommerceCs:getAppSafety')<(appKey: string) => AppSafetyProfile | null>(),
    getAllSafety: call('ecommerceCs:getAllSafety')<() => Record<string, AppSafetyProfile>>(),
    getErpProfile: call('ecommerceCs:getErpProfile')<(erpKey: string) => ErpDomProfile | null>(),
    canWrite: call('ecommerceCs:canWrite')<(appKey: string) => WriteCheck>(),
    addReply: call('ecommerceCs:addReply')<(reply: ReplyDraft) => CopilotReply>(),
    copyReply: call('ecommerceCs:copyReply')<(replyId: string) => ReplyOutcome>(),
    updateStatus: call('ecommerceCs:updateStatus')<
      (replyId: string, status: string) => ReplyOutcome
    >(),
    pendingReplies: call('ecommerceCs:pendingReplies')<() => CopilotReply[]>(),
    stats: call('ecommerceCs:stats')<() => ReplyStats>(),
    onNewReply: event('ecommerceCs:newReply')<CopilotReply>(),
    onReplyUpdated: event('ecommerceCs:replyUpdated')<CopilotReply>(),
  },
};
