import { useEffect, useState, type MouseEvent } from 'react';
import { HashRouter } from 'react-router';
import { useAuthStore } from '../service/sign-in/auth-store.ts';
import { askBackEnd } from '../service/bridge.ts';
import { getDeviceId } from '../service/client.ts';
import { ToastContainer } from '../ui/overlays/toasts/ToastContainer.tsx';
import { NetworkToast } from './banners/NetworkToast.tsx';
import { OfflineBanner } from './banners/OfflineBanner.tsx';
import { UpdateBanner } from './banners/UpdateBanner.tsx';
import { showDesktopNotices } from './desktop-notices.ts';
import { ErrorBoundary } from './ErrorBoundary.tsx';
import { AppRoutes, preloadScreen } from './routes.tsx';
import { readLastSolutionId } from '../session/last-solution.ts';
import { askBeforeQuitting } from '../session/quit.ts';
import { forgetSignInLinks, listenForSignInLinks } from '../session/sign-in-link.ts';
import { useSolutionStore } from '../session/solution-store.ts';
import { StartupSplash } from './StartupSplash.tsx';
import { ignoreStrayFiles } from './stray-files.ts';

askBeforeQuitting();
listenForSignInLinks();
ignoreStrayFiles();

/** Begun before the first drawing, so that the back end answers meanwhile. */
export async function restoreSession(): Promise<void> {
  // The back end's own requests to the service name the same installation.
  void askBackEnd((bridge) => bridge.session.set('device_id', getDeviceId()));
  const lastSolution = readLastSolutionId();
  await useAuthStore.getState().restoreAuth();
  await useSolutionStore.getState().initFromStorage(lastSolution);
  if (useAuthStore.getState().isAuthenticated()) forgetSignInLinks();
  // The guard would lead there too, a few frames later.
  else if (location.hash === '') history.replaceState(null, '', '#/auth');
  await preloadScreen(location.hash.slice(1) || '/');
}

/** A plain link to the fragment would be taken for a route. */
function skipToContent(event: MouseEvent): void {
  event.preventDefault();
  const content = document.querySelector<HTMLElement>('#main-content');
  if (!content) return;
  content.tabIndex = -1;
  content.focus();
}

export function App({ restored }: { restored: Promise<void> }) {
  const [starting, setStarting] = useState(true);

  useEffect(() => void restored.finally(() => setStarting(false)), [restored]);

  // Not before there is a screen: a reminder would be half over when it shows.
  useEffect(() => (starting ? undefined : showDesktopNotices()), [starting]);

  if (starting) return <StartupSplash />;
  return (
    <ErrorBoundary>
      <a
        href="#main-content"
        onClick={skipToContent}
        className="fixed top-2 left-2 z-60 rounded-control bg-raised px-3 py-1.5 shadow-float not-focus:sr-only"
      >
        跳过导航
      </a>
      <HashRouter>
        <OfflineBanner />
        <UpdateBanner />
        <NetworkToast />
        <AppRoutes />
        <ToastContainer />
      </HashRouter>
    </ErrorBoundary>
  );
}
