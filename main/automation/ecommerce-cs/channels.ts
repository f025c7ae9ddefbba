import { ecommerceCsRows } from '#bridge/automation/ecommerce-cs.ts';
import { attempting, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isText, withMessage } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { APP_SAFETY, checkWrite, getAppSafety } from '../shared/safety-zones.ts';
import { mainPage } from '../../support/page-link.ts';
import { ERP_DOM_PROFILES } from './erp-profiles.ts';

const replies = () => import('./replies.ts');

export const setEcommerceCSMainWindow = mainPage.set;

const isReplyId = withMessage(isText, '回复不存在');

export const setupEcommerceCsBridgeIPC = () =>
  registerChannels(ecommerceCsRows, {
    'ecommerceCs:getAppSafety': withArgs([anything], getAppSafety),
    'ecommerceCs:getAllSafety': noArgs(() => APP_SAFETY),
    'ecommerceCs:getErpProfile': withArgs(
      [anything],
      (erpKey) => rowOf(ERP_DOM_PROFILES, erpKey) ?? null,
    ),
    'ecommerceCs:canWrite': withArgs([anything], checkWrite),
    'ecommerceCs:addReply': withArgs([anything], async (draft) =>
      (await replies()).addCopilotReply(draft),
    ),
    'ecommerceCs:copyReply': attempting([isReplyId], async (id) =>
      (await replies()).copyReplyToClipboard(id),
    ),
    'ecommerceCs:updateStatus': attempting([isReplyId, anything], async (id, status) =>
      (await replies()).updateReplyStatus(id, status),
    ),
    'ecommerceCs:pendingReplies': noArgs(async () => (await replies()).getPendingReplies()),
    'ecommerceCs:stats': noArgs(async () => (await replies()).getReplyStats()),
  });
