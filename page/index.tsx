/*
 * Starts the page: mounts the copilot panel alone when `inCopilotWindow` holds, otherwise the
 * whole app with what `restoreSession` returns. The bare import stands first so that its module is
 * evaluated before those imported after it.
 */
import './app/returning-user.ts';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { COPILOT_TITLE } from '#bridge/automation/copilot.ts';
import './index.css';
import { App, restoreSession } from './app/App.tsx';
import { ErrorBoundary } from './app/ErrorBoundary.tsx';
import { CopilotPanel } from './app/routes.tsx';
import { inCopilotWindow } from './automation/CopilotPanel/own-window.ts';
import { cleanCopies } from './ui/copying/by-hand.ts';

if (inCopilotWindow) document.title = COPILOT_TITLE;

cleanCopies();

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <StrictMode>
      {inCopilotWindow ? (
        <ErrorBoundary>
          <CopilotPanel />
        </ErrorBoundary>
      ) : (
        <App restored={restoreSession()} />
      )}
    </StrictMode>,
  );
}
