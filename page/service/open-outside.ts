/** Opens an address in the system's browser; in an ordinary browser, in a new tab. */
export function openOutside(url: string): void {
  const bridge = globalThis.zideverBridge;
  if (bridge) void bridge.openExternal(url).catch((error: unknown) => console.warn('[App]', error));
  else window.open(url, '_blank', 'noopener');
}
