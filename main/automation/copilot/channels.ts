import { copilotRows, unlistedCopilotRows } from '#bridge/automation/copilot.ts';
import { platform, type AppWindow } from '../../platform/index.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
import { setFlag } from '../../shell/module-flags/flags.ts';
import { isNumber, isText, recordWith, withArgs } from '../../support/values/checked.ts';
import { getActiveWindow } from './active-window.ts';
import { captureScreen, readClipboard, writeToClipboardAndPaste } from './capture.ts';
import { DEFAULT_SHORTCUTS, registerShortcuts } from './shortcuts.ts';
import { consent, copilotPage, mainPage } from './state.ts';
import {
  closeCopilotWindow,
  hideCopilotWindow,
  showCopilotWindow,
  toggleCopilotWindow,
} from './window.ts';

/** The copilot goes with the main window: hidden, it would keep the program running unseen. */
export function setCopilotMainWindow(window: AppWindow | undefined): void {
  mainPage.set(window);
  if (!window) void closeCopilotWindow();
}

export function initCopilotBridge(): void {
  consent.given = true;
  registerShortcuts();
}

function withdrawConsent(): void {
  consent.given = false;
  platform.shortcuts.unregisterAll();
}

export async function destroyCopilotBridge(): Promise<void> {
  withdrawConsent();
  await closeCopilotWindow();
}

async function setEnabled(enabled: boolean) {
  if (enabled) initCopilotBridge();
  else {
    withdrawConsent();
    await hideCopilotWindow();
  }
  setFlag('copilot', enabled);
  return { success: true, enabled } as const;
}

const done = (work: Promise<unknown>) => work.then(() => ({ success: true }) as const);
const copy = (text: string) => attempt(() => writeToClipboardAndPaste(text));

export const setupCopilotBridgeIPC = () =>
  registerChannels(
    { ...copilotRows, ...unlistedCopilotRows },
    {
      'copilot:show': (text) => done(showCopilotWindow(isText(text) ? text : '')),
      'copilot:hide': () => done(hideCopilotWindow()),
      'copilot:toggle': () => done(toggleCopilotWindow()),
      'copilot:clipboard:read': readClipboard,
      'copilot:clipboard:write': copy,
      'copilot:clipboard:writeAndNotify': copy,
      'copilot:screenshot': captureScreen,
      // The caller crops.
      'copilot:screenshot:area': captureScreen,
      'copilot:activeWindow': getActiveWindow,
      'copilot:setEnabled': (enabled: unknown) => setEnabled(enabled === true),
      'copilot:getStatus': () => ({
        enabled: consent.given,
        windowVisible: copilotPage.window?.visible ?? false,
        shortcuts: DEFAULT_SHORTCUTS,
      }),
      'copilot:window:move': withArgs([recordWith({ x: isNumber, y: isNumber })], ({ x, y }) =>
        copilotPage.window?.setBounds({ x: Math.round(x), y: Math.round(y) }),
      ),
      'copilot:window:resize': withArgs(
        [recordWith({ width: isNumber, height: isNumber })],
        ({ width, height }) =>
          copilotPage.window?.setBounds({ width: Math.round(width), height: Math.round(height) }),
      ),
      'copilot:window:pin': (pinned: unknown) => copilotPage.window?.setOnTop(pinned === true),
      'copilot:window:close': hideCopilotWindow,
    },
  );
