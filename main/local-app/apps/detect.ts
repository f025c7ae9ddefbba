import type { DetectedApp } from '#bridge/records/local-app.ts';
import { queryKey } from '../../platform/system/os/windows/registry.ts';
import { APP_DETECTION_CHECKS, CLI_TOOL_NAMES, type KnownApp } from './known-apps.ts';
import { probe, reg, registeredPath } from './registry.ts';

const onWindows = async ({ program, registryKey }: KnownApp): Promise<string | undefined> =>
  (registryKey && (await queryKey(registryKey, reg))) ??
  (await registeredPath(program)) ??
  probe('where', [program]);

/** One lookup after the other, so it may take a while. */
export async function detectInstalledApps(system = process.platform): Promise<DetectedApp[]> {
  const windows = system === 'win32';
  const found: DetectedApp[] = [];
  for (const app of APP_DETECTION_CHECKS) {
    const printed = await (windows ? onWindows(app) : probe('mdfind', ['-name', app.bundle]));
    found.push({ name: app.name, available: Boolean(printed), path: printed?.split(/\r?\n/)[0] });
  }
  for (const tool of CLI_TOOL_NAMES) {
    const path = await probe(windows ? 'where' : 'which', [tool], 3000);
    found.push({ name: `${tool} (CLI)`, available: path !== undefined, path });
  }
  return found;
}
