import { Database, Radio, Send } from 'lucide-react';
import { useNavigate } from 'react-router';
import { OpenRow } from '#page/ui/actions/OpenRow.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';

const screens = [
  {
    path: '/data-source-setup',
    Icon: Database,
    label: '数据源配置',
    note: '知识源 · 推荐应用 · 本地文件',
  },
  { path: '/dispatch', Icon: Send, label: '远程派遣', note: '手机发起任务，本机执行' },
  {
    path: '/dispatch/dashboard',
    Icon: Radio,
    label: 'Dispatch 控制台',
    note: '在线设备 · 请求历史',
  },
];

/** The way to the screens that nothing else leads to. */
export function ConnectionsSection() {
  const navigate = useNavigate();
  return (
    <Section title="连接与数据源">
      <Card flush>
        <div className="divide-y divide-line">
          {screens.map(({ path, Icon, label, note }) => (
            <OpenRow
              key={path}
              icon={<Icon aria-hidden className="text-muted" />}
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
