import { COPILOT_TITLE } from '#bridge/automation/copilot.ts';
import { platform, type AppWindow } from '../../platform/index.ts';
import { getActiveWindow } from './active-window.ts';
import { copilotPage } from './state.ts';

const COPILOT_WIDTH = 420;
const COPILOT_HEIGHT = 520;
const MARGIN = 20;

/** Set from the first wish on, so that two quick ones open one window. */
let opening: Promise<AppWindow> | undefined;

async function createCopilotWindow(): Promise<AppWindow> {
  // Where the screen can't be measured, the window opens in its middle.
  const area = await platform.screen.workArea().catch(() => undefined);
  const window = platform.windows.open({
    path: '/index.html#/copilot',
    title: COPILOT_TITLE,
    width: COPILOT_WIDTH,
    height: COPILOT_HEIGHT,
    ...(area && {
      x: area.x + area.width - COPILOT_WIDTH - MARGIN,
      y: area.y + area.height - COPILOT_HEIGHT - MARGIN,
    }),
    background: '#0a0a0f',
    floating: true,
  });
  copilotPage.set(window);
  window.onClosed(() => {
    opening = undefined;
    copilotPage.set(undefined);
  });
  return window;
}

/** A text reaches the page once, also when that is still loading. */
export async function showCopilotWindow(text = ''): Promise<AppWindow> {
  // The last chance to see what the user was working in.
  void getActiveWindow();
  const window = await (opening ??= createCopilotWindow());
  window.show();
  window.focus();
  if (text) window.sendWhenListening('copilot:analyze', { text });
  return window;
}

export async function hideCopilotWindow(): Promise<void> {
  (await opening)?.hide();
}

export async function toggleCopilotWindow(): Promise<void> {
  const window = opening && (await opening);
  if (window?.visible) window.hide();
  else await showCopilotWindow();
}

export async function closeCopilotWindow(): Promise<void> {
  (await opening)?.close();
}
