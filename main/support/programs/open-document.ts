import { realpathSync, statSync } from 'node:fs';
import { basename, extname } from 'node:path';
import { DOCUMENT_TYPES, MACRO_TYPES } from '#bridge/records/document-types.ts';
import { platform } from '../../platform/index.ts';

/** Folders that macOS runs or installs when they are opened. */
const BUNDLE = /\.(app|action|workflow|pkg|mpkg|prefpane|saver|service|plugin|bundle|scptd|xpc)$/i;

/**
 * Whether opening it can't start a program: a folder, or a file whose real name (links followed) ends in a known
 * document, picture or text type. Office files that may carry macros are among them only where the user has `pressed`
 * for the file. Anything else needs the user's consent. What doesn't exist is not safe.
 */
export function isSafeToOpen(path: string, pressed: boolean): boolean {
  try {
    const real = realpathSync.native(path);
    const entry = statSync(real);
    if (entry.isDirectory()) return !BUNDLE.test(real);
    // On Windows "run.exe:a.txt" is a stream of run.exe.
    if (process.platform === 'win32' && basename(real).includes(':')) return false;
    const type = extname(real).slice(1).toLowerCase();
    return entry.isFile() && (DOCUMENT_TYPES.has(type) || (pressed && MACRO_TYPES.has(type)));
  } catch {
    return false;
  }
}

/** Opens what is safe to open with the system's program for it, and throws for the rest. */
export async function openDocument(path: string, pressed = true): Promise<void> {
  if (!statSync(path, { throwIfNoEntry: false })) throw new Error(`文件不存在: ${basename(path)}`);
  if (!isSafeToOpen(path, pressed)) {
    throw new Error(`出于安全考虑，只能直接打开文件夹、文档、图片和文本文件: ${basename(path)}`);
  }
  // The system would go by the name of a link, not by what was checked.
  await platform.outside.openPath(realpathSync.native(path));
}
