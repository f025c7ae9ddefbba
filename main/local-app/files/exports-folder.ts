import { readdir, stat } from 'node:fs/promises';
import { extname, join } from 'node:path';
import type { ExportFileInfo } from '#bridge/records/documents.ts';
import { dataDir } from '../../support/files/data-dir.ts';
import { makeFolderSync } from '../../support/files/make-folder.ts';
import { notSaved } from './save.ts';

/** Made anew whenever it is missing: users delete it. */
export function getExportsDir(): string {
  const folder = join(dataDir(), 'exports');
  try {
    makeFolderSync(folder);
  } catch (error) {
    throw notSaved(error);
  }
  return folder;
}

async function describe(folder: string, name: string): Promise<ExportFileInfo[]> {
  const entry = await stat(join(folder, name)).catch(() => undefined);
  if (!entry?.isFile()) return [];
  // Some file systems keep no time of creation.
  const created = (entry.birthtimeMs > 0 ? entry.birthtime : entry.mtime).toISOString();
  return [{ name, size: entry.size, created, format: extname(name).slice(1).toLowerCase() }];
}

/** Newest first. Office keeps a file beginning with "~$" beside each that is open; those are left out. */
export async function listExports(): Promise<ExportFileInfo[]> {
  try {
    const folder = getExportsDir();
    const names = (await readdir(folder)).filter((name) =>
      /^(?!~\$).*\.(pptx|xlsx|docx|pdf|svg)$/i.test(name),
    );
    const files = await Promise.all(names.map((name) => describe(folder, name)));
    return files.flat().toSorted((a, b) => b.created.localeCompare(a.created));
  } catch {
    return [];
  }
}
