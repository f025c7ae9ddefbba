/*
 * Drives the shell from outside: links and channel calls go in, and the tests look at what the
 * in-memory desktop recorded, what its windows were sent and what lies on disk. Each test gets a
 * new platform, but the window module lives on between tests. Dialog answers are queued in `picks`
 * before the call that opens the dialog. The last two tests need no desktop and check plain text
 * functions.
 */
import { existsSync, mkdirSync, readFileSync, statSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../platform/memory.ts';
import { serviceAddress } from '../support/service-address.ts';
import { handleDeepLink, handleParkedLink } from './deep-link.ts';
import { setupGenericIPC } from './generic/channels.ts';
import { withoutScripts } from './generic/print.ts';
import { createWindow, mainWindow } from './main-window.ts';
import { contentSecurityPolicy } from './policy.ts';

let desktop: MemoryPlatform;
beforeEach(() => {
  // The window module still holds the window of the test before. Left open, it would receive links
  // that are meant to find no window.
  mainWindow()?.close();
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
});
/**
 * Without a window this gives an empty list, so a test can count messages either way.
 */
const sent = (channel: string): unknown[] => desktop.windows[0]?.sent(channel) ?? [];

describe('sign-in links', () => {
  const token = 'abc-DEF_12';

  // Each row is a link, then the expected number of sign-in messages and of referral messages. A
  // token of ten characters is taken, one of nine or of 4097 is not. A referral of 65 characters
  // costs only the referral, and the sign-in still goes through.
  test.each([
    [`kiv-desktop://auth?token=${token}&email=a%40b.cn`, 1, 0],
    [`kiv-zidever://auth?token=${token}&email=a%40b.cn&ref=team_1`, 1, 1],
    [`kiv-zidever:///auth/done?token=${token}`, 1, 0],
    ['kiv-zidever://auth?ref=team_1', 0, 1],
    [`kiv-zidever://auth?token=${token}&ref=${'r'.repeat(65)}`, 1, 0],
    // A value that doesn't fit spoils the whole link.
    ['kiv-zidever://auth?token=ninechars&ref=team_1', 0, 0],
    [`kiv-zidever://auth?token=${'t'.repeat(4097)}`, 0, 0],
    [`kiv-zidever://auth?token=${token}&email=a;b&ref=team_1`, 0, 0],
    [`kiv-zidever://pay?token=${token}`, 0, 0],
    [`https://auth?token=${token}`, 0, 0],
  ])('%s', (url, callbacks, referrals) => {
    // The window has to exist first, otherwise the link would be kept for later and nothing could
    // be counted.
    createWindow();
    handleDeepLink(url);
    expect([sent('auth:callback').length, sent('referral:set').length]).toEqual([
      callbacks,
      referrals,
    ]);
  });

  test('the latest link with a token waits for the window', () => {
    // Both links arrive before there is a window, and the second replaces the first. The parked
    // link is then asked for twice but must be delivered once. Fields the link lacks arrive as
    // empty text.
    handleDeepLink(`kiv-zidever://auth?token=${token}1`);
    handleDeepLink(`kiv-zidever://auth?token=${token}2&refresh_token=0123456789&name=陈思远`);
    createWindow();
    handleParkedLink();
    handleParkedLink();
    expect(sent('auth:callback')).toEqual([
      { token: `${token}2`, email: '', name: '陈思远', refreshToken: '0123456789', state: '' },
    ]);
  });
});

describe('channels of the desktop', () => {
  // Runs after the outer beforeEach, so the channels are registered on the platform of this test.
  beforeEach(() => {
    setupGenericIPC();
  });

  test(
    'a picked place outside the usual folders can be written and read, its neighbour cannot',
    { tags: 'linux' },
    async () => {
      // The user-data folder isn't among those open for writing, so the first write is refused and
      // only the pick in the dialog can change that.
      const target = join(desktop.platform.folders.userData, 'picked.pdf');
      expect(await desktop.call('fs:writeFile', target, 'QQ==')).toEqual({
        success: false,
        error: '路径不在允许的写入目录中: picked.pdf',
      });
      // One entry answers one dialog, and each entry is a list of paths.
      desktop.picks.push([target]);
      expect(await desktop.call('dialog:saveFile')).toBe(target);
      expect(await desktop.call('fs:writeFile', target, 'QQ==')).toEqual({ success: true });
      // 'QQ==' decodes to the single byte "A". With a umask of 0o022, the mode expected next comes
      // to 0o644.
      expect(readFileSync(target, 'utf8')).toBe('A');
      // What the user saves in a shared folder is for others too.
      expect(statSync(target).mode & 0o666).toBe(0o666 & ~process.umask());
      expect(await desktop.call('fs:readFileBase64', target)).toMatchObject({ data: 'QQ==' });
      // The neighbour's path begins with the approved one, so this would pass if approval went by
      // prefix instead of by whole path.
      expect(await desktop.call('fs:readFileBase64', `${target}.txt`)).toMatchObject({
        success: false,
      });
    },
  );

  test('an allowed folder is no file to write', async () => {
    const { downloads, documents } = desktop.platform.folders;
    // Files inside these folders may be written, but the folder itself must not count as lying
    // inside.
    for (const folder of [downloads, join(documents, 'Kiv Zidever')]) {
      expect(await desktop.call('fs:writeFile', folder, 'QQ==')).toMatchObject({
        error: expect.stringContaining('路径不在允许的写入目录中'),
      });
    }
  });

  test(
    'folders and documents are opened, programs are not, whatever a link calls them',
    { tags: 'linux' },
    async () => {
      const at = (name: string): string => join(desktop.platform.folders.downloads, name);
      // In 'a.pdf.bat' the last extension decides, and 'plain' has none at all; both are refused.
      const programs = ['a.exe', 'a.pdf.bat', 'a.lnk', 'a.desktop', 'a.html', 'a.svg', 'plain'];
      for (const name of [...programs, '报表.XLSX']) writeFileSync(at(name), '');
      for (const name of ['卷宗', 'Tool.app']) mkdirSync(at(name));
      // One link gives a program the name of a document, the other gives a document the name of a
      // program. What counts is the file they lead to.
      symlinkSync(at('a.exe'), at('harmless.pdf'));
      symlinkSync(at('报表.XLSX'), at('link.exe'));
      // 'Tool.app' is refused although it is a folder, and 'gone.pdf' because no such file was
      // made.
      for (const name of [...programs, 'Tool.app', 'harmless.pdf', 'gone.pdf']) {
        expect(await desktop.call('shell:openPath', at(name)), name).toMatchObject({
          success: false,
        });
      }
      for (const name of ['卷宗', 'link.exe']) await desktop.call('shell:openPath', at(name));
      // For 'link.exe' the target is recorded, not the link: the system gets the very file that
      // was judged. The capitals in .XLSX don't matter.
      expect(desktop.recorded.opened).toEqual([at('卷宗'), at('报表.XLSX')]);
    },
  );

  test('what the system could not open is not reported as opened', async () => {
    const file = join(desktop.platform.folders.documents, '合同.docx');
    writeFileSync(file, '');
    // The first call shows that the file itself is acceptable, so the failure below can come only
    // from the system. openPath in outside.ts doesn't catch that rejection; the caller of the
    // channel still gets an answer with its message.
    expect(await desktop.call('shell:openPath', file)).toEqual({ success: true });
    vi.spyOn(desktop.platform.outside, 'openPath').mockRejectedValue(new Error('没有关联的程序'));
    expect(await desktop.call('shell:openPath', file)).toEqual({
      success: false,
      error: '没有关联的程序',
    });
  });

  test('only web addresses are opened outside', async () => {
    // The refusal gives no error, so only the list of opened addresses shows it.
    await desktop.call('shell:openExternal', 'file:///etc/passwd');
    await desktop.call('shell:openExternal', 'https://example.com/');
    expect(desktop.recorded.opened).toEqual(['https://example.com/']);
  });

  test('maximising twice restores; cancelled dialogs answer nothing', async () => {
    createWindow();
    await desktop.call('window:maximize');
    expect(desktop.windows[0]?.shape).toBe('maximized');
    await desktop.call('window:maximize');
    expect(desktop.windows[0]?.shape).toBe('normal');
    // Nothing is queued in `picks`, which the dialogs treat as cancelled. Each channel has its own
    // empty answer: a list, null or a failure without an error text.
    expect(await desktop.call('dialog:openFile')).toEqual([]);
    expect(await desktop.call('dialog:saveFile')).toBeNull();
    expect(await desktop.call('backup:saveFile', new Uint8Array([1]), 'x')).toEqual({
      success: false,
    });
    expect(await desktop.call('backup:loadFile')).toBeNull();
  });

  test('page data comes back as it was saved', async () => {
    const file = join(desktop.root, 'stick', 'a.kivdesktop');
    // Queued twice, once for the save dialog and once for the load dialog.
    desktop.picks.push([file], [file]);
    // The byte 255 is never valid in UTF-8, so a detour through text would damage it.
    const bytes = new Uint8Array([0, 255, 7]);
    expect(await desktop.call('backup:saveFile', bytes, 'a')).toEqual({
      success: true,
      path: file,
    });
    expect(existsSync(file)).toBe(true);
    const loaded = (await desktop.call('backup:loadFile')) as { data: Uint8Array; name: string };
    // Spread into plain numbers, because the file is read as a Buffer and toEqual would tell that
    // from a Uint8Array.
    expect([[...loaded.data], loaded.name]).toEqual([[0, 255, 7], 'a.kivdesktop']);
  });
});

// In the tag, ` onclick =` becomes ` data-removed=` and its value stays behind. "once = 5" and "on
// time = 3" look like handlers but stand between tags. The script goes although it is in capitals,
// spans a line break and has a space in its closing tag.
test('printing drops scripts and handlers and keeps the text', () => {
  expect(
    withoutScripts('<p onclick = "x()">once = 5</p><SCRIPT src=a>\nx</SCRIPT ><b>on time = 3</b>'),
  ).toBe('<p data-removed= "x()">once = 5</p><b>on time = 3</b>');
});

test('one setting names the service for the policy too', () => {
  const policy = (setting: string): string => contentSecurityPolicy(serviceAddress(setting), false);
  // A bare host gets https and wss and keeps its port. The closing semicolon in the expected text
  // makes sure that nothing else follows in the directive.
  expect(policy('api.example.com:8443')).toContain(
    `connect-src 'self' https://api.example.com:8443 wss://api.example.com:8443;`,
  );
  expect(policy('https://api.example.com/')).toBe(policy('api.example.com'));
  // Capitals and the default port 443 make no difference to the policy.
  expect(policy('API.Example.com:443')).toBe(policy('api.example.com'));
  // The local address is reached without encryption, over http and ws.
  expect(policy('127.0.0.1:9000')).toContain('http://127.0.0.1:9000 ws://127.0.0.1:9000;');
});
