import { Calculator, FileText, Plus } from 'lucide-react';
import { useState } from 'react';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import {
  computeConsolidation,
  deleteEntity,
  entitiesQuery,
  type ConsolidationProject,
} from './api.ts';
import { EntityTable } from './EntityTable.tsx';
import { ConsolidationEntityForm } from './forms/ConsolidationEntityForm.tsx';
import { ConsolidationStatusBadge, joinFacts } from './labels.tsx';
import { ConsolidationResultView } from './report/ConsolidationResultView.tsx';

interface Props {
  opened: ConsolidationProject;
  onBack: () => void;
}

/** One project: its entities, the run, and the ways to the entity form and the statements. */
export function ConsolidationDetail({ opened, onBack }: Props) {
  const [project, setProject] = useState(opened);
  const [view, setView] = useState<'detail' | 'add-entity' | 'report'>('detail');
  const [entitiesChanged, setEntitiesChanged] = useState(false);
  const query = entitiesQuery(opened.id);
  const entities = useQuery(query);
  const count = entities.data?.length;

  const markChanged = () => setEntitiesChanged(true);
  const remove = useMutation({
    mutationFn: (id: string) => deleteEntity(opened.id, id),
    onSuccess: markChanged,
    reloads: [query.queryKey],
  });
  const compute = useMutation({
    mutationFn: () => computeConsolidation(opened.id),
    onSuccess: (computed) => {
      setProject(computed);
      setEntitiesChanged(false);
      addToast('合并计算完成！', 'success');
    },
    showsError: true,
  });

  const showDetail = () => setView('detail');
  if (view === 'add-entity')
    return <ConsolidationEntityForm project={opened} onAdded={markChanged} onBack={showDetail} />;
  if (view === 'report')
    return (
      <ConsolidationResultView project={project} entities={entities.data} onBack={showDetail} />
    );

  const hasStatements = project.consolidated_bs !== undefined;
  return (
    <Panel width="reading">
      <PageHeader
        title={project.name || '—'}
        note={joinFacts(project.group_name, project.period_label)}
        mark={<ConsolidationStatusBadge status={project.status} />}
        back={{ label: '← 项目列表', onClick: onBack }}
      />
      <Section
        title={count === undefined ? '合并主体' : `合并主体（${count}）`}
        aside={
          <Button size="small" icon={Plus} onClick={() => setView('add-entity')}>
            添加主体
          </Button>
        }
      >
        <QueryView query={entities} errorTitle="主体加载失败">
          {(loaded) => <EntityTable entities={loaded} onDelete={remove.mutate} />}
        </QueryView>
      </Section>
      <div className="space-y-3">
        <div className="flex gap-2">
          <Button
            look="primary"
            icon={Calculator}
            busy={compute.isPending}
            disabled={!count}
            onClick={() => compute.mutate()}
          >
            {compute.isPending ? '计算中…' : '触发合并计算'}
          </Button>
          <Button icon={FileText} disabled={!hasStatements} onClick={() => setView('report')}>
            查看合并报表
          </Button>
        </div>
        <FailureNotice error={compute.error} />
        {!hasStatements && Boolean(count) && (
          <Notice>请先添加主体数据，然后点击「触发合并计算」生成合并报表。</Notice>
        )}
        {hasStatements && entitiesChanged && (
          <Notice tone="warn">合并主体已变动，报表仍是上次计算的结果，请重新计算。</Notice>
        )}
      </div>
    </Panel>
  );
}
