import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { projectsQuery, type ConsolidationProject } from './api.ts';
import { ConsolidationDetail } from './ConsolidationDetail.tsx';
import { ConsolidationProjectList } from './ConsolidationProjectList.tsx';
import { ConsolidationProjectForm } from './forms/ConsolidationProjectForm.tsx';

/** A group's consolidation projects. The service computes; the panel collects figures and shows statements. */
export function ConsolidatedStatementsPanel() {
  const projects = useQuery(projectsQuery);
  const [view, setView] = useState<'list' | 'create' | ConsolidationProject>('list');

  if (view === 'list')
    return (
      <ConsolidationProjectList
        projects={projects}
        onOpen={setView}
        onCreate={() => setView('create')}
      />
    );
  if (view === 'create')
    return <ConsolidationProjectForm onCreated={setView} onBack={() => setView('list')} />;
  return (
    <ConsolidationDetail
      opened={view}
      onBack={() => {
        setView('list');
        void projects.refetch();
      }}
    />
  );
}
