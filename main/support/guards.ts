import { realpathSync, statSync } from 'node:fs';
import nodePath, { type PlatformPath } from 'node:path';
import { platform } from '../platform/index.ts';
import { BACKUPS, dataDir, ownFiles } from './files/data-dir.ts';

export const getAllowedReadDirs = (): string[] => {
  const { documents, downloads, desktop, temp } = platform.folders;
  return [documents, downloads, desktop, temp, dataDir()];
};

export const getAllowedWriteDirs = (): string[] => {
  const { downloads, desktop, temp } = platform.folders;
  return [dataDir(), downloads, desktop, temp];
};

/** The form in which paths are compared: Windows takes letters of either case for the same. */
const comparable = (path: string, rules: PlatformPath = nodePath): string =>
  rules.sep === '\\' ? rules.resolve(path).toLowerCase() : rules.resolve(path);

const inside = (path: string, root: string, separator: string): boolean =>
  path === root || path.startsWith(root.endsWith(separator) ? root : root + separator);

/** Where a path really leads: links of its longest existing part followed, the rest appended. */
function realPath(path: string): string {
  const missing: string[] = [];
  for (let part = path; ; part = nodePath.dirname(part)) {
    try {
      // The native call also spells out the short names that Windows keeps.
      return nodePath.join(realpathSync.native(part), ...missing);
    } catch {
      if (part === nodePath.dirname(part)) return path;
      missing.unshift(nodePath.basename(part));
    }
  }
}

/** `rules` are those of the system the paths belong to; links are followed where it is this one. */
export function isPathAllowed(
  filePath: string,
  allowedDirs: string[],
  rules: PlatformPath = nodePath,
): boolean {
  if (typeof filePath !== 'string' || filePath === '' || filePath.includes('\0')) return false;
  const path = comparable(filePath, rules);
  const roots = allowedDirs.map((root) => comparable(root, rules));
  if (!roots.some((root) => inside(path, root, rules.sep))) return false;
  if (rules !== nodePath) return true;
  const real = comparable(realPath(rules.resolve(filePath)));
  // After a link, ".." leads to the parent of its target, not back to where the link lies.
  if (filePath.includes('..') && comparable(realPath(filePath)) !== real) return false;
  return allowedDirs.some((root) => inside(real, comparable(realPath(root)), rules.sep));
}

/** The path below the data folder, in small letters; nothing for one outside it. */
function nameInDataDir(path: string): string | undefined {
  // Many systems take letters of either case for the same file.
  const [wanted, home] = [nodePath.resolve(path), dataDir()].map((place) =>
    realPath(place).toLowerCase(),
  ) as [string, string];
  return inside(wanted, home, nodePath.sep) ? wanted.slice(home.length + 1) : undefined;
}

/** The back end's own files with their copies. */
function isOwnFile(path: string, backups: 'readable' | 'closed'): boolean {
  const name = nameInDataDir(path);
  if (name === undefined) return false;
  if (Object.values(ownFiles).some((own) => name.startsWith(own))) return true;
  // A backup is sealed and may be read, say to restore it; the keys beside it may not.
  const sealed = backups === 'readable' && name.endsWith('.kivbackup');
  return inside(name, BACKUPS, nodePath.sep) && !sealed;
}

/** What the user picked in one of our dialogs in this run may be used, wherever it lies. */
const approved = new Set<string>();

export function approvePath<Path extends string | undefined>(path: Path): Path {
  if (path) approved.add(comparable(path));
  return path;
}

const isOpen = (path: string, allowedDirs: string[]): boolean =>
  typeof path === 'string' && (approved.has(comparable(path)) || isPathAllowed(path, allowedDirs));

/** A folder that the user picked may be read with all that lies below it, but not written. */
const approvedFolders = new Set<string>();

export function approveFolder<Path extends string | undefined>(path: Path): Path {
  if (path) approvedFolders.add(path);
  return path;
}

export const isReadPathAllowed = (filePath: string): boolean =>
  isOpen(filePath, [...getAllowedReadDirs(), ...approvedFolders]) &&
  !isOwnFile(filePath, 'readable');

export const isWritePathAllowed = (filePath: string): boolean =>
  isOpen(filePath, getAllowedWriteDirs()) && !isOwnFile(filePath, 'closed');

function isFolder(path: string): boolean {
  try {
    return statSync(path).isDirectory();
  } catch {
    return comparable(path) === comparable(dataDir());
  }
}

/** For the name of a file to write. A folder won't do: the temporary file beside it would land in its parent. */
export const isFileWriteAllowed = (filePath: string): boolean =>
  isWritePathAllowed(filePath) && !isFolder(filePath);

/** Of the data folder, what an agent asks for reaches the exports only: not the logs, not the backups. */
function isKeptFromAgents(path: string): boolean {
  const name = nameInDataDir(path);
  return name !== undefined && !inside(name, 'exports', nodePath.sep);
}

export const isAgentReadAllowed = (path: string): boolean =>
  isReadPathAllowed(path) && !isKeptFromAgents(path);

export const isAgentWriteAllowed = (filePath: string): boolean =>
  isFileWriteAllowed(filePath) && !isKeptFromAgents(filePath);

export function isSafeUrl(url: unknown): url is string {
  if (typeof url !== 'string' || url.length > 2048 || !URL.canParse(url)) return false;
  return ['http:', 'https:'].includes(new URL(url).protocol);
}

const rateBuckets = new Map<string, number[]>();

/** True when the call may go ahead. Refused calls don't count, so asking on doesn't lengthen the wait. */
export function ipcRateLimit(channel: string, maxCalls: number, windowMs = 60_000): boolean {
  const now = performance.now();
  const recent = (rateBuckets.get(channel) ?? []).filter((time) => now - time < windowMs);
  const free = recent.length < maxCalls;
  if (free) recent.push(now);
  rateBuckets.set(channel, recent);
  return free;
}
