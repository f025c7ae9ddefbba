import { useKept } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { projectsQuery, type ConsolidationProject } from './api.ts';
import { ConsolidationDetail } from './ConsolidationDetail.tsx';
import { ConsolidationProjectList } from './ConsolidationProjectList.tsx';
import { ConsolidationProjectForm } from './forms/ConsolidationProjectForm.tsx';

/** A group's consolidation projects. The service computes; the panel collects figures and shows statements. */
export function ConsolidatedStatementsPanel() {
  const projects = useQuery(projectsQuery);
  const [view, setView] = useKept<'list' | 'create' | ConsolidationProject>(
    'consolidated/view',
    'list',
  );

  if (view === 'list')
    return (
      <ConsolidationProjectList
        projects={projects}
        onOpen={setView}
        onCreate={() => setView('create')}
      />
    );
  if (view === 'create')
    return (
      <ConsolidationProjectForm
        onCreated={(project) => setView((now) => (now === 'create' ? project : now))}
        onBack={() => setView('list')}
      />
    );
  return (
    <ConsolidationDetail
      project={view}
      onComputed={(computed) =>
        setView((now) => (typeof now === 'object' && now.id === computed.id ? computed : now))
      }
      onBack={() => {
        setView('list');
        void projects.refetch();
      }}
    />
  );
}
