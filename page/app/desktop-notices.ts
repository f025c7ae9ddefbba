import { addToast } from '../ui/toasts.ts';

/** The back end says so before it opens a file for an agent. Answers the function that stops listening. */
export const showDesktopNotices = (): (() => void) | undefined =>
  globalThis.zideverBridge?.localApp.onNotify(({ message }) => addToast(message));
