// The process names by which an application's window is found, tried in order. No key is in both tables.

type ProcessTable = Readonly<Record<string, string[]>>;

/** The customer-service tools: read, and never written. */
export const APP_PROCESS_MAP: ProcessTable = {
  qianniu: ['AliWorkbench', '千牛工作台', 'AliIM'],
  wangwang: ['AliWangWang', 'wwbizsrv', 'AliIM'],
  feige: ['FeigeDianShang', 'Feige', 'FeiGe'],
};

/** The ERP clients of the safe zone. */
export const WRITE_ALLOWED_APPS: ProcessTable = {
  jushuitan: ['jushuitan', 'JST'],
  wangdiantong: ['wangdiantong', 'WDT'],
  guanyiyun: ['guanyiyun', 'GYY'],
};
