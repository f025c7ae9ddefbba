import type { ErpConfigGuide, ErpRegistryInfo } from '#bridge/automation/erp-setup.ts';

export interface ErpRegistryEntry extends ErpRegistryInfo {
  processNames: string[];
  registryPaths?: string[];
  /** Its package in the Windows package manager. */
  wingetId?: string;
}

const erp = { category: 'erp', zone: 'safe' } as const;
const csTool = { category: 'cs_tool', zone: 'readonly' } as const;

export const ERP_REGISTRY: readonly ErpRegistryEntry[] = [
  {
    id: 'jushuitan',
    name: '聚水潭 ERP',
    ...erp,
    downloadUrl: 'https://www.jushuitan.com/',
    webUrl: 'https://www.erp321.com/',
    processNames: ['jushuitan', 'JST'],
    registryPaths: ['HKLM\\SOFTWARE\\JuShuiTan', 'HKCU\\SOFTWARE\\JuShuiTan'],
    configGuide: '登录后在「系统设置→开放平台」中获取 AppKey，配置到 Kiv Zidever 方案设置',
  },
  {
    id: 'wangdiantong',
    name: '旺店通 ERP',
    ...erp,
    downloadUrl: 'https://www.wangdian.cn/',
    webUrl: 'https://erp.huice.com/',
    processNames: ['wangdiantong', 'WDT'],
    registryPaths: ['HKLM\\SOFTWARE\\WangDianTong'],
    configGuide: '登录后在「设置→API 授权」中生成密钥，配置到 Kiv Zidever 方案设置',
  },
  {
    id: 'guanyiyun',
    name: '管易云 ERP',
    ...erp,
    downloadUrl: 'https://www.guanyiyun.com/',
    webUrl: 'https://login.guanyierp.com/',
    processNames: ['guanyiyun', 'GYY'],
    registryPaths: ['HKLM\\SOFTWARE\\GuanYiCloud'],
    configGuide: '登录后在「系统管理→接口管理」中获取授权信息',
  },
  {
    id: 'qianniu',
    name: '千牛工作台',
    ...csTool,
    downloadUrl: 'https://work.taobao.com/',
    processNames: ['AliWorkbench', '千牛工作台'],
    registryPaths: ['HKLM\\SOFTWARE\\AliWorkbench'],
    configGuide: '安装后用淘宝商家账号登录即可，Kiv Zidever 通过 Accessibility API 只读消息',
  },
  {
    id: 'wangwang',
    name: '阿里旺旺',
    ...csTool,
    downloadUrl: 'https://wangwang.taobao.com/',
    processNames: ['AliWangWang', 'AliIM'],
    registryPaths: ['HKLM\\SOFTWARE\\AliWangWang'],
    configGuide: '安装后登录即可，Kiv Zidever 自动读取聊天窗口消息',
  },
  {
    id: 'feige',
    name: '抖店飞鸽',
    ...csTool,
    downloadUrl: 'https://im.jinritemai.com/download',
    webUrl: 'https://im.jinritemai.com/',
    processNames: ['FeigeDianShang', 'Feige'],
    configGuide: '飞鸽为 Web 版，在浏览器中登录后 Kiv Zidever 通过 CDP 读取消息',
  },
];

export const findErp = (id: unknown): ErpRegistryEntry | undefined =>
  ERP_REGISTRY.find((row) => row.id === id);

export const unknownErp = (id: unknown): string => `未知 ERP: ${id}`;

export const listErps = (): ErpRegistryInfo[] =>
  ERP_REGISTRY.map(({ id, name, category, zone, webUrl, downloadUrl, configGuide }) => ({
    id,
    name,
    category,
    zone,
    webUrl,
    downloadUrl,
    configGuide,
  }));

export function getConfigGuide(id: unknown): ErpConfigGuide | null {
  const row = findErp(id);
  return row ? { id: row.id, name: row.name, guide: row.configGuide, zone: row.zone } : null;
}
