import { INTRODUCED } from '#page/session/introduced.ts';

// The first module of all: the work screen's code is on its way while the others are read, and before the back end has
// said who is signed in.
if (localStorage.getItem(INTRODUCED)) {
  void import('../Workspace/Workspace.tsx');
  void import('../solutions/index.ts');
}
