import { inCopilotWindow } from '#page/automation/CopilotPanel/own-window.ts';
import { INTRODUCED } from '#page/session/introduced.ts';

// The first module of all: the work screen's code is on its way while the others are read, and before the back end has
// said who is signed in.
if (!inCopilotWindow && localStorage.getItem(INTRODUCED)) {
  void import('../Workspace/Workspace.tsx');
  void import('../solutions/index.ts');
}
