import type { ChatItem } from '#bridge/automation/accessibility.ts';
import { isNumber } from '../../support/values/checked.ts';
import { LONGEST_TIMER_MS } from '../../support/timers.ts';
import { mainPage } from '../../support/page-link.ts';
import { readChatMessages } from './read-chat.ts';

const DEFAULT_INTERVAL_MS = 3000;
export const DONE = { success: true } as const;

interface Watcher {
  timer: NodeJS.Timeout;
  lastHash: string;
  /** A read may take longer than the interval. */
  reading: boolean;
}

const watchers = new Map<string, Watcher>();

const hashMessages = (messages: ChatItem[]): string =>
  messages
    .map(({ content }) => content)
    .join('|')
    .slice(-500);

async function tick(app: string): Promise<void> {
  const watcher = watchers.get(app);
  if (!watcher || watcher.reading) return;
  watcher.reading = true;
  const { messages, windowTitle = '' } = await readChatMessages(app);
  watcher.reading = false;
  const hash = hashMessages(messages);
  if (messages.length === 0 || watchers.get(app) !== watcher || hash === watcher.lastHash) return;
  watcher.lastHash = hash;
  mainPage.send('accessibility:newMessages', { app, messages, windowTitle });
}

export function startWatching(appKey: string, intervalMs?: unknown) {
  if (watchers.has(appKey)) return DONE;
  const every = isNumber(intervalMs) && intervalMs > 0 ? intervalMs : DEFAULT_INTERVAL_MS;
  const timer = setInterval(() => void tick(appKey), Math.min(every, LONGEST_TIMER_MS));
  watchers.set(appKey, { timer, lastHash: '', reading: false });
  return DONE;
}

export function stopWatching(appKey: string) {
  clearInterval(watchers.get(appKey)?.timer);
  watchers.delete(appKey);
  return DONE;
}

export function stopAllWatching() {
  for (const appKey of watchers.keys()) stopWatching(appKey);
  return DONE;
}
