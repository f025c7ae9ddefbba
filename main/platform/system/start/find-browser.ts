import { spawnSync } from 'node:child_process';
import { readdirSync, realpathSync } from 'node:fs';
import { homedir } from 'node:os';
import { basename, dirname, join, posix, win32, type PlatformPath } from 'node:path';
import { isProgram } from '../os/linux/programs.ts';

type Environment = Record<string, string | undefined>;

/** The first that can drive our windows. */
const OLDEST = 140;

const programs = {
  win32: [
    'Microsoft\\Edge\\Application\\msedge.exe',
    'Google\\Chrome\\Application\\chrome.exe',
    'Chromium\\Application\\chrome.exe',
  ],
  darwin: [
    'Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
    'Google Chrome.app/Contents/MacOS/Google Chrome',
    'Chromium.app/Contents/MacOS/Chromium',
  ],
  linux: [
    'microsoft-edge-stable',
    'microsoft-edge',
    'google-chrome-stable',
    'google-chrome',
    'chromium',
    'chromium-browser',
  ],
};

const below = (
  names: string[],
  folders: (string | undefined)[],
  rules: PlatformPath = posix,
): string[] =>
  names.flatMap((name) => folders.flatMap((folder) => (folder ? [rules.join(folder, name)] : [])));

/** Where browsers are installed on a system, the preferred first. */
export function browserPlaces(system: string, env: Environment, home: string): string[] {
  if (system === 'win32') {
    const folders = ['ProgramFiles(x86)', 'ProgramFiles', 'ProgramW6432', 'LOCALAPPDATA'];
    return below(
      programs.win32,
      folders.map((name) => env[name]),
      win32,
    );
  }
  if (system === 'darwin') {
    return below(programs.darwin, ['/Applications', posix.join(home, 'Applications')]);
  }
  return below(programs.linux, [...(env['PATH'] ?? '').split(':'), '/usr/bin', '/snap/bin']);
}

/** Texts that hold its version: the folders that Windows and macOS builds name after it, or what it prints on Linux. */
function versionTexts(program: string, system: string): string[] {
  if (system === 'win32') return readdirSync(dirname(program));
  if (system === 'darwin') {
    const framework = `${basename(program)} Framework.framework`;
    return readdirSync(join(program, '..', '..', 'Frameworks', framework, 'Versions'));
  }
  // The choice is made before anything else can start, so there is nothing to do meanwhile.
  return [spawnSync(program, ['--version'], { encoding: 'utf8', timeout: 3000 }).stdout ?? ''];
}

/** Found out without opening it: an old browser must not touch the profile of a newer one. */
export function isKnownTooOld(program: string, system: string = process.platform): boolean {
  try {
    const versions = versionTexts(program, system).flatMap(
      (text) => /(\d+)\.\d+\.\d+\.\d+/.exec(text)?.[1] ?? [],
    );
    return versions.length > 0 && versions.every((version) => Number(version) < OLDEST);
  } catch {
    return false;
  }
}

/** The first that is new enough; else the first, whose start then names its version. */
function newEnough(installed: string[]): string | undefined {
  const several = new Set(installed.map((program) => realpathSync(program))).size > 1;
  return (several && installed.find((program) => !isKnownTooOld(program))) || installed[0];
}

/** The browser that shows our windows: the one `KIV_BROWSER` names, else what is installed. */
export function findBrowser(env: Environment = process.env): string {
  const chosen = env['KIV_BROWSER'];
  if (chosen) {
    if (isProgram(chosen)) return chosen;
    throw new Error(`设置 KIV_BROWSER 指定的浏览器不存在或无法运行：${chosen}`);
  }
  const found = newEnough(browserPlaces(process.platform, env, homedir()).filter(isProgram));
  if (found) return found;
  throw new Error(
    `没有找到可用的浏览器。请安装 Microsoft Edge、Google Chrome 或 Chromium（${OLDEST} 或更高版本）后重新启动。`,
  );
}

/** `product` is what the running browser calls itself, such as `Edg/141.0.3537.57`. */
export function checkBrowserVersion(product: string): void {
  const version = /\d+/.exec(product)?.[0];
  if (version === undefined || Number(version) >= OLDEST) return;
  throw new Error(
    `浏览器版本过低（${product.replace('/', ' ')}）。请把它更新到 ${OLDEST} 或更高版本后重新启动。`,
  );
}
