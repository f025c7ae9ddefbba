/** An order stands when only a part, a request or its refund came to nothing: 申请取消, 退款已关闭, 不可取消. */
const CHINESE =
  /(?<!(?:部分|未|不|可|非|待|申请|请求|拒绝|驳回|退款|退货|换货|售后|维权|投诉|纠纷)已?)(?:取消|关闭|關閉|作废|作廢|交易失败)(?!(?:订单)?中|失败|申请|待|被|(?:退款|售后|维权)$)/;
const ENGLISH =
  /(?<!partial(?:ly)? |not |un|(?:refund|return|dispute|claim|after ?sales?) )(?:cancell?ed|closed|voided)|^(?:void|cancel)$/;

/** Whether an order with this status came to nothing: 交易关闭, 已取消, TRADE_CLOSED. */
export const isClosed = (status: string): boolean =>
  CHINESE.test(status) || ENGLISH.test(status.toLowerCase().replaceAll(/[\s_-]+/g, ' '));
