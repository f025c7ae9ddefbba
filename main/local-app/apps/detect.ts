/*
 * Looks for the known desktop applications and then for the command-line tools, and returns one
 * record for each, found or not, in the order of the two lists. Windows is asked through its
 * registry and search path; any other system goes through `mdfind`, one application after another.
 */
import type { DetectedApp } from '#bridge/records/local-app.ts';
import { readKey, type ReadKey } from '../../platform/system/os/windows/registry.ts';
import { onSearchPath } from '../../support/programs/search-path.ts';
import { execCommand } from '../commands/run.ts';
import { APP_DETECTION_CHECKS, CLI_TOOL_NAMES, type KnownApp } from './known-apps.ts';
import { registeredPath } from './registry.ts';

/**
 * A client's own key gives the key's name as the path, not a program that could be started.
 */
const onWindows = ({ program, registryKey }: KnownApp, read: ReadKey): string | undefined =>
  (registryKey && read(registryKey)?.name) ||
  (registeredPath(program, read) ?? onSearchPath(program));

async function onMac({ bundle }: KnownApp): Promise<string | undefined> {
  // Level 0 keeps the search out of the log, and one that takes over five seconds counts as not
  // found.
  const { success, stdout = '' } = await execCommand('mdfind', ['-name', bundle], 0, 5000);
  return success ? stdout.trim().split('\n')[0] : undefined;
}

export async function detectInstalledApps(
  system = process.platform,
  read = readKey,
): Promise<DetectedApp[]> {
  const found: DetectedApp[] = [];
  for (const app of APP_DETECTION_CHECKS) {
    const path = system === 'win32' ? onWindows(app, read) : await onMac(app);
    found.push({ name: app.name, available: Boolean(path), path });
  }
  for (const tool of CLI_TOOL_NAMES) {
    const path = onSearchPath(tool);
    found.push({ name: `${tool} (CLI)`, available: path !== undefined, path });
  }
  return found;
}
