import { Database, File, Globe, Monitor, RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useSolutionTheme } from '#page/session/use-solution-theme.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { StepButtons } from '#page/ui/actions/StepButtons.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { checklistQuery } from './checklist.ts';
import { SourceRow } from './SourceRow.tsx';

const STEPS = [
  {
    type: 'central',
    label: '中央知识源',
    icon: Globe,
    text: '由 Kiv 自动维护的法规、标准、平台规则',
  },
  { type: 'app', label: '推荐应用', icon: Monitor, text: '安装这些应用可获取更丰富的行业数据' },
  { type: 'file', label: '本地文件', icon: File, text: '导入您的业务文件以获得定制化服务' },
] as const;

function Detecting() {
  return (
    <main id="main-content" className="grid h-dvh place-items-center">
      <p role="status" className="flex items-center gap-2 text-muted">
        <RefreshCw aria-hidden className="animate-spin" />
        正在检测数据源...
      </p>
    </main>
  );
}

function NothingToSetUp() {
  const navigate = useNavigate();
  return (
    <main id="main-content" className="grid h-dvh place-items-center">
      <EmptyState
        icon={Database}
        title="当前方案未声明此类数据源"
        text="AI 专家可以直接使用，业务文件在对话中上传即可"
      >
        <Button onClick={() => void navigate('/')}>返回工作台</Button>
      </EmptyState>
    </main>
  );
}

/** A checklist of what the solution's experts draw on. It stores and imports nothing. */
export function DataSourceSetup() {
  const navigate = useNavigate();
  const solutionId = useSolutionStore((state) => state.currentSolutionId);
  const { data: items } = useQuery(checklistQuery(solutionId));
  const [at, setAt] = useState(0);
  useSolutionTheme();
  if (!items) return <Detecting />;
  if (items.length === 0) return <NothingToSetUp />;

  const step = STEPS[at] ?? STEPS[0];
  const isLast = at === STEPS.length - 1;
  const ofStep = items.filter(({ type }) => type === step.type);
  const ready = items.filter(({ status }) => status === 'ready').length;
  return (
    <main id="main-content" className="h-dvh">
      <Panel width="reading">
        <PageHeader
          title="数据源配置"
          icon={<Database aria-hidden />}
          note="配置 AI 专家的知识来源，获取更准确、更专业的服务。所有数据仅在本地处理。"
          back={{ label: '← 返回', onClick: () => void navigate(-1) }}
        />
        <StepButtons label="配置步骤" steps={STEPS} current={at} onGo={setAt} />
        {/* As high as the longest list, so that the buttons below stay under the pointer. */}
        <section aria-label={step.label} className="min-h-80 space-y-2">
          <p className="text-muted">{step.text}</p>
          <Card flush>
            <ul className="divide-y divide-line">
              {ofStep.map((item) => (
                <SourceRow key={item.id} item={item} />
              ))}
            </ul>
          </Card>
        </section>
        <footer className="flex items-center gap-2">
          <p className="flex-1 text-muted tabular-nums">
            已就绪 {ready}/{items.length} 个数据源
          </p>
          {at > 0 && <Button onClick={() => setAt(at - 1)}>上一步</Button>}
          <Button look="primary" onClick={() => (isLast ? void navigate('/') : setAt(at + 1))}>
            {isLast ? '完成配置' : '下一步'}
          </Button>
        </footer>
      </Panel>
    </main>
  );
}
