/*
 * Switches the consolidation screen between the project list, the creation form and one open
 * project, driven by a single kept view value. The open project travels inside that value as a
 * whole record, so the detail screen needs no second lookup. Children answer through callbacks,
 * and the ones that may fire late check the current view before they change it.
 */
import { useKeptView } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { projectsQuery, type ConsolidationProject } from './api.ts';
import { ConsolidationDetail, type DetailView } from './ConsolidationDetail.tsx';
import { ConsolidationProjectList } from './ConsolidationProjectList.tsx';
import { ConsolidationProjectForm } from './forms/ConsolidationProjectForm.tsx';

interface OpenProject {
  name: DetailView;
  project: ConsolidationProject;
}
type View = { name: 'list' | 'create' } | OpenProject;

const isForm = ({ name }: View): boolean => name === 'create' || name === 'add-entity';

/** A group's consolidation projects. The service computes; the panel collects figures and shows statements. */
export function ConsolidatedStatementsPanel() {
  const projects = useQuery(projectsQuery);
  const [view, setView] = useKeptView<View>('consolidated/view', { name: 'list' }, isForm);
  const showList = () => setView({ name: 'list' });
  const open = (project: ConsolidationProject) => setView({ name: 'detail', project });

  // Only `OpenProject` has a `project` key, so this test also narrows the union.
  if ('project' in view) {
    const { name, project } = view;
    // What follows on a request may come when the user has gone elsewhere.
    const change = (changes: Partial<OpenProject>, applies: (now: OpenProject) => boolean) =>
      setView((now) => ('project' in now && applies(now) ? { ...now, ...changes } : now));
    // If the user has left 'add-entity' before the entity is saved, the late switch to 'detail' is
    // dropped.
    return (
      <ConsolidationDetail
        project={project}
        view={name}
        onView={(next) => change({ name: next }, (now) => now.name === name)}
        onComputed={(computed) =>
          change({ project: computed }, (now) => now.project.id === computed.id)
        }
        onBack={() => {
          showList();
          // The list was loaded before any run made here, so its rows may be out of date.
          void projects.refetch();
        }}
      />
    );
  }
  if (view.name === 'create')
    return (
      <ConsolidationProjectForm
        onCreated={(project) =>
          setView((now) => {
            if (now.name !== 'create') return now;
            // Later requests are built from the id, so a record without one can't be opened.
            return project.id ? { name: 'detail', project } : { name: 'list' };
          })
        }
        onBack={showList}
      />
    );
  return (
    <ConsolidationProjectList
      projects={projects}
      onOpen={open}
      onCreate={() => setView({ name: 'create' })}
    />
  );
}
