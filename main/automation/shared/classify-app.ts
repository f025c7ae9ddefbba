import type { AppCategory } from '#bridge/automation/copilot.ts';

type Rule = [category: AppCategory, inProcessName: string[], inTitle: (string | RegExp)[]];

/** The first that fits holds: a shop tool in a browser tab is that tool, not a browser. */
const RULES: Rule[] = [
  ['wechat', ['wechat', 'weixin'], [/^(?!.*企业微信).*微信/s]],
  ['wecom', ['wxwork', 'wecom'], ['企业微信']],
  ['qianniu', ['aliworkbench', 'qianniu'], ['千牛']],
  ['wangwang', ['aliwangwang'], ['旺旺']],
  ['feige', ['feige'], ['飞鸽', '抖店']],
  ['pinduoduo_seller', [], ['拼多多商家', '多多商家']],
  ['xiaohongshu_seller', [], ['小红书商家', '小红书千帆']],
  ['jushuitan', [], ['聚水潭', 'jushuitan']],
  ['wangdiantong', [], ['旺店通', 'wangdiantong']],
  ['guanyiyun', [], ['管易云', 'guanyiyun']],
  ['feishu', ['feishu', 'lark'], ['飞书']],
  ['dingtalk', ['dingtalk'], ['钉钉']],
  ['browser', ['chrome', 'edge', 'firefox', 'brave'], []],
  ['email', ['outlook', 'foxmail'], ['邮']],
  ['spreadsheet', ['excel', 'wps'], ['.xlsx']],
  ['document', ['word'], ['.docx']],
];

/** What kind of application a window belongs to. The shop tools' and messengers' kinds are their keys in `APP_SAFETY`. */
export function classifyApp(window: { app?: string; title?: string }): AppCategory {
  const app = (window.app ?? '').toLowerCase();
  const title = (window.title ?? '').toLowerCase();
  const rule = RULES.find(
    ([, inProcessName, inTitle]) =>
      inProcessName.some((part) => app.includes(part)) ||
      inTitle.some((part) => (typeof part === 'string' ? title.includes(part) : part.test(title))),
  );
  return rule?.[0] ?? 'other';
}
