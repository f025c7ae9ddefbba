/*
 * Switches between the screens for preparing a listing, with a single kept view value deciding
 * what is shown. A view either carries a project, for the dashboard and its work areas, or stands
 * alone, for the list, the assessment and the create form. Going back from a work area leads to
 * the dashboard of the same project, and from there to the list.
 */
import { useKeptView } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { IpoAuditReportPage } from '../audit-report/IpoAuditReportPage.tsx';
import { ipoProjectsQuery, type IpoProject } from './api.ts';
import { BoardFitAssessment } from './BoardFitAssessment.tsx';
import type { WorkArea } from './dashboard/areas.ts';
import { IpoProjectDashboard } from './dashboard/IpoProjectDashboard.tsx';
import { IpoProjectForm } from './IpoProjectForm.tsx';
import { IpoProjectList } from './IpoProjectList.tsx';
import { DueDiligenceChecklist } from './work-areas/DueDiligenceChecklist.tsx';
import { EquityChartBuilder } from './work-areas/EquityChartBuilder.tsx';
import { IpoComplianceChecklist } from './work-areas/IpoComplianceChecklist.tsx';
import { ProspectusChapters } from './work-areas/ProspectusChapters.tsx';

/**
 * Needs an entry for every WorkArea, since the view's name is used as the key below.
 */
const WORK_AREAS = {
  compliance: IpoComplianceChecklist,
  prospectus: ProspectusChapters,
  dd: DueDiligenceChecklist,
  'equity-chart': EquityChartBuilder,
  'audit-report': IpoAuditReportPage,
};

type IpoWorkbenchView =
  | { name: 'list' | 'assessment' | 'create' }
  | { name: 'dashboard' | WorkArea; project: IpoProject };

/**
 * Names that isForm answers true for. The compliance, prospectus and dd areas are not among them.
 */
const FORMS = new Set<string>(['assessment', 'create', 'equity-chart', 'audit-report']);
const isForm = ({ name }: IpoWorkbenchView): boolean => FORMS.has(name);

/** Preparing a listing: the projects, and for each a dashboard that leads to its work areas. */
export function IpoPrepWorkbench() {
  const projects = useQuery(ipoProjectsQuery);
  const [view, setView] = useKeptView<IpoWorkbenchView>('ipo/view', { name: 'list' }, isForm);
  const showList = () => setView({ name: 'list' });
  const showDashboard = (project: IpoProject) => setView({ name: 'dashboard', project });

  // Testing for the key narrows the union, so project is certain to exist in this branch.
  if ('project' in view) {
    const { name, project } = view;
    if (name === 'dashboard')
      return (
        <IpoProjectDashboard
          project={project}
          onOpen={(area) => setView({ name: area, project })}
          onBack={showList}
        />
      );
    const Area = WORK_AREAS[name];
    return <Area project={project} onBack={() => showDashboard(project)} />;
  }
  if (view.name === 'assessment') return <BoardFitAssessment onBack={showList} />;
  if (view.name === 'create') {
    const showCreated = (project: IpoProject) =>
      setView((now) => {
        // The request may finish after the user has gone back; the view they are in by then is
        // kept instead of being replaced by the new dashboard.
        if (now.name !== 'create') return now;
        // Without an id there is no project to open, so the list is shown.
        return project.id ? { name: 'dashboard', project } : { name: 'list' };
      });
    return <IpoProjectForm onCreated={showCreated} onBack={showList} />;
  }
  return (
    <IpoProjectList
      projects={projects}
      onOpen={showDashboard}
      onAssess={() => setView({ name: 'assessment' })}
      onCreate={() => setView({ name: 'create' })}
    />
  );
}
