import type { QuickStartStep } from '#page/solutions/records.ts';

/** For solutions without steps of their own. */
export const DEFAULT_QUICK_START_STEPS: QuickStartStep[] = [
  { icon: '🚀', title: '从今日概览开始', desc: '本页列出待办任务、常用流程和工具，点击即可开始。' },
  {
    icon: '⚡',
    title: '使用快捷操作',
    desc: '「快速开始」中的流程由各位专家逐步完成，最后给出一份报告。',
  },
  { icon: '🔧', title: '工具计算器', desc: '「计算工具」页的计算器可精确算出税费、赔偿或成本。' },
  {
    icon: '💬',
    title: '快捷命令',
    desc: '在任意对话输入框中输入 / 即可发起专业查询，可用的命令列在下面。',
  },
];
