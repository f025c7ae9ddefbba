import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { cleanFileName } from './file-name.ts';

/** Text is written as UTF-8. */
export type FileContent = Blob | string;

export const bytesOf = async (content: FileContent): Promise<Uint8Array> =>
  new Uint8Array(await new Blob([content]).arrayBuffer());

/** Without the desktop the browser saves, and shows by itself how it went. */
function offerInBrowser(content: FileContent, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content instanceof Blob ? content : new Blob([content]));
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  // The browser fetches the file only after this turn.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/**
 * Puts a file into the user's downloads and answers, once it is there, with the name it got: a taken name gets a
 * number. Throws with the reason when it can't be written.
 */
export async function downloadFile(content: FileContent, fileName: string): Promise<string> {
  const name = cleanFileName(fileName);
  const bridge = globalThis.zideverBridge;
  if (!bridge) {
    offerInBrowser(content, name);
    return name;
  }
  const saved = await bridge.saveDownload(name, await bytesOf(content));
  if (!saved.success) throw new Error(saved.error);
  return saved.name;
}

/** The same with a toast for either outcome: the window has no list of downloads that would show it. */
export async function downloadWithToast(content: FileContent, fileName: string): Promise<boolean> {
  try {
    addToast(`「${await downloadFile(content, fileName)}」已保存到下载文件夹`, 'success');
    return true;
  } catch (error) {
    addToast(`保存失败：${(error as Error).message}`, 'error');
    return false;
  }
}
