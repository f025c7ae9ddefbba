import type { CopilotStatus } from '#bridge/automation/copilot.ts';
import { platform } from '../../platform/index.ts';
import { captureScreen, readClipboard } from './capture.ts';
import { showCopilotWindow, toggleCopilotWindow } from './window.ts';

export const DEFAULT_SHORTCUTS: CopilotStatus['shortcuts'] = {
  quickAnalyze: 'CommandOrControl+Shift+M',
  screenshot: 'CommandOrControl+Shift+S',
  toggle: 'CommandOrControl+Shift+Space',
};

async function handleQuickAnalyze(): Promise<void> {
  const { text } = await readClipboard();
  await showCopilotWindow(text.trim());
}

async function handleQuickScreenshot(): Promise<void> {
  const { dataUrl } = await captureScreen();
  if (dataUrl) (await showCopilotWindow()).sendWhenListening('copilot:screenshot', { dataUrl });
}

/** One that another program has taken stays without effect. */
export function registerShortcuts(): void {
  platform.shortcuts.register(DEFAULT_SHORTCUTS.quickAnalyze, () => void handleQuickAnalyze());
  platform.shortcuts.register(DEFAULT_SHORTCUTS.screenshot, () => void handleQuickScreenshot());
  platform.shortcuts.register(DEFAULT_SHORTCUTS.toggle, () => void toggleCopilotWindow());
}
