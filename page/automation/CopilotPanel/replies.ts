import type { AppCategory } from '#bridge/automation/copilot.ts';

/** With the mark of its safety zone: banned, read-only or safe. */
export const APP_CATEGORY_LABELS: Record<AppCategory, string> = {
  wechat: '微信 🚫',
  wecom: '企业微信 🚫',
  qianniu: '千牛 ⚠️只读',
  wangwang: '旺旺 ⚠️只读',
  feige: '抖店飞鸽 ⚠️只读',
  pinduoduo_seller: '拼多多商家 ⚠️只读',
  xiaohongshu_seller: '小红书商家 ⚠️只读',
  jushuitan: '聚水潭 ERP ✅',
  wangdiantong: '旺店通 ERP ✅',
  guanyiyun: '管易云 ERP ✅',
  feishu: '飞书',
  dingtalk: '钉钉',
  browser: '浏览器',
  email: '邮箱',
  spreadsheet: '表格',
  document: '文档',
  other: '应用',
};

const LONG_TEXT = 200;

const forLongText = (label: string, length: number) => `已分析来自${label}的内容（${length}字）。

要点摘要：
1. 这是一段较长的文本内容
2. 建议将具体问题与文本一起发送，AI 可以提供更精准的分析

您可以问我：
- 帮我总结要点
- 帮我回复这段消息
- 检查其中的法律/财务风险`;

const forMessenger = (label: string) => `检测到您正在使用${label}。

我可以帮您：
• 润色/改写消息
• 分析对方意图
• 草拟回复话术
• 总结聊天要点

请复制聊天内容后按 Ctrl+Shift+M，或直接告诉我您需要什么帮助。`;

const forOfficeMessenger = (label: string) => `检测到您正在使用${label}。

我可以帮您：
• 草拟审批意见
• 优化文档内容
• 分析会议纪要
• 回复工作消息

请复制内容后按 Ctrl+Shift+M。`;

const GENERAL = `收到。请告诉我您需要什么帮助，或者从其他应用复制内容后按 Ctrl+Shift+M，我会自动分析。

当前支持的操作：
• 文本分析与改写
• 消息回复建议
• 文档内容审查
• 截图内容识别（Ctrl+Shift+S）`;

/** A fixed text, chosen by the request's length and the application in front. No expert is asked. */
export function cannedCopilotReply(text: string, category: AppCategory = 'other'): string {
  const label = APP_CATEGORY_LABELS[category];
  if (text.length > LONG_TEXT) return forLongText(label, text.length);
  if (category === 'wechat' || category === 'wecom') return forMessenger(label);
  if (category === 'feishu' || category === 'dingtalk') return forOfficeMessenger(label);
  return GENERAL;
}
