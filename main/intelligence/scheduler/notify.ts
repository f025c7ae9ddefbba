/*
 * Shows a notice through the system and tells the page of it. A request is checked first; then the
 * page gets the plain notice in any case, and a toast either on request or because the system
 * can't show the notice. A click on the notice comes back to `handleNotificationClick`, which
 * opens a web address or a document, or brings the window forward.
 */
import * as z from 'zod/mini';
import type { NotificationClickAction } from '#bridge/records/scheduler.ts';
import { platform } from '../../platform/index.ts';
import { openExternal } from '../../shell/generic/outside.ts';
import { focusMainWindow } from '../../shell/main-window.ts';
import { checked } from '../../support/values/checked.ts';
import { maybe, withFallback } from '../../support/values/maybe.ts';
import { mainPage } from '../../support/page-link.ts';
import { openUnattended } from './open.ts';

const ALLOWED_ROUTES = [
  '/',
  '/settings',
  '/pick',
  '/migrate',
  '/data-source-setup',
  '/copilot',
  '/kb-graph',
  '/deepmind',
];
const ALLOWED_PREFIXES = ['/solution/', '/analytics/'];

// A reminder is not lost over an odd urgency or click action.
const requestSchema = z.object({
  title: z.string(),
  body: maybe(z.string()),
  urgency: withFallback(maybe(z.enum(['low', 'normal', 'critical'])), undefined),
  onClick: withFallback(
    maybe(z.object({ type: z.string(), target: maybe(z.string()) })),
    undefined,
  ),
  alsoToast: withFallback(z.boolean(), true),
});

async function handleNotificationClick(action?: NotificationClickAction): Promise<void> {
  const target = action?.target ?? '';
  if (action?.type === 'open_url') await openExternal(target);
  else if (action?.type === 'open_file') await openUnattended(target, true);
  else await focusMainWindow();
  if (action?.type !== 'navigate') return;
  // `/settings?x=1` becomes `/settingsx1`, which is no listed route, so nothing is sent;
  // `/solution/law-firm` stays whole and passes by its prefix.
  const route = target.replace(/[^A-Za-z0-9/_-]/g, '');
  if (ALLOWED_ROUTES.includes(route) || ALLOWED_PREFIXES.some((start) => route.startsWith(start))) {
    mainPage.sendWhenListening('scheduler:navigate', { route });
  }
}

/** Takes a `NotificationRequest`, and checks that it is one. */
export function sendSystemNotification(request: unknown): void {
  const { title, body = '', urgency, onClick, alsoToast } = checked(requestSchema, request, '通知');
  mainPage.sendWhenListening('scheduler:notice', { title, body });
  // Serves both a system without notices and a notice that fails later, and takes no account of
  // `alsoToast`.
  const showHere = (): void => {
    console.warn('[Scheduler] 系统通知不可用，降级为应用内 Toast');
    mainPage.sendWhenListening('scheduler:toast', { title, body, urgency, stays: true });
  };
  if (!platform.notices.supported) {
    showHere();
    return;
  }
  platform.notices.show({
    title,
    body,
    urgency: urgency ?? 'normal',
    onClick: () => {
      // Nobody waits for a click, so an error from a refused target ends in the log.
      handleNotificationClick(onClick).catch((error: Error) => {
        console.warn('[Scheduler] 通知的点击操作未执行:', error.message);
      });
    },
    onFailed: showHere,
  });
  if (alsoToast) mainPage.sendWhenListening('scheduler:toast', { title, body, urgency, onClick });
}
