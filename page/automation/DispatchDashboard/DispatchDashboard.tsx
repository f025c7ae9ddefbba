import { Radio, RefreshCw, WifiOff } from 'lucide-react';
import { useNavigate } from 'react-router';
import { useSolutionTheme } from '#page/session/use-solution-theme.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { linkWord, useDispatchStore } from '../dispatch-store.ts';
import { DeviceCard } from './DeviceCard.tsx';
import { History } from './History.tsx';
import { HubSettings } from './HubSettings.tsx';

const REFRESH_MS = 15_000;
const HISTORY_LIMIT = 30;

const TONES = { connected: 'good', polling: 'warn' } as const;

/** The hub as the service sees it. */
export function DispatchDashboard() {
  const navigate = useNavigate();
  const {
    hubStatus: hub,
    dispatchHistory,
    connectionStatus,
    fetchHubStatus,
    fetchDispatchHistory,
  } = useDispatchStore();
  const { isFetching, refetch } = useQuery({
    queryKey: ['dispatch-hub'],
    queryFn: () => Promise.all([fetchHubStatus(), fetchDispatchHistory(HISTORY_LIMIT)]),
    refetchInterval: REFRESH_MS,
  });
  useSolutionTheme();

  const devices = hub?.zidever_details ?? [];
  const checksTokens = hub?.config?.jwt_enabled;
  return (
    <main id="main-content" className="h-dvh">
      <Panel>
        <PageHeader
          title="Dispatch 控制台"
          icon={<Radio aria-hidden />}
          back={{ label: '← 返回', onClick: () => void navigate(-1) }}
        >
          <Status tone={lookUp(TONES, connectionStatus) ?? 'bad'}>
            {linkWord(connectionStatus)}
          </Status>
          <IconButton
            icon={RefreshCw}
            label="刷新"
            busy={isFetching}
            disabled={false}
            onClick={() => void refetch()}
          />
        </PageHeader>
        <StatRow>
          <StatTile label="在线设备" value={hub?.connected_desktops ?? 0} />
          <StatTile
            label="排队请求"
            value={hub?.pending_requests ?? 0}
            tone={hub?.pending_requests ? 'warn' : 'neutral'}
          />
          <StatTile label="历史总量" value={hub?.history_size ?? 0} />
          <StatTile
            label="JWT 认证"
            value={checksTokens ? '已启用' : '未启用'}
            tone={checksTokens ? 'good' : 'bad'}
          />
        </StatRow>
        <Section title={`在线设备（${devices.length}）`}>
          {devices.length === 0 ? (
            <Card flush>
              <EmptyState
                icon={WifiOff}
                title="暂无 Zidever 在线"
                text="启动 Kiv Zidever 并连接 Dispatch 后显示"
              />
            </Card>
          ) : (
            <div className="grid grid-cols-2 gap-4">
              {devices.map((device, at) => (
                <DeviceCard key={device.client_id || at} device={device} />
              ))}
            </div>
          )}
        </Section>
        {hub && <HubSettings hub={hub} />}
        <History records={dispatchHistory} />
      </Panel>
    </main>
  );
}
