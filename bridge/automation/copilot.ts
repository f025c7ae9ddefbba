import { call, event, oneWay, packed } from '../contract.ts';

/** The kind of application that a window belongs to. */
export type AppCategory =
  | 'wechat'
  | 'wecom'
  | 'qianniu'
  | 'wangwang'
  | 'feige'
  | 'pinduoduo_seller'
  | 'xiaohongshu_seller'
  | 'jushuitan'
  | 'wangdiantong'
  | 'guanyiyun'
  | 'feishu'
  | 'dingtalk'
  | 'browser'
  | 'email'
  | 'spreadsheet'
  | 'document'
  | 'other';

/** The desktop finds the copilot's window by its title, so window and page must agree on it. */
export const COPILOT_TITLE = 'Kiv AI 副驾驶';

interface ActiveWindowInfo {
  title: string;
  /** The name of its process. */
  app: string;
  /** 0 on macOS. */
  pid: number;
  category: AppCategory;
}

export type ActiveWindowResult = ({ success: true } & ActiveWindowInfo) | { success: false };

export interface ClipboardContent {
  text: string;
  html: string;
}

export interface ScreenshotResult {
  success: boolean;
  /** A PNG image. */
  dataUrl: string | null;
}

export interface CopilotStatus {
  enabled: boolean;
  windowVisible: boolean;
  shortcuts: Record<'quickAnalyze' | 'screenshot' | 'toggle', string>;
}

type CopilotAnalyzeEvent = { text: string };
type CopilotScreenshotEvent = { dataUrl: string };
type CopilotCopiedEvent = { text: string };
type WindowMoveRequest = { x: number; y: number };
type WindowResizeRequest = { width: number; height: number };
type Done = { success: true };
type WriteResult = Done | { success: false; error: string; taken?: true };
/** `byItself`, without a press of the user's, nothing of theirs is replaced: the answer is `taken`. */
type Write = (text: string, byItself?: boolean) => WriteResult;

export const copilotRows = {
  copilot: {
    show: call('copilot:show')<(text?: string) => Done>(),
    hide: call('copilot:hide')<() => Done>(),
    toggle: call('copilot:toggle')<() => Done>(),
    clipboard: {
      read: call('copilot:clipboard:read')<() => ClipboardContent>(),
      write: call('copilot:clipboard:write')<Write>(),
    },
    screenshot: call('copilot:screenshot')<() => ScreenshotResult>(),
    screenshotArea: call('copilot:screenshot:area')<() => ScreenshotResult>(),
    activeWindow: call('copilot:activeWindow')<() => ActiveWindowResult>(),
    setEnabled: call('copilot:setEnabled')<(enabled: boolean) => Done & { enabled: boolean }>(),
    getStatus: call('copilot:getStatus')<() => CopilotStatus>(),
    moveWindow: packed(
      oneWay('copilot:window:move')<(at: WindowMoveRequest) => void>(),
      (x: number, y: number) => [{ x, y }] as const,
    ),
    resizeWindow: packed(
      oneWay('copilot:window:resize')<(size: WindowResizeRequest) => void>(),
      (width: number, height: number) => [{ width, height }] as const,
    ),
    pin: oneWay('copilot:window:pin')<(pinned: boolean) => void>(),
    close: oneWay('copilot:window:close')<() => void>(),
    onAnalyze: event('copilot:analyze')<CopilotAnalyzeEvent>(),
    onScreenshot: event('copilot:screenshot')<CopilotScreenshotEvent>(),
    onCopied: event('copilot:copied')<CopilotCopiedEvent>(),
  },
};

/** Answered too, but no member of the page's bridge. */
export const unlistedCopilotRows = {
  writeAndNotify: call('copilot:clipboard:writeAndNotify')<Write>(),
};
