import { addToast } from '../ui/overlays/toasts/toasts.ts';

/** No part of the first screen. */
const notices = () => import('../session/notices.ts');

/**
 * What the back end tells the user: that it opens a file for an agent, or that a reminder is due. A click on a
 * reminder can lead to a screen. Answers the function that stops listening.
 */
export function showDesktopNotices(): (() => void) | undefined {
  if (!globalThis.zideverBridge) return undefined;
  const { localApp, scheduler } = globalThis.zideverBridge;
  const stops = [
    localApp.onNotify(({ message }) => addToast(message)),
    scheduler.onNotice(
      ({ title, body }) => void notices().then(({ keepNotice }) => keepNotice(title, body)),
    ),
    scheduler.onToast(({ title, body, stays }) => {
      const seen = async () => (await notices()).markNoticeRead(title, body);
      addToast(body ? `${title}：${body}` : title, 'info', stays && (() => void seen()));
    }),
    scheduler.onNavigate(({ route }) => void (location.hash = route)),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
