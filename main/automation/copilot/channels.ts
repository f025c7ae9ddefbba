import { copilotRows, unlistedCopilotRows } from '#bridge/automation/copilot.ts';
import { platform, type AppWindow } from '../../platform/index.ts';
import { attempting, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import {
  anything,
  isBoolean,
  isNumber,
  isText,
  optional,
  recordWith,
  withMessage,
} from '../../support/values/checked.ts';
import { getFlag, onOtherConsents, setFlag } from '../../shell/module-flags/flags.ts';
import { onUserLeft } from '../../storage/session/account.ts';
import { mainPage } from '../../support/page-link.ts';
import { getActiveWindow } from './active-window.ts';
import { captureScreen, readClipboard, writeToClipboardAndPaste } from './capture.ts';
import { DEFAULT_SHORTCUTS, registerShortcuts } from './shortcuts.ts';
import { consent, copilotPage } from './state.ts';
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

async function turn(enabled: boolean): Promise<void> {
  if (enabled) initCopilotBridge();
  else {
    withdrawConsent();
    await hideCopilotWindow();
  }
}
onOtherConsents(() => {
  const isOn = getFlag('copilot') === true;
  if (isOn !== consent.given) void turn(isOn);
});

// It shows texts and pictures of its user's other programs.
onUserLeft(() => void closeCopilotWindow());

async function setEnabled(enabled: boolean) {
  await turn(enabled);
  setFlag('copilot', enabled);
  return { success: true, enabled } as const;
}

const done = (work: Promise<unknown>) => work.then(() => ({ success: true }) as const);
const copy = attempting(
  [withMessage(isText, '文本格式不正确'), optional(isBoolean)],
  writeToClipboardAndPaste,
);

export const setupCopilotBridgeIPC = () =>
  registerChannels(
    { ...copilotRows, ...unlistedCopilotRows },
    {
      'copilot:show': withArgs([anything], (text) =>
        done(showCopilotWindow(isText(text) ? text : '')),
      ),
      'copilot:hide': noArgs(() => done(hideCopilotWindow())),
      'copilot:toggle': noArgs(() => done(toggleCopilotWindow())),
      'copilot:clipboard:read': noArgs(readClipboard),
      'copilot:clipboard:write': copy,
      'copilot:clipboard:writeAndNotify': copy,
      'copilot:screenshot': noArgs(captureScreen),
      // The caller crops.
      'copilot:screenshot:area': noArgs(captureScreen),
      'copilot:activeWindow': noArgs(getActiveWindow),
      'copilot:setEnabled': withArgs([anything], (enabled) => setEnabled(enabled === true)),
      'copilot:getStatus': noArgs(() => ({
        enabled: consent.given,
        windowVisible: copilotPage.window?.visible ?? false,
        shortcuts: DEFAULT_SHORTCUTS,
      })),
      'copilot:window:move': withArgs([recordWith({ x: isNumber, y: isNumber })], ({ x, y }) =>
        copilotPage.window?.setBounds({ x: Math.round(x), y: Math.round(y) }),
      ),
      'copilot:window:resize': withArgs(
        [recordWith({ width: isNumber, height: isNumber })],
        ({ width, height }) =>
          copilotPage.window?.setBounds({ width: Math.round(width), height: Math.round(height) }),
      ),
      'copilot:window:pin': withArgs([anything], (pinned) =>
        copilotPage.window?.setOnTop(pinned === true),
      ),
      'copilot:window:close': noArgs(hideCopilotWindow),
    },
  );
