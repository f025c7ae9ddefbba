import { Suspense, type ComponentType, type ReactNode } from 'react';
import { Route, Routes, useParams } from 'react-router';
import { Elsewhere, Redirect, RequireAuth, RequireStaff, SignedOutOnly } from './guards.tsx';
import { lazily } from './lazily.tsx';
import { useSolutionStore } from './solution-store.ts';
import { StartupSplash } from './StartupSplash.tsx';
import { StillToCome } from './StillToCome.tsx';

const later = (name: string) => () => <StillToCome name={name} />;

const AuthPage = lazily(async () => (await import('../entry/AuthPage/AuthPage.tsx')).AuthPage);
const OnboardingPage = lazily(
  async () => (await import('../entry/OnboardingPage/OnboardingPage.tsx')).OnboardingPage,
);
const MigrationWizard = lazily(
  async () => (await import('../entry/OnboardingPage/MigrationWizard.tsx')).MigrationWizard,
);
const Settings = lazily(async () => (await import('../entry/Settings/Settings.tsx')).Settings);
const SolutionPicker = lazily(
  async () => (await import('../entry/SolutionPicker/SolutionPicker.tsx')).SolutionPicker,
);
const SolutionStory = lazily(
  async () => (await import('../entry/SolutionStory/SolutionStory.tsx')).SolutionStory,
);
const Workspace = lazily(async () => {
  // The definitions come along: without them there is no work screen.
  const [screen] = await Promise.all([
    import('../Workspace/Workspace.tsx'),
    import('../solutions/index.ts'),
  ]);
  return screen.Workspace;
});
const DataSourceSetup = later('数据源设置');
const KnowledgeGraphPage = later('知识图谱');
const AnalyticsHeatmaps = later('数据热力图');
const DeepMindInsights = later('实验洞察');
const ScheduleManager = later('定时任务');
const DispatchPanel = later('远程调度');
const DispatchDashboard = later('调度看板');
const CopilotPanel = later('全局副驾驶');

function Home() {
  const hasPicked = useSolutionStore(({ hasPickedSolution }) => hasPickedSolution);
  return hasPicked ? <Workspace /> : <Redirect to="/pick" />;
}

function Story() {
  const { solutionId = '' } = useParams();
  return <SolutionStory solutionId={solutionId} />;
}

type Guard = ComponentType<{ children: ReactNode }>;

/** Every screen with the guard that decides before it is shown. */
const screens: [path: string, screen: ComponentType, guard?: Guard][] = [
  ['/auth', AuthPage, SignedOutOnly],
  ['/', Home, RequireAuth],
  ['/pick', SolutionPicker, RequireAuth],
  ['/settings', Settings, RequireAuth],
  ['/migrate', MigrationWizard, RequireAuth],
  ['/data-source-setup', DataSourceSetup, RequireAuth],
  ['/solution/:solutionId', Story, RequireAuth],
  ['/kb-graph', KnowledgeGraphPage, RequireStaff],
  ['/analytics/heatmaps', AnalyticsHeatmaps, RequireStaff],
  ['/deepmind', DeepMindInsights, RequireStaff],
  ['/schedules', ScheduleManager, RequireAuth],
  ['/dispatch', DispatchPanel, RequireAuth],
  ['/dispatch/dashboard', DispatchDashboard, RequireAuth],
  ['/welcome', OnboardingPage, RequireAuth],
  ['/copilot', CopilotPanel],
  ['*', Elsewhere],
];

if (import.meta.env.DEV) {
  const [open] = Object.values(
    import.meta.glob<{ Gallery: ComponentType }>('../ui/gallery/Gallery.tsx'),
  );
  if (open) screens.push(['/gallery', lazily(async () => (await open()).Gallery)]);
}

const guarded = (Screen: ComponentType, Check?: Guard): ReactNode =>
  Check ? (
    <Check>
      <Screen />
    </Check>
  ) : (
    <Screen />
  );

export function AppRoutes() {
  return (
    <Suspense fallback={<StartupSplash />}>
      <Routes>
        {screens.map(([path, screen, guard]) => (
          <Route key={path} path={path} element={guarded(screen, guard)} />
        ))}
      </Routes>
    </Suspense>
  );
}
