import { CalendarClock, Database, Radio, Send } from 'lucide-react';
import { ScreenLinks } from './ScreenLinks.tsx';

const screens = [
  {
    path: '/schedules',
    icon: <CalendarClock aria-hidden className="text-muted" />,
    label: '定期任务',
    note: '定时任务 · 管道 · 模板市场',
  },
  {
    path: '/data-source-setup',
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
  return <ScreenLinks title="连接与数据源" screens={screens} />;
}
