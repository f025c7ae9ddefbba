/*
 * Gathers facts about the computer and the app anew at each call; locale and time zone are the
 * defaults that Intl resolves for this process.
 */
import { homedir } from 'node:os';
import type { SystemInfo } from '#bridge/records/local-app.ts';
import { platform } from '../platform/index.ts';

export function systemInfo(): SystemInfo {
  const { locale, timeZone } = new Intl.DateTimeFormat().resolvedOptions();
  return {
    platform: process.platform,
    arch: process.arch,
    shellVersion: platform.app.engine ?? '',
    appVersion: platform.app.version,
    locale,
    timezone: timeZone,
    homeDir: homedir(),
    tempDir: platform.folders.temp,
  };
}
