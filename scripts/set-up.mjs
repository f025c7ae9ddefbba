// What a fresh clone or a fresh machine still lacks: packages, and on Linux a browser and fonts.
import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

process.chdir(join(import.meta.dirname, '..'));

/** Another folder beside `dist` lets two builds be used at the same time. */
export const dist = process.env.KIV_BUILD ?? 'dist';

const run = (program, args, options = {}) =>
  execFileSync(program, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  });

export const onPath = (program) =>
  (process.env.PATH ?? '').split(delimiter).some((folder) => existsSync(join(folder, program)));

const said = (program, args) => spawnSync(program, args, { encoding: 'utf8' }).stdout ?? '';

const packagesIn = (file) => JSON.parse(readFileSync(file, 'utf8')).packages;

const digest = (file) => createHash('sha256').update(readFileSync(file)).digest('hex');

/** What npm left in `node_modules` against what the lock file wants; other systems' packages may be missing. */
function installed() {
  const left = join('node_modules', '.package-lock.json');
  if (!existsSync(left)) return false;
  // Comparing the two takes its time: the next start sees at once that it has been done.
  const stamp = join('node_modules', '.compared');
  const wanted = digest('package-lock.json') + digest(left);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return true;
  const have = packagesIn(left);
  const complete = Object.entries(packagesIn('package-lock.json')).every(
    ([name, { version, optional }]) =>
      name === '' || have[name]?.version === version || (optional && !have[name]),
  );
  try {
    if (complete) writeFileSync(stamp, wanted);
  } catch {
    // Another user's folder: then it is compared each time.
  }
  return complete;
}

/** Node packages as the lock file has them. */
export function ensurePackages() {
  if (installed()) return;
  console.log('正在安装程序所需的组件…');
  run('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error']);
}

const browsers = [
  'chromium',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'chromium-browser',
];

const browserIsThere = () => Boolean(process.env.KIV_BROWSER) || browsers.some(onPath);

/** Debian's Chromium has its languages in a package of their own; without it, date fields read mm/dd/yyyy. */
const languages = '/usr/lib/chromium/locales';

const monoHas = (assembly) => () => existsSync(`/usr/lib/mono/4.5/${assembly}.dll`);

// Debian's own are seen at once; asking for others takes longer than all other checks.
const fontIsAt = (path) => existsSync(join('/usr/share/fonts', path));
const drawsChinese = () => said('fc-list', [':lang=zh']).trim() !== '';
const drawsEmoji = () => /emoji/i.test(said('fc-list', []));

/** Debian package, and how to see that what it brings is there. */
const forEverybody = [
  ['chromium', browserIsThere],
  [
    'chromium-l10n',
    () => (existsSync(languages) ? existsSync(`${languages}/zh-CN.pak`) : browserIsThere()),
  ],
  ['fonts-noto-cjk', () => fontIsAt('opentype/noto/NotoSansCJK-Regular.ttc') || drawsChinese()],
  ['fonts-noto-color-emoji', () => fontIsAt('truetype/noto/NotoColorEmoji.ttf') || drawsEmoji()],
  ['xdg-utils', () => onPath('xdg-open')],
];
const forTests = [
  ['xvfb', () => onPath('Xvfb')],
  ['openbox', () => onPath('openbox')],
  ['xdotool', () => onPath('xdotool')],
  ['file', () => onPath('file')],
  ['poppler-utils', () => onPath('pdftotext')],
  ['xclip', () => onPath('xclip')],
  ['zenity', () => onPath('zenity')],
  ['dbus', () => onPath('dbus-run-session')],
  ['dunst', () => onPath('dunst')],
  ['libnotify-bin', () => onPath('notify-send')],
  ['gnome-keyring', () => onPath('gnome-keyring-daemon')],
  ['mono-mcs', () => onPath('mcs')],
  ['libmono-system-web-extensions4.0-cil', monoHas('System.Web.Extensions')],
  ['libmono-system-windows-forms4.0-cil', monoHas('System.Windows.Forms')],
  ['python3', () => onPath('python3')],
];

/** On Linux the system's package manager brings them, if we may ask it. */
export function ensureSystem({ tests = false } = {}) {
  if (process.platform !== 'linux') return;
  const missing = [...forEverybody, ...(tests ? forTests : [])]
    .filter(([, there]) => !there())
    .map(([name]) => name);
  if (missing.length === 0) return;
  if (process.getuid?.() !== 0 || !onPath('apt-get')) {
    console.log(`请先安装：sudo apt-get install ${missing.join(' ')}`);
    return;
  }
  console.log(`正在安装系统组件：${missing.join('、')}`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const quiet = { env, stdio: ['ignore', 'ignore', 'inherit'] };
  run('apt-get', ['update', '-qq'], quiet);
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...missing], quiet);
}

function* files(folder) {
  for (const entry of readdirSync(folder, { withFileTypes: true })) {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) yield* files(path);
    else if (!/\.test\.tsx?$/.test(entry.name)) yield path;
  }
}

/** Builds when a source has changed since the last build. */
export async function ensureBuilt() {
  const hash = createHash('sha256');
  for (const folder of ['bridge', 'main', 'page', 'local-service', 'scripts']) {
    for (const path of files(folder)) {
      const { mtimeMs, size } = statSync(path);
      hash.update(`${path}|${mtimeMs}|${size}\n`);
    }
  }
  hash.update(readFileSync('package-lock.json'));
  const wanted = hash.digest('hex');
  const stamp = join(dist, '.built-from');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('正在构建程序…');
  const { build } = await import('./build.mjs');
  await build();
  mkdirSync(dist, { recursive: true });
  writeFileSync(stamp, wanted);
}
