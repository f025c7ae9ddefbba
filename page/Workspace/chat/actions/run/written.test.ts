/*
 * Checks that the sources of a written file outlive a reload of the module and stay with the
 * account that was signed in. Each reload empties the map in memory, so what is found afterwards
 * has come from the stored record.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const started = () => import('./written.ts');
beforeEach(() => vi.resetModules());

/**
 * The read step gives the write its source, since `noteWritten` takes sources from the action's
 * effects and only the path from the output.
 */
const copied = (file: string) => [
  {
    type: 'pipeline',
    label: '',
    params: {
      steps: [
        { action: 'read', params: { files: [file] } },
        { action: 'write', params: { outputPath: '/桌面/新.json' } },
      ],
    },
  },
];

test('what a file was made from is known after a restart, by whatever path and through another file', async () => {
  const before = await started();
  before.noteWritten({ outputPath: 'C:\\桌面\\菜单.json' }, copied('C:\\私人\\流水.csv'), 0);
  vi.resetModules();
  const { noteWritten, originOf } = await started();
  // Slashes, case and `./` differ, yet both spellings compare equal. The new file is then traced
  // to the CSV, not to the file in between.
  noteWritten({ outputPath: 'C:\\桌面\\周报.json' }, copied('c:/桌面/./菜单.JSON'), 0);
  expect(originOf('C:\\桌面\\周报.json', new Map())).toBe(
    '由 AI 写入，内容来自 C:\\私人\\流水.csv',
  );
  // Recalled files are keyed by whole path, so the same name in another folder doesn't match.
  expect(originOf('C:\\我的文档\\菜单.json', new Map())).toBeUndefined();
});

test('another account isn’t told what a file was made from', async () => {
  const { useAuthStore } = await import('#page/service/sign-in/auth-store.ts');
  const signIn = (name: string) =>
    useAuthStore.setState({ user: { name, email: `${name}@kiv.example` } });
  signIn('a');
  const { noteWritten, originOf } = await started();
  noteWritten({ outputPath: '/桌面/汇总.json' }, copied('/客户甲/工资.csv'), 0);
  // A function, so that each sign-in is followed by a fresh lookup.
  const origin = () => originOf('/桌面/汇总.json', new Map());
  expect(origin()).toContain('客户甲');
  signIn('b');
  expect(origin()).toBeUndefined();
  signIn('a');
  expect(origin()).toContain('客户甲');
});
