import type { ErpDomProfile } from '#bridge/automation/ecommerce-cs.ts';

/** Served as they are; nothing here reads a page with them, and none was tried against its vendor's page. */
export const ERP_DOM_PROFILES: Readonly<Record<string, ErpDomProfile>> = {
  jushuitan: {
    orderListSelector: '.order-list tbody tr, .ant-table-row, [data-order-id]',
    orderDetailSelector: '.order-detail, .ant-drawer-body',
    customerNameSelector: '.buyer-name, [data-field="buyer_name"]',
    orderStatusSelector: '.order-status, [data-field="status"]',
    remarkInputSelector: 'textarea[name="remark"], .remark textarea',
  },
  wangdiantong: {
    orderListSelector: '.trade-list tbody tr, .el-table__row',
    orderDetailSelector: '.trade-detail, .el-drawer__body',
    customerNameSelector: '.buyer-nick, [data-field="buyer_nick"]',
    orderStatusSelector: '.trade-status, [data-field="trade_status"]',
    remarkInputSelector: 'textarea[name="cs_remark"], .cs-remark textarea',
  },
  guanyiyun: {
    orderListSelector: '.order-grid tbody tr, .x-grid-row',
    orderDetailSelector: '.order-detail, .x-window-body',
    customerNameSelector: '.vip-name, [data-field="vip_name"]',
    orderStatusSelector: '.order-state, [data-field="delivery_state"]',
    remarkInputSelector: 'textarea[name="seller_memo"], .seller-memo textarea',
  },
};
