import {
  ArrowRight,
  CircleX,
  Monitor,
  RefreshCw,
  Send,
  Smartphone,
  Wifi,
  WifiOff,
  type LucideIcon,
} from 'lucide-react';
import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { useSolutionTheme } from '#page/session/use-solution-theme.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { useDispatchStore, type ConnectionStatus } from '../dispatch-store.ts';
import { ResultList } from './ResultList.tsx';
import { TaskForm } from './TaskForm.tsx';

const REFRESH_MS = 15_000;

const CONNECTION_STATUS_STYLES: Record<
  ConnectionStatus,
  { Icon: LucideIcon; label: string; tone: Tone }
> = {
  connected: { Icon: Wifi, label: '已连接', tone: 'good' },
  connecting: { Icon: RefreshCw, label: '连接中…', tone: 'warn' },
  polling: { Icon: RefreshCw, label: '轮询中', tone: 'warn' },
  disconnected: { Icon: WifiOff, label: '未连接', tone: 'neutral' },
  error: { Icon: CircleX, label: '连接错误', tone: 'bad' },
};

function Connection() {
  const { connectionStatus: status, connect, disconnect } = useDispatchStore();
  const { Icon, label, tone } = CONNECTION_STATUS_STYLES[status];
  return (
    <div className="flex h-8 items-center gap-3">
      <span role="status" className="flex">
        <Badge tone={tone}>
          <Icon aria-hidden className="size-3" />
          {label}
        </Badge>
      </span>
      {(status === 'connected' || status === 'polling') && (
        <Button onClick={() => void disconnect()}>断开</Button>
      )}
      {(status === 'disconnected' || status === 'error') && (
        <Button onClick={() => void connect()}>连接后端</Button>
      )}
    </div>
  );
}

const RouteLine = () => (
  <p className="flex h-8 items-center justify-between text-muted *:flex *:items-center *:gap-1.5">
    <span>
      <Smartphone aria-hidden />
      手机/PWA
    </span>
    <ArrowRight aria-hidden className="text-faint" />
    <span className="text-accent">
      <Send aria-hidden />
      后端中枢
    </span>
    <ArrowRight aria-hidden className="text-faint" />
    <span>
      <Monitor aria-hidden />
      Zidever
    </span>
  </p>
);

/** Links this machine to the hub, runs a task on a local agent, and shows what has run here. */
export function DispatchPanel() {
  const navigate = useNavigate();
  const { error, results, listResults } = useDispatchStore();
  useSolutionTheme();
  useEffect(() => {
    void listResults();
    const timer = setInterval(() => void listResults(), REFRESH_MS);
    return () => clearInterval(timer);
  }, [listResults]);

  return (
    <main id="main-content" className="h-dvh">
      <Panel>
        <PageHeader
          title="远程派遣"
          icon={<Send aria-hidden />}
          note="手机/PWA 发起任务 → Zidever AI 专家执行 → 结果推回"
          back={{ label: '← 返回', onClick: () => void navigate(-1) }}
        >
          <Connection />
        </PageHeader>
        {error && <Notice tone="bad">{error}</Notice>}
        <div className="grid grid-cols-[380px_minmax(0,1fr)] items-start gap-6">
          <div className="space-y-2">
            <RouteLine />
            <TaskForm />
          </div>
          <ResultList results={results} />
        </div>
      </Panel>
    </main>
  );
}
