import { lookUp } from '#page/ui/format/index.ts';

const SOURCES = {
  schedule: '定时',
  manual: '手动',
  watch: '文件变化',
  api: '接口',
  web: '网页',
  pwa: '手机网页',
  mobile: '手机',
  desktop: '桌面端',
  zidever: '桌面端',
  local: '本机',
  workflowos: '工作流引擎',
  workflow: '业务流程',
  chat: 'AI 对话',
};

/** Where something came from; a source that is new to us keeps its own name. */
export const sourceName = (source: string): string => lookUp(SOURCES, source) ?? source;
