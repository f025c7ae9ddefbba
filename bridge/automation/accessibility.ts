import { call, event } from '../contract.ts';

export interface ChatItem {
  /** `msg_` and the place in the list. */
  sender: string;
  content: string;
  /** Not read from the window: the entries are taken to alternate, the customer first. */
  isCustomer: boolean;
}

export interface ChatReadResult {
  success: boolean;
  app: string;
  messages: ChatItem[];
  windowTitle?: string;
  error?: string;
}

export interface NewChatMessagesEvent {
  app: string;
  messages: ChatItem[];
  windowTitle: string;
}

export interface UiAction {
  type: 'click' | 'type' | 'key' | 'focus' | 'select';
  /** The name of an element, or its automation id. */
  target?: string;
  /** Entered as it stands. */
  text?: string;
  /** In the send-keys notation of Windows Forms, such as `^s`. */
  key?: string;
  /** How long to look for the element; 5000 when absent or 0. */
  waitMs?: number;
}

export interface UiActionResult {
  success: boolean;
  action: string;
  target?: string;
  error?: string;
}

type Done = { success: true };

export const accessibilityRows = {
  accessibility: {
    readChat: call('accessibility:readChat')<(appKey: string) => ChatReadResult>(),
    watchChat: call('accessibility:watchChat')<(appKey: string, intervalMs?: number) => Done>(),
    stopWatch: call('accessibility:stopWatch')<(appKey: string) => Done>(),
    stopAll: call('accessibility:stopAll')<() => Done>(),
    supportedApps: call('accessibility:supportedApps')<() => string[]>(),
    onNewMessages: event('accessibility:newMessages')<NewChatMessagesEvent>(),
    action: call('accessibility:action')<(appKey: string, action: UiAction) => UiActionResult>(),
    batchActions: call('accessibility:batchActions')<
      (appKey: string, actions: UiAction[]) => UiActionResult[]
    >(),
    writeAllowedApps: call('accessibility:writeAllowedApps')<() => string[]>(),
  },
};
