import { mkdirSync, mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { guidBytes } from '../os/windows/known-folders.ts';
import { systemFolders, userDir } from './folders.ts';

afterEach(() => vi.unstubAllEnvs());

const settings = `# written by the desktop
XDG_DESKTOP_DIR="$HOME/桌面"
XDG_DOWNLOAD_DIR="/mnt/数据/下载/"
XDG_DOCUMENTS_DIR="$HOME/old"
XDG_DOCUMENTS_DIR="$HOME/My \\"papers\\""
`;

test.each([
  ['desktop', settings, '/home/w/桌面'],
  ['downloads', settings, '/mnt/数据/下载'],
  ['documents', settings, '/home/w/My "papers"'],
  // Not set, switched off, or not a place at all: the usual folder has to do.
  ['documents', 'XDG_DOCUMENTS_DIR="$HOME/"', undefined],
  ['documents', 'XDG_DOCUMENTS_DIR="papers"', undefined],
  ['documents', '# XDG_DOCUMENTS_DIR="/somewhere"', undefined],
] as const)('%s of the user', (folder, text, path) => {
  expect(userDir(text, folder, '/home/w')).toBe(path);
});

test.runIf(process.platform === 'linux')('the folders of this user on this system', () => {
  const home = mkdtempSync(join(tmpdir(), 'kiv-home-'));
  vi.stubEnv('HOME', home);
  vi.stubEnv('XDG_CONFIG_HOME', '');
  mkdirSync(join(home, '.config'));
  writeFileSync(join(home, '.config', 'user-dirs.dirs'), 'XDG_DOCUMENTS_DIR="$HOME/文档"');
  const { documents, downloads, userData } = systemFolders('Kiv Zidever');
  expect([documents, downloads]).toEqual([join(home, '文档'), join(home, 'Downloads')]);
  expect(userData).toBe(join(home, '.config', 'Kiv Zidever'));
  expect(statSync(userData).mode & 0o777).toBe(0o700);
  rmSync(home, { recursive: true });
});

test('a Windows folder id in memory order', () => {
  expect(guidBytes('FDD39AD0-238F-46AF-ADB4-6C85480369C7').toString('hex')).toBe(
    'd09ad3fd8f23af46adb46c85480369c7',
  );
});
