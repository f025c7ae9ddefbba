/** Only files, picked or watched, can be imported so far. */
export const erpSourceKinds: Record<string, { name: string; icon: string; description: string }> = {
  jushuitan: { name: '聚水潭', icon: '🌊', description: '自动读取聚水潭 ERP 订单和退款数据' },
  wangdiantong: { name: '旺店通', icon: '📦', description: '自动读取旺店通 ERP 发货和售后数据' },
  youzan: { name: '有赞', icon: '🏪', description: '有赞微商城/零售订单和会员数据' },
  pinduoduo: { name: '拼多多', icon: '🍊', description: '拼多多商家后台订单和退款数据' },
  shopify: { name: 'Shopify', icon: '🛍️', description: 'Shopify 店铺订单、退款和库存数据' },
  manual_csv: { name: 'CSV 导入', icon: '📄', description: '手动上传订单 CSV 文件进行对账' },
  api: { name: 'API 对接', icon: '🔗', description: '通过 REST API 获取订单数据' },
  webhook: { name: 'Webhook 推送', icon: '📡', description: '接收外部系统主动推送的订单事件' },
  watch_dir: {
    name: '目录监听',
    icon: '👁️',
    description: '监听本地文件夹，ERP 导出的 CSV/Excel 自动导入',
  },
};
