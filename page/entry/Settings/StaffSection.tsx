/*
 * Supplies the fixed links to the analysis screens and leaves the drawing to ScreenLinks. It makes
 * no check of the user's role itself; Settings mounts it only for staff.
 */
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { ScreenLinks } from './ScreenLinks.tsx';

const screens = [
  {
    path: '/kb-graph',
    icon: <Emoji>🧠</Emoji>,
    label: '知识图谱可视化',
    note: '11 Agent · 577 文件',
  },
  {
    path: '/analytics/heatmaps',
    icon: <Emoji>🔥</Emoji>,
    label: '数据热力图分析',
    note: '法律风险 · 投资瓶颈 · 产业链',
  },
  {
    path: '/deepmind',
    icon: <Emoji>🔬</Emoji>,
    label: '实验洞察仪表盘',
    note: '退火 · 波动 · 策略 · 暖启动',
  },
];

/** The way to the analysis screens, for the service's own people. */
export function StaffSection() {
  return <ScreenLinks title="开发者工具" screens={screens} />;
}
