/*
 * Shows one consolidation project and tracks whether its statements still match its entities.
 * Adding or deleting an entity records the list that the statements came from; a successful run
 * clears that record and hands the new project up to the parent. The report view gets the recorded
 * list rather than the current one, so its figures and its members belong together.
 */
import { Calculator, FileText, Plus } from 'lucide-react';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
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
  type ConsolidationEntity,
  type ConsolidationProject,
} from './api.ts';
import { EntityTable } from './EntityTable.tsx';
import { ConsolidationEntityForm } from './forms/ConsolidationEntityForm.tsx';
import { ConsolidationStatusBadge, joinFacts, STALE_TEXT } from './labels.tsx';
import { ConsolidationResultView } from './report/ConsolidationResultView.tsx';

export type DetailView = 'detail' | 'add-entity' | 'report';

interface Props {
  project: ConsolidationProject;
  view: DetailView;
  onView: (view: DetailView) => void;
  onComputed: (project: ConsolidationProject) => void;
  onBack: () => void;
}

/** One project: its entities, the run, and the ways to the entity form and the statements. */
export function ConsolidationDetail({ project, view, onView, onComputed, onBack }: Props) {
  // The project's id is part of the kept names, so one project's marks never show on another.
  const name = `consolidated/${project.id}`;
  // The entities behind the statements, once others are in the project.
  const [computedFrom, setComputedFrom, forgetComputedFrom] = useKept<
    { entities: ConsolidationEntity[] | undefined } | undefined
  >(`${name}/computed-from`, undefined);
  const query = entitiesQuery(project.id);
  const entities = useQuery(query);
  // Undefined until the entities are loaded. The heading then leaves the number out, and the run
  // stays disabled just as it does for zero.
  const count = entities.data?.length;

  const compute = useKeptMutation(`${name}/compute`, {
    mutationFn: () => computeConsolidation(project.id),
    onSuccess: (computed) => {
      // The parent must pass this same object back as `project`: `isOldDraft` compares it with
      // `compute.data` by reference, and a copy would make a fresh draft look old.
      onComputed(computed);
      forgetComputedFrom();
      addToast('合并计算完成！', 'success');
    },
    showsError: true,
  });

  // An empty object counts as statements; only undefined means that there are none.
  const hasStatements = project.consolidated_bs !== undefined;
  // A draft's statements are older than its entities, which may have changed before the page was loaded. Only what was
  // just computed is new, whatever the service calls it.
  const isOldDraft = hasStatements && project.status === 'draft' && project !== compute.data;
  const isStale = computedFrom !== undefined || isOldDraft;

  // The entities behind the statements on show. It is undefined for an old draft, since nothing
  // recorded which ones that run had.
  const basis = isStale ? computedFrom?.entities : entities.data;
  // The first change wins: with A, B and C computed, deleting B and then C still leaves all three
  // recorded. The wrapping object tells "changed, basis unknown" from "not changed", which is
  // plain undefined.
  const markChanged = () => setComputedFrom((before) => before ?? { entities: basis });
  // A refused deletion sets no mark, so the statements still count as current.
  const remove = useMutation({
    mutationFn: (id: string) => deleteEntity(project.id, id),
    onSuccess: markChanged,
    reloads: [query.queryKey],
  });

  const showDetail = () => onView('detail');
  if (view === 'add-entity') {
    // A new entity makes the statements stale just as a deletion does, so the mark is set before
    // the form closes.
    const showAdded = () => {
      markChanged();
      showDetail();
    };
    return <ConsolidationEntityForm project={project} onAdded={showAdded} onBack={showDetail} />;
  }
  if (view === 'report')
    return (
      <ConsolidationResultView
        project={project}
        entities={basis}
        isStale={isStale}
        onBack={showDetail}
      />
    );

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
          <Button size="small" icon={Plus} onClick={() => onView('add-entity')}>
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
          <Button icon={FileText} disabled={!hasStatements} onClick={() => onView('report')}>
            查看合并报表
          </Button>
        </div>
        <FailureNotice error={compute.error} />
        {!hasStatements && Boolean(count) && (
          <Notice>请先添加主体数据，然后点击「触发合并计算」生成合并报表。</Notice>
        )}
        {hasStatements && isStale && <Notice tone="warn">{STALE_TEXT}</Notice>}
      </div>
    </Panel>
  );
}
