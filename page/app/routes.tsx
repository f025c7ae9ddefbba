/*
 * Maps each path to a screen and its guard, and delays the change of screen until the next one's
 * code is there or a short wait is over. A new location first reaches useReadyLocation, which has
 * preloadScreen look up the path in the table and start the fetch; then Routes gets the location,
 * the guard decides, and the screen renders. Code that is still missing by then is covered by the
 * splash given to each lazy screen.
 */
import { useEffect, useState, type ComponentType, type ReactNode } from 'react';
import { matchPath, Route, Routes, useLocation, useParams, type Location } from 'react-router';
import { AuthPage } from '../entry/AuthPage/AuthPage.tsx';
import { useAuthStore } from '../service/sign-in/auth-store.ts';
import { useFreshLists } from './fresh-lists.ts';
import { Elsewhere, Redirect, RequireAuth, RequireStaff, SignedOutOnly } from './guards.tsx';
import { lazily, type Lazy } from '../ui/states/lazily.tsx';
import { useSolutionStore } from '../session/solution-store.ts';
import { StartupSplash } from './StartupSplash.tsx';

/**
 * Binds the splash as placeholder and keeps the screen's own props, such as the solutionId that
 * SolutionStory needs.
 */
const lazyScreen = <Props extends object>(load: () => Promise<ComponentType<Props>>): Lazy<Props> =>
  lazily(load, StartupSplash);

/**
 * The import sits inside a function, so nothing is fetched until the screen is shown or preloaded.
 */
const OnboardingPage = lazyScreen(
  async () => (await import('../entry/OnboardingPage/OnboardingPage.tsx')).OnboardingPage,
);
const MigrationWizard = lazyScreen(
  async () => (await import('../entry/OnboardingPage/MigrationWizard.tsx')).MigrationWizard,
);
const Settings = lazyScreen(async () => (await import('../entry/Settings/Settings.tsx')).Settings);
const SolutionPicker = lazyScreen(
  async () => (await import('../entry/SolutionPicker/SolutionPicker.tsx')).SolutionPicker,
);
const SolutionStory = lazyScreen(
  async () => (await import('../entry/SolutionStory/SolutionStory.tsx')).SolutionStory,
);
/**
 * Both imports run side by side. If returning-user.ts has already begun them, the module loader
 * hands out the same modules and nothing is fetched twice.
 */
const Workspace = lazyScreen(async () => {
  // The definitions come along: without them there is no work screen.
  const [screen] = await Promise.all([
    import('../Workspace/Workspace.tsx'),
    import('../solutions/index.ts'),
  ]);
  return screen.Workspace;
});
const DataSourceSetup = lazyScreen(
  async () => (await import('../automation/DataSourceSetup/DataSourceSetup.tsx')).DataSourceSetup,
);
const KnowledgeGraphPage = lazyScreen(
  async () =>
    (await import('../staff/KnowledgeGraphPage/KnowledgeGraphPage.tsx')).KnowledgeGraphPage,
);
const AnalyticsHeatmaps = lazyScreen(
  async () => (await import('../staff/AnalyticsHeatmaps/AnalyticsHeatmaps.tsx')).AnalyticsHeatmaps,
);
const DeepMindInsights = lazyScreen(
  async () => (await import('../staff/DeepMindInsights/DeepMindInsights.tsx')).DeepMindInsights,
);
const ScheduleManager = lazyScreen(
  async () => (await import('../ScheduleManager/ScheduleManager.tsx')).ScheduleManager,
);
const DispatchPanel = lazyScreen(
  async () => (await import('../automation/DispatchPanel/DispatchPanel.tsx')).DispatchPanel,
);
const DispatchDashboard = lazyScreen(
  async () =>
    (await import('../automation/DispatchDashboard/DispatchDashboard.tsx')).DispatchDashboard,
);
export const CopilotPanel = lazyScreen(
  async () => (await import('../automation/CopilotPanel/CopilotPanel.tsx')).CopilotPanel,
);

/**
 * Reads the store directly, since preloading happens outside of rendering, where hooks can't be
 * used.
 */
