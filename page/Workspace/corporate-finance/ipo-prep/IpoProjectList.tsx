/*
 * Lists the IPO projects with their board, status and advisers, and leads to the board assessment
 * and the create form. The query result goes whole to ProjectRows together with the row function
 * and an empty state. It keeps no state of its own: opening, assessing and creating are passed up
 * through the callbacks.
 */
import { Landmark, Plus } from 'lucide-react';
import type { UseQueryResult } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { ProjectRows } from '../shared/ProjectRows.tsx';
import { StatusKey } from '../shared/StatusKey.tsx';
import type { IpoProject } from './api.ts';
import { boardLabel, companyOf } from './labels.ts';

interface Props {
  projects: UseQueryResult<IpoProject[]>;
  onOpen: (project: IpoProject) => void;
  onAssess: () => void;
  onCreate: () => void;
}

export function IpoProjectList({ projects, onOpen, onAssess, onCreate }: Props) {
  // Copes with incomplete projects: without a company name the row shows a dash, without a board
  // it has no badge, and a missing sponsor or auditor is dropped along with its separator. A
  // sponsor alone gives 保荐: and the name, with no dot after it. The status is good when completed
  // and warn otherwise.
  const row = (project: IpoProject) => {
    const { id, target_board: board, sponsor, auditor, status } = project;
    return (
      <ListRow key={id} onOpen={() => onOpen(project)}>
        <span className="flex items-center gap-2">
          <span className="truncate">{companyOf(project) || '—'}</span>
          {board && <Badge>{board === 'main_board' ? '主板' : boardLabel(board)}</Badge>}
          <span className="ml-auto">
            <StatusKey status={status} tones={{ completed: 'good' }} otherwise="warn" />
          </span>
        </span>
        <span className="block truncate text-caption text-muted">
          {[sponsor && `保荐: ${sponsor}`, auditor && `审计: ${auditor}`]
            .filter(Boolean)
            .join(' · ')}
        </span>
      </ListRow>
    );
  };
  return (
    <Panel width="reading">
      <PageHeader title="IPO 准备工作台" note="招股书 · 合规自检 · 尽职调查 · 股权架构图">
        <Button onClick={onAssess}>板块评估</Button>
        <Button look="primary" icon={Plus} onClick={onCreate}>
          新建项目
        </Button>
      </PageHeader>
      <ProjectRows label="IPO 项目" projects={projects} row={row}>
        <EmptyState
          icon={Landmark}
          title="暂无 IPO 项目"
          text="先做「板块评估」了解上市条件，再新建项目"
        />
      </ProjectRows>
    </Panel>
  );
}
