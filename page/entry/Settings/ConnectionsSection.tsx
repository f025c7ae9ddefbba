/*
 * Lists the links that lead from the settings to the schedule, data source and dispatch screens.
 * The rows are fixed at module level, and the component decides per solution whether the data
 * source row is among them, then hands the rest to ScreenLinks to draw.
 */
import { CalendarClock, Database, Radio, Send } from 'lucide-react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { getSolution } from '#page/solutions/index.ts';
import { ScreenLinks } from './ScreenLinks.tsx';

const DATA_SOURCES = '/data-source-setup';

const screens = [
  {
    path: '/schedules',
    icon: <CalendarClock aria-hidden className="text-muted" />,
    label: '定期任务',
    note: '定时任务 · Pipeline 编排 · 模板市场',
  },
  {
    path: DATA_SOURCES,
    icon: <Database aria-hidden className="text-muted" />,
    label: '数据源配置',
    note: '知识源 · 推荐应用 · 本地文件',
  },
  {
    path: '/dispatch',
    icon: <Send aria-hidden className="text-muted" />,
    label: '远程派遣',
    note: '手机发起任务，本机执行',
  },
  {
    path: '/dispatch/dashboard',
    icon: <Radio aria-hidden className="text-muted" />,
    label: 'Dispatch 控制台',
    note: '在线设备 · 请求历史',
  },
];

/** The way to the screens that nothing else leads to. */
export function ConnectionsSection() {
  const solutionId = useSolutionStore((state) => state.currentSolutionId);
  // Only undefined counts as having no sources, so a solution that declares an empty list still
  // gets the row and the longer title. An unknown solution yields undefined through the optional
  // chaining and loses both.
  const hasSources = getSolution(solutionId ?? '')?.dataSources !== undefined;
  return (
    <ScreenLinks
      title={hasSources ? '连接与数据源' : '连接'}
      screens={screens.filter(({ path }) => hasSources || path !== DATA_SOURCES)}
    />
  );
}
