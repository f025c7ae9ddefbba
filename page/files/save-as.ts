import type { FileFilter } from '#bridge/shell.ts';
import { bytesOf, downloadFile, type FileContent } from './download.ts';
import { cleanFileName } from './file-name.ts';

export interface SaveOptions {
  /** Of the dialog. */
  title: string;
  /** Proposed to the user, with its ending. */
  fileName: string;
  filter: FileFilter;
}

/** Asks where to and writes there. Answers with the path, or null when the user cancelled; throws when it fails. */
export async function saveBase64As(base64: string, options: SaveOptions): Promise<string | null> {
  const bridge = globalThis.zideverBridge;
  const path = await bridge?.saveFile({
    title: options.title,
    defaultPath: cleanFileName(options.fileName),
    filters: [options.filter],
  });
  if (!bridge || !path) return null;
  const written = await bridge.writeFile(path, base64);
  if (!written.success) throw new Error(written.error);
  return path;
}

/** A whole large file would be more arguments than a call takes. */
const PIECE = 0x8000;

function toBase64(bytes: Uint8Array): string {
  let binary = '';
  for (let at = 0; at < bytes.length; at += PIECE) {
    binary += String.fromCharCode(...bytes.subarray(at, at + PIECE));
  }
  return btoa(binary);
}

/** The same for a text or a blob. An ordinary browser has no such dialog: there it is a download. */
export async function saveAs(content: FileContent, options: SaveOptions): Promise<string | null> {
  if (!globalThis.zideverBridge) return downloadFile(content, options.fileName);
  return saveBase64As(toBase64(await bytesOf(content)), options);
}
