import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { expect, onTestFinished } from 'vitest';
import '#page/session/fresh-start.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { queryClient } from '#page/service/queries/query.ts';
import { getSolution } from '#page/solutions/index.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { ToastContainer } from '#page/ui/overlays/toasts/ToastContainer.tsx';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceTabRouter } from '#page/Workspace/frame/tabs/WorkspaceTabRouter.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { panelOf } from '#page/Workspace/tabs.ts';
import { eventually, mount, press } from './mount.tsx';
import { stubBridge } from './stub-bridge.ts';

/**
 * Signs in to the local service until the test is over, with an account that no other test has.
 * A named account (`admin@kiv.example`) shares its records with all tests that use it.
 */
export async function signIn(email = `${crypto.randomUUID()}@kiv.example`): Promise<void> {
  if (!globalThis.zideverBridge) stubBridge();
  const { login, logout } = useAuthStore.getState();
  if (!(await login(email, 'test-password')))
    throw new Error(`could not sign in: ${useAuthStore.getState().error}`);
  onTestFinished(() => {
    logout();
    localStorage.clear();
    ToastStore.setState({ toasts: [] });
  });
}

async function ended(underWay: () => number): Promise<void> {
  const idle = () => expect(underWay()).toBe(0);
  await eventually(idle);
  // What was just drawn may have begun to load.
  await eventually(idle);
}

/** Waits until no query or mutation is under way, and their results are drawn. */
export const settled = (): Promise<void> =>
  ended(() => queryClient.isFetching() + queryClient.isMutating());

/** Presses a button, and waits for the requests that it starts. */
export async function pressAndSettle(name: string): Promise<void> {
  await press(name);
  await settled();
}

/**
 * Shows a tab's panel against the local service, and waits for its first loads. It signs in with a
 * fresh account unless the test has called `signIn`. What it answers looks at another tab and back.
 */
export async function openPanel(
  tab: WorkspaceTabId,
  solutionId = 'law-firm',
): Promise<() => Promise<void>> {
  if (!getSolution(solutionId)) throw new Error(`no solution ${solutionId}`);
  if (!useAuthStore.getState().isAuthenticated()) await signIn();
  useSolutionStore.setState({ solutionId, currentSolutionId: solutionId, hasPickedSolution: true });
  WorkspaceNavStore.setState({ activeTab: tab });
  await panelOf(tab).preload?.();
  const screen = (panel: ReactNode) => (
    <MemoryRouter>
      {panel}
      <ToastContainer />
    </MemoryRouter>
  );
  const panel = <WorkspaceTabRouter tab={tab} />;
  const show = await mount(screen(panel));
  await settled();
  return async () => {
    await show(screen(null));
    await show(screen(panel));
    // Not for what was begun before: the test may hold its answer back.
    await ended(() => queryClient.isFetching());
  };
}
