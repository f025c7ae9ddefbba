import { call, event, later } from '../contract.ts';

export const ecommerceCsRows = {
  ecommerceCs: {
    getAppSafety: later(call('ecommerceCs:getAppSafety')<(appKey: string) => unknown>()),
    getAllSafety: later(call('ecommerceCs:getAllSafety')<() => unknown>()),
    getErpProfile: later(call('ecommerceCs:getErpProfile')<(erpKey: string) => unknown>()),
    canWrite: later(call('ecommerceCs:canWrite')<(appKey: string) => unknown>()),
    addReply: later(call('ecommerceCs:addReply')<(reply: unknown) => unknown>()),
    copyReply: later(call('ecommerceCs:copyReply')<(replyId: string) => unknown>()),
    updateStatus: later(
      call('ecommerceCs:updateStatus')<(replyId: string, status?: string) => unknown>(),
    ),
    pendingReplies: later(call('ecommerceCs:pendingReplies')<() => unknown>()),
    stats: later(call('ecommerceCs:stats')<() => unknown>()),
    onNewReply: event('ecommerceCs:newReply')<unknown>(),
    onReplyUpdated: event('ecommerceCs:replyUpdated')<unknown>(),
  },
};
