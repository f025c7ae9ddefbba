import type { QuickStartStep } from '#page/solutions/records.ts';

/** For solutions without steps of their own. */
export const DEFAULT_QUICK_START_STEPS: QuickStartStep[] = [
  { icon: '🚀', title: '从今日概览开始', desc: '点击本页的统计卡片，即可进入对应的模块。' },
  {
    icon: '⚡',
    title: '使用快捷操作',
    desc: '任务页「我要...」区域的按钮可直接发起常用的 AI 分析，无需输入。',
  },
  { icon: '🔧', title: '工具计算器', desc: '「计算工具」页的计算器可精确算出税费、赔偿或成本。' },
  {
    icon: '💬',
    title: 'Slash 命令',
    desc: '在任意对话输入框中输入 / 即可发起专业查询，可用的命令列在下面。',
  },
];
