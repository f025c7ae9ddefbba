/** "申请取消", "部分取消" and "退款关闭" leave an order as it was. */
const CHINESE =
  /(?<!部分|部分已|未|申请|请求|拒绝|待|不|退款|售后|维权|纠纷)(?:取消|关闭|關閉|作废|作廢)(?!中|失败|申请|待)/;
const ENGLISH =
  /(?<!partial |partially |not |un|refund |dispute )(?:cancell?ed|closed|voided)|^void$/;

/** Whether an order with this status came to nothing: 交易关闭, 已取消, TRADE_CLOSED. */
export const isClosed = (status: string): boolean =>
  CHINESE.test(status) || ENGLISH.test(status.toLowerCase().replaceAll(/[\s_-]+/g, ' '));
