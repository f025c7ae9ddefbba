/*
 * Lists the consolidation projects, with ways to open, create and delete one. The parent owns the
 * query and the navigation, so opening and creating only call back. Deletion is handled here: the
 * row's button asks first, then the mutation runs and reloads the shared list query, which is what
 * takes the row off the screen.
 */
import { Layers, Plus, Trash2 } from 'lucide-react';
import { useMutation, type UseQueryResult } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { ProjectRows } from '../shared/ProjectRows.tsx';
import { deleteConsolidationProject, projectsQuery, type ConsolidationProject } from './api.ts';
import { ConsolidationStatusBadge, joinFacts } from './labels.tsx';

interface Props {
  /**
   * The whole query rather than its rows, because the list also needs to know when a fetch is
   * under way.
   */
  projects: UseQueryResult<ConsolidationProject[]>;
  /**
   * Gets the full record, statements included, as the detail screen works from it directly.
   */
  onOpen: (project: ConsolidationProject) => void;
  onCreate: () => void;
}

export function ConsolidationProjectList({ projects, onOpen, onCreate }: Props) {
  // Reloads by the same key that the parent's query uses, so the rows passed in here are refreshed
  // too.
  const remove = useMutation({
    mutationFn: deleteConsolidationProject,
    reloads: [projectsQuery.queryKey],
  });

  // Nothing is sent unless the question is answered with yes. The project's name is the text of
  // the question, so that the user can tell which row was pressed.
  async function askToDelete({ id, name }: ConsolidationProject) {
    const title = '确定删除该项目？此操作不可撤销。';
    if (await askToConfirm({ title, text: name, action: '删除项目', danger: true }))
      remove.mutate(id);
  }

  const row = (project: ConsolidationProject) => (
    <ListRow
      key={project.id}
      onOpen={() => onOpen(project)}
      action={
        <IconButton
          size="small"
          icon={Trash2}
          label={`删除${project.name}`}
          tip="删除"
          onClick={() => void askToDelete(project)}
        />
      }
    >
      <span className="flex items-center justify-between gap-3">
        <span className="truncate">{project.name || '—'}</span>
        <ConsolidationStatusBadge status={project.status} />
      </span>
      <span className="block truncate text-caption text-muted">
        {joinFacts(
          project.group_name,
          project.period_label,
          project.reporting_currency,
          project.reporting_standard,
        )}
      </span>
    </ListRow>
  );

  return (
    <Panel width="reading">
      <PageHeader title="集团合并报表" note="管理合并报表项目，录入主体数据，自动计算抵消分录。">
        <Button look="primary" icon={Plus} onClick={onCreate}>
          新建项目
        </Button>
      </PageHeader>
      {/* A row that is being loaded again may still hold the statements of an earlier run. */}
      <ProjectRows label="合并报表项目" projects={projects} row={row} inert={projects.isFetching}>
        <EmptyState icon={Layers} title="暂无合并报表项目" text="创建第一个项目，开始合并计算。">
          <Button icon={Plus} onClick={onCreate}>
            新建项目
          </Button>
        </EmptyState>
      </ProjectRows>
    </Panel>
  );
}
