import { COPILOT_TITLE, type ActiveWindowResult } from '#bridge/automation/copilot.ts';
import { platform } from '../../platform/index.ts';
import { classifyApp } from '../shared/classify-app.ts';

let lastSeen: ActiveWindowResult = { success: false };
let probing: Promise<ActiveWindowResult> | undefined;

async function probe(): Promise<ActiveWindowResult> {
  const front = await platform.foreground();
  if (!front) return { success: false };
  // Whoever types into the copilot wants help with the application behind it.
  if (front.title === COPILOT_TITLE) return lastSeen;
  // Our own windows belong to the browser's process.
  const category = front.title.startsWith(platform.app.name) ? 'other' : classifyApp(front);
  lastSeen = { success: true, ...front, category };
  return lastSeen;
}

/** One probe at a time: on macOS each is a process that may take seconds. */
export const getActiveWindow = (): Promise<ActiveWindowResult> =>
  (probing ??= probe().finally(() => (probing = undefined)));
