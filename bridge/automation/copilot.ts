import { call, event, later, oneWay, packed } from '../contract.ts';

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

export const copilotRows = {
  copilot: {
    show: later(call('copilot:show')<(text: string) => unknown>()),
    hide: later(call('copilot:hide')<() => unknown>()),
    toggle: later(call('copilot:toggle')<() => unknown>()),
    clipboard: {
      read: later(call('copilot:clipboard:read')<() => unknown>()),
      write: later(call('copilot:clipboard:write')<(text: string) => unknown>()),
    },
    screenshot: later(call('copilot:screenshot')<() => unknown>()),
    screenshotArea: later(call('copilot:screenshot:area')<() => unknown>()),
    activeWindow: later(call('copilot:activeWindow')<() => unknown>()),
    setEnabled: later(call('copilot:setEnabled')<(enabled: boolean) => unknown>()),
    getStatus: later(call('copilot:getStatus')<() => unknown>()),
    moveWindow: later(
      packed(
        oneWay('copilot:window:move')<(at: { x: number; y: number }) => void>(),
        (x: number, y: number) => [{ x, y }] as const,
      ),
    ),
    resizeWindow: later(
      packed(
        oneWay('copilot:window:resize')<(size: { width: number; height: number }) => void>(),
        (width: number, height: number) => [{ width, height }] as const,
      ),
    ),
    pin: later(oneWay('copilot:window:pin')<(pinned: boolean) => void>()),
    close: later(oneWay('copilot:window:close')<() => void>()),
    onAnalyze: event('copilot:analyze')<unknown>(),
    onScreenshot: event('copilot:screenshot')<unknown>(),
    onCopied: event('copilot:copied')<unknown>(),
  },
};
