import { ecommerceCsRows } from '#bridge/automation/ecommerce-cs.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { APP_SAFETY, checkWrite, getAppSafety } from '../shared/safety-zones.ts';
import { ERP_DOM_PROFILES } from './erp-profiles.ts';
import { page } from './state.ts';

const replies = () => import('./replies.ts');

export const setEcommerceCSMainWindow = page.set;

export const setupEcommerceCsBridgeIPC = () =>
  registerChannels(ecommerceCsRows, {
    'ecommerceCs:getAppSafety': getAppSafety,
    'ecommerceCs:getAllSafety': () => APP_SAFETY,
    'ecommerceCs:getErpProfile': (erpKey) => rowOf(ERP_DOM_PROFILES, erpKey) ?? null,
    'ecommerceCs:canWrite': checkWrite,
    'ecommerceCs:addReply': async (draft) => (await replies()).addCopilotReply(draft),
    'ecommerceCs:copyReply': (id) =>
      attempt(async () => (await replies()).copyReplyToClipboard(id)),
    'ecommerceCs:updateStatus': (id, status) =>
      attempt(async () => (await replies()).updateReplyStatus(id, status)),
    'ecommerceCs:pendingReplies': async () => (await replies()).getPendingReplies(),
    'ecommerceCs:stats': async () => (await replies()).getReplyStats(),
  });
