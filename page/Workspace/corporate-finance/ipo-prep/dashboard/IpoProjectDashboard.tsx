/*
 * Shows the progress of one IPO project as a grid of cards, from which its work areas are opened
 * or initialised. The cards come from IPO_DASHBOARD_AREAS, each working out its status line from
 * the one summary query; the timeline card is written out here because it has no view to open. An
 * initialisation names the project's work-area key in its reloads, which the summary's own key
 * begins with, so the cards can follow the change. Failures of the buttons meet in one error state
 * above the grid.
 */
import { CalendarRange, type LucideIcon } from 'lucide-react';
import { useState, type ReactNode } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useKeptMutation } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { FailureNotice } from '../../shared/FailureNotice.tsx';
import { RefreshButton } from '../../shared/RefreshButton.tsx';
import {
  dashboardQuery,
  runIpoInitialise,
  workAreasKey,
  type InitialiseKey,
  type IpoProject,
} from '../api.ts';
import { boardLabel, companyOf } from '../labels.ts';
import { IPO_DASHBOARD_AREAS, progressLine, type WorkArea } from './areas.ts';
import { IpoAiQuickOps } from './IpoAiQuickOps.tsx';

interface Props {
  project: IpoProject;
  /**
   * Gets the view of the card, which the parent uses to choose the work area.
   */
  onOpen: (area: WorkArea) => void;
  onBack: () => void;
}

export function IpoProjectDashboard({ project, onOpen, onBack }: Props) {
  // The page does not wait for this: until it has data, or if it fails, the cards are still drawn
  // with their placeholder texts and the buttons can be used.
  const summary = useQuery(dashboardQuery(project.id));
  // Shared by the initialise buttons, so it holds the latest failure only. A failed summary is
  // kept apart, as a warning of its own.
  const [error, setError] = useState<Error>();
  const milestones = summary.data?.milestones;
  // Spread into every InitialiseButton, those of the grid and that of the timeline.
  const shared = { projectId: project.id, onError: setError };
  return (
    <Panel width="reading">
      <PageHeader
        title={companyOf(project) || '—'}
        note={boardLabel(project.target_board) + (project.sponsor && ` · 保荐：${project.sponsor}`)}
        back={{ label: '← 项目列表', onClick: onBack }}
      >
        <RefreshButton query={summary} />
      </PageHeader>
      <FailureNotice error={error} />
      {summary.error && <Notice tone="warn">进度加载失败：{failureText(summary.error)}</Notice>}
      <div className="grid grid-cols-2 gap-4">
        {IPO_DASHBOARD_AREAS.map(({ view, title, icon, status, initialise }) => (
          <AreaCard key={view} title={title} icon={icon} status={status(summary.data)}>
            {initialise && (
              <InitialiseButton
                {...shared}
                what={initialise}
                text="初始化"
                label={`初始化${title}`}
              />
            )}
            <Button size="small" aria-label={`查看${title}`} onClick={() => onOpen(view)}>
              查看
            </Button>
          </AreaCard>
        ))}
        <div className="col-span-full">
          <AreaCard
            title="IPO 时间线（里程碑）"
            icon={CalendarRange}
            status={
              milestones
                ? progressLine(milestones.total, '个里程碑', milestones.completed_rate, '完成')
                : '未初始化'
            }
          >
            <InitialiseButton {...shared} what="init-milestones" text="生成时间线" />
          </AreaCard>
        </div>
      </div>
      <IpoAiQuickOps projectId={project.id} />
    </Panel>
  );
}

interface AreaCardProps {
  title: string;
  icon: LucideIcon;
  status: string;
  children: ReactNode;
}

/**
 * The icon is renamed to Icon because JSX takes a lower-case tag for an HTML element. The children
 * are the card's buttons.
 */
const AreaCard = ({ title, icon: Icon, status, children }: AreaCardProps) => (
  <Card>
    <div className="flex items-center gap-3">
      <Icon aria-hidden className="shrink-0 text-accent" />
      <div className="min-w-0 flex-1">
        <h2 className="font-strong">{title}</h2>
        <p className="text-caption text-muted tabular-nums">{status}</p>
      </div>
      <div className="flex gap-1">{children}</div>
    </div>
  </Card>
);

interface InitialiseButtonProps {
  projectId: string;
  what: InitialiseKey;
  /**
   * Several cards show the same short text, such as 初始化; label then gives the button a name of its
   * own for assistive technology, such as 初始化合规自检. Without a label the text is the name.
   */
  text: string;
  label?: string;
  /** Also called without an error, when a new try begins. */
  onError: (error: Error | undefined) => void;
}

/** Each has a request of its own, so that several can run at once. */
function InitialiseButton({ projectId, what, text, label, onError }: InitialiseButtonProps) {
  // The key joins project and operation, for example ipo/7/prospectus/init, so that one button's
  // pending state is not taken for another's. The due diligence checklist uses the same key for
  // its own initialise button.
  const initialise = useKeptMutation(`ipo/${projectId}/${what}`, {
    mutationFn: () => runIpoInitialise(projectId, what),
    // Clears the shared notice first, so that an old failure does not stand beside a new attempt.
    // This also removes a failure that came from another button.
    onMutate: () => onError(undefined),
    onError: (error) => onError(error),
    // The message may be empty, and the toast then needs words of its own.
    onSuccess: (message) => addToast(message || '初始化完成', 'success'),
    reloads: [workAreasKey(projectId)],
  });
  return (
    <Button
      size="small"
      aria-label={label}
      busy={initialise.isPending}
      onClick={() => initialise.mutate()}
    >
      {text}
    </Button>
  );
}
