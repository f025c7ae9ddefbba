/** For a browser that keeps its clipboard from scripts. */
function copyFromField(text: string): boolean {
  const field = document.body.appendChild(document.createElement('textarea'));
  try {
    field.value = text;
    field.style.cssText = 'position: fixed; left: -9999px';
    field.select();
    return document.execCommand('copy');
  } finally {
    field.remove();
  }
}

/** Whether the text is on the clipboard now. A window without the focus may not write there; the back end may. */
export async function copyText(text: string): Promise<boolean> {
  if (!text) return false;
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch {
    try {
      return (await globalThis.zideverBridge?.writeClipboardText(text)) ?? copyFromField(text);
    } catch {
      return false;
    }
  }
}
