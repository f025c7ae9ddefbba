import { isTraditional } from '../../shared/traditional.ts';

const simplified = {
  navLabel: '主导航',
  notLoggedIn: '未登录',
  copilot: 'AI 副驾驶',
  copilotTitle: 'AI 副驾驶 (Ctrl+Shift+Space)',
  switchSolution: '切换方案',
  settings: '设置',
  logout: '退出登录',
  quit: '退出应用',
  collapse: '收起',
  expand: '展开',
};

const traditional: typeof simplified = {
  navLabel: '主導航',
  notLoggedIn: '未登入',
  copilot: 'AI 副駕駛',
  copilotTitle: 'AI 副駕駛 (Ctrl+Shift+Space)',
  switchSolution: '切換方案',
  settings: '設定',
  logout: '登出',
  quit: '結束應用',
  collapse: '收起',
  expand: '展開',
};

const SIDEBAR_TEXTS = { simplified, traditional };

export const sidebarTexts = (solutionId: string | null | undefined): typeof simplified =>
  SIDEBAR_TEXTS[isTraditional(solutionId) ? 'traditional' : 'simplified'];
