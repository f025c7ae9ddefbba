import { useNavigate } from 'react-router';
import { OpenRow } from '#page/ui/actions/OpenRow.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';

const screens = [
  { path: '/kb-graph', icon: '🧠', label: '知识图谱可视化', note: '11 Agent · 577 文件' },
  {
    path: '/analytics/heatmaps',
    icon: '🔥',
    label: '数据热力图分析',
    note: '法律风险 · 投资瓶颈 · 产业链',
  },
  { path: '/deepmind', icon: '🔬', label: '实验洞察仪表盘', note: '退火 · 波动 · 策略 · 暖启动' },
];

/** The way to the analysis screens, for the service's own people. */
export function StaffSection() {
  const navigate = useNavigate();
  return (
    <Section title="开发者工具">
      <Card flush>
        <div className="divide-y divide-line">
          {screens.map(({ path, icon, label, note }) => (
            <OpenRow
              key={path}
              icon={<Emoji>{icon}</Emoji>}
              label={label}
              note={note}
              onClick={() => void navigate(path)}
            />
          ))}
        </div>
      </Card>
    </Section>
  );
}
