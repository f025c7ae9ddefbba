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

const HOW_TO_ASK =
  '副驾驶只接收文本，不作分析。请把它发到主窗口的「AI 对话」，由当前方案的专家回答。';

const forLongText = (
  label: string,
  length: number,
) => `已接收来自${label}的内容（${length}字），还没有作任何分析。

${HOW_TO_ASK}

发送时可以写明要求：
- 帮我总结要点
- 帮我回复这段消息
- 检查其中的法律/财务风险`;

const forMessenger = (label: string) => `检测到您正在使用${label}。

专家可以帮您：
• 润色/改写消息
• 分析对方意图
• 草拟回复话术
• 总结聊天要点

${HOW_TO_ASK}`;

const forOfficeMessenger = (label: string) => `检测到您正在使用${label}。

专家可以帮您：
• 草拟审批意见
• 优化文档内容
• 分析会议纪要
• 回复工作消息

${HOW_TO_ASK}`;

const GENERAL = `收到。${HOW_TO_ASK}

专家可以帮您：
• 文本分析与改写
• 消息回复建议
• 文档内容审查`;

/** A fixed text, chosen by the request's length and the application in front. No expert is asked. */
export function cannedCopilotReply(text: string, category: AppCategory = 'other'): string {
  const label = APP_CATEGORY_LABELS[category];
  if (text.length > LONG_TEXT) return forLongText(label, text.length);
  if (category === 'wechat' || category === 'wecom') return forMessenger(label);
  if (category === 'feishu' || category === 'dingtalk') return forOfficeMessenger(label);
  return GENERAL;
}