const home = () => (useSolutionStore.getState().hasPickedSolution ? Workspace : SolutionPicker);
const signedIn = (): boolean => useAuthStore.getState().isAuthenticated();

/**
 * A component with a preload of its own. Signed out, that resolves to false without fetching,
 * because RequireAuth will lead to the sign-in, whose code is already part of this bundle.
 */
const Home = Object.assign(
  () => {
    const solutionId = useSolutionStore((state) => state.solutionId);
    // Whoever gives up a solution to choose another one may want to come back to it.
    const [visit] = useState({ cameFrom: solutionId });
    // The state was set on the first render and doesn't follow the store. When solutionId goes
    // from law-firm to nothing while Home is on the screen, the picker still learns of law-firm; a
    // plain variable would be empty by now.
    return solutionId ? <Workspace /> : <Redirect to="/pick" state={visit} />;
  },
  // From here the way leads on: that screen is the one to fetch.
  { preload: async () => signedIn() && home().preload() },
);

function Story() {
  // The default is there for the type: useParams can't know that this route's path supplies the
  // parameter.
  const { solutionId = '' } = useParams();
  return <SolutionStory solutionId={solutionId} />;
}

/**
 * Preloading is optional here, as AuthPage, Story and Elsewhere are ordinary components without
 * it.
 */
type Screen = ComponentType & Partial<Lazy<object>>;
type Guard = ComponentType<{ children: ReactNode }>;

/** Every screen with the guard that decides before it is shown. */
const screens: [path: string, screen: Screen, guard?: Guard][] = [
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
  // The glob gives an object of loaders, empty if the file doesn't exist; then open is undefined
  // and no route is added.
  const [open] = Object.values(
    import.meta.glob<{ Gallery: ComponentType }>('../ui/gallery/Gallery.tsx'),
  );
  if (open) screens.push(['/gallery', lazyScreen(async () => (await open()).Gallery)]);
}

/**
 * The screen is a child of its guard, so it isn't rendered unless the guard returns its children.
 * The parameters are capitalised because JSX takes lower-case names for HTML elements.
 */
const guarded = (Screen: ComponentType, Check?: Guard): ReactNode =>
  Check ? (
    <Check>
      <Screen />
    </Check>
  ) : (
    <Screen />
  );

const NOTICEABLE_MS = 250;

/** Fetches a screen's code ahead. What takes long or fails is left to the screen's own placeholder. */
export async function preloadScreen(pathname: string): Promise<void> {
  // matchPath compares the whole pathname, so "/" doesn't match every address, and
  // /solution/law-firm finds the row with the parameter.
  const found = screens.find(([path]) => matchPath(path, pathname));
  const late = new Promise((resolve) => {
    setTimeout(resolve, NOTICEABLE_MS);
  });
  // Code that comes after 90 ms ends the wait at 90; code that needs 400 ms ends it at 250 and
  // goes on loading. A failure becomes undefined and ends it at once, and a screen without preload
  // doesn't wait for the timer either. So this never rejects because of a failed fetch.
  await Promise.race([found?.[1].preload?.().catch(() => undefined), late]);
}

/** Where the user is, a moment late: the last screen stays until the next one can take its place. */
function useReadyLocation(): Location {
  const location = useLocation();
  // Starts with the current location, so the first screen is rendered without any wait.
  const [ready, setReady] = useState(location);
  useEffect(() => {
    // Each effect has its own flag. If the user goes on to C while B is loading, the cleanup
    // clears B's flag, and B's late arrival can't replace C.
    let latest = true;
    void preloadScreen(location.pathname).then(() => latest && setReady(location));
    return () => {
      latest = false;
    };
  }, [location]);
  return ready;
}

export function AppRoutes() {
  // Called above the routes, so what it remembers of the day and the connection outlasts a change
  // of screen.
  useFreshLists();
  return (
    <Routes location={useReadyLocation()}>
      {screens.map(([path, screen, guard]) => (
        <Route key={path} path={path} element={guarded(screen, guard)} />
      ))}
    </Routes>
  );
}
