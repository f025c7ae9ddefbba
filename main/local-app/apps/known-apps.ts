/**
 * Holds the two fixed lists behind detection and look-up by name: desktop applications with what
 * each system calls them, and the bare names of command-line tools. Detection walks both lists,
 * while `findApp` matches a name or bundle from the first and takes the program or bundle to look
 * for from there.
 */
export interface KnownApp {
  name: string;
  /** What Windows calls its program. */
  program: string;
  /** What macOS calls it. */
  bundle: string;
  registryKey?: string;
}

/**
 * `key` is the part below `HKLM\SOFTWARE\`: 'JuShuiTan' becomes `HKLM\SOFTWARE\JuShuiTan`. Without
 * it `registryKey` stays undefined and detection goes straight to the program.
 */
const app = (name: string, program: string, bundle: string, key?: string): KnownApp => ({
  name,
  program,
  bundle,
  registryKey: key && `HKLM\\SOFTWARE\\${key}`,
});

export const APP_DETECTION_CHECKS = [
  app('WeChat', 'WeChat', 'WeChat.app'),
  app('WeCom', 'WXWork', '企业微信.app'),
  app('Feishu', 'Feishu', 'Feishu.app'),
  app('DingTalk', 'DingTalk', 'DingTalk.app'),
  app('QianNiu', 'AliWorkbench', '千牛工作台.app'),
  app('AliWangWang', 'AliIM', '阿里旺旺.app'),
  app('JuShuiTan', 'jushuitan', '聚水潭.app', 'JuShuiTan'),
  app('WangDianTong', 'wangdiantong', '旺店通.app', 'WangDianTong'),
  app('GuanYiYun', 'guanyiyun', '管易云.app', 'GuanYiCloud'),
  app('EastMoney', 'EmStock', '东方财富.app'),
  app('THS_iFinD', 'hexin', '同花顺.app'),
  app('TongDaXin', 'tdxw', '通达信.app'),
  app('Outlook', 'OUTLOOK', 'Microsoft Outlook.app'),
  app('Excel', 'EXCEL', 'Microsoft Excel.app'),
  app('Word', 'WINWORD', 'Microsoft Word.app'),
  app('PowerPoint', 'POWERPNT', 'Microsoft PowerPoint.app'),
  app('WPS', 'wps', 'WPS Office.app'),
  app('Photoshop', 'photoshop', 'Adobe Photoshop'),
  app('GIMP', 'gimp', 'GIMP.app'),
  app('LibreOffice', 'soffice', 'LibreOffice.app'),
  app('Blender', 'blender', 'Blender.app'),
];

export const CLI_TOOL_NAMES = [
  'libreoffice-cli',
  'gimp-cli',
  'blender-cli',
  'inkscape-cli',
  'kiv-calc',
];
