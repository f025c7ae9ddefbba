import {
  CircleCheck,
  Clock,
  Eye,
  EyeOff,
  Lightbulb,
  RefreshCw,
  Repeat,
  WandSparkles,
} from 'lucide-react';
import { useState } from 'react';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import { AppUsage } from './AppUsage.tsx';
import { AutomatedList } from './AutomatedList.tsx';
import { weeklySaving } from './figures.ts';
import { Suggestions } from './Suggestions.tsx';
import { useDiscovery } from './use-discovery.ts';

/** Repetitive work that was found in how the user goes from one application to the next. */
export function AutomationDiscoveryPanel() {
  const [view, setView] = useState<'suggestions' | 'activity' | 'automated'>('suggestions');
  const { patterns, usage, observing, loading, analyzing, ...actions } = useDiscovery();
  const found = patterns.data ?? [];
  const fresh = found.filter(({ status }) => status === 'new');
  const automated = found.filter(({ status }) => status === 'automated');
  const saving = weeklySaving(automated);

  const views = {
    suggestions: <Suggestions patterns={fresh} observing={observing} onDecide={actions.decide} />,
    activity: <AppUsage usage={usage.data ?? []} />,
    automated: <AutomatedList patterns={automated} />,
  };

  return (
    <Panel>
      <PageHeader
        icon={<WandSparkles aria-hidden />}
        title="智能自动化发现"
        note="AI 观察您的工作模式，自动发现可以用 Kiv 提效的流程"
      >
        <Button
          title={observing ? '行为观察已开启（点击关闭）' : '行为观察已关闭（点击开启）'}
          onClick={() => actions.setObserving(!observing)}
        >
          <span className={`flex items-center gap-1.5 ${observing ? 'text-good' : 'text-muted'}`}>
            {observing ? <Eye aria-hidden /> : <EyeOff aria-hidden />}
            {observing ? '观察中' : '已暂停'}
          </span>
        </Button>
        <Button look="primary" icon={RefreshCw} busy={analyzing} onClick={() => actions.analyze()}>
          {analyzing ? '分析中...' : '立即分析'}
        </Button>
      </PageHeader>
      <StatRow>
        <StatTile label="发现模式" icon={<Repeat aria-hidden />} value={found.length} />
        <StatTile
          label="待确认"
          icon={<Lightbulb aria-hidden />}
          value={fresh.length}
          tone={fresh.length > 0 ? 'warn' : 'neutral'}
        />
        <StatTile label="已自动化" icon={<CircleCheck aria-hidden />} value={automated.length} />
        <StatTile
          label="预计周省"
          icon={<Clock aria-hidden />}
          {...(saving > 0 ? { value: saving, suffix: '分钟', tone: 'good' } : { value: '—' })}
        />
      </StatRow>
      <Tabs
        label="自动化"
        value={view}
        onChange={setView}
        tabs={[
          { id: 'suggestions', label: '发现', count: fresh.length },
          { id: 'activity', label: '行为概览', count: usage.data?.length ?? 0 },
          { id: 'automated', label: '已自动化', count: automated.length },
        ]}
      >
        <div className="pt-4">
          {loading ? (
            <LoadingLine>加载行为数据...</LoadingLine>
          ) : (
            <QueryView<unknown>
              query={view === 'activity' ? usage : patterns}
              errorTitle="行为数据加载失败"
            >
              {() => views[view]}
            </QueryView>
          )}
        </div>
      </Tabs>
    </Panel>
  );
}
