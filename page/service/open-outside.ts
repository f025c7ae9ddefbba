import { addToast } from '../ui/overlays/toasts/toasts.ts';

/** The back end passes over any other address without a word. */
const canOpen = (url: string): boolean => /^https?:/i.test(url) && url.length <= 2048;

/** Opens an address in the system's browser; in an ordinary browser, in a new tab. */
export async function openOutside(url: string): Promise<void> {
  const bridge = globalThis.zideverBridge;
  if (!bridge) {
    window.open(url, '_blank', 'noopener');
    return;
  }
  try {
    if (!canOpen(url)) throw new Error('no web address');
    await bridge.openExternal(url);
  } catch (error) {
    console.warn('[App]', error);
    addToast(`这个链接无法打开：${url.slice(0, 100)}`, 'error');
  }
}
