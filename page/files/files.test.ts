/*
 * Checks how files are named, downloaded and decoded, how CSV is parsed, and that stored records
 * survive damage and a full storage. Messages to the user are read from the real toast store,
 * while the desktop bridge and, where it has to fail, the local storage are replaced by stubs.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { decodeText, parseCsv } from './csv.ts';
import { downloadWithToast } from './download.ts';
import { cleanFileName } from './file-name.ts';
import { listWithIds, storedRecord } from './stored-record.ts';

const said = () => ToastStore.getState().toasts.map(({ message }) => message);

// Storage and toasts are shared by the whole module, so leftovers of one test would show in the
// next.
beforeEach(() => {
  localStorage.clear();
  ToastStore.setState({ toasts: [] });
});
afterEach(() => vi.unstubAllGlobals());

// The limit of 80 counts code points, so an emoji of two UTF-16 units counts once, and the ending
// comes on top. A title that is empty after trimming becomes 导出.
test.each([
  ['a/b\\c?d%e*f:g|h"i<j>k\n.md', 'a-b-c-d-e-f-g-h-i-j-k.md'],
  [`${'😀'.repeat(100)}.pdf`, `${'😀'.repeat(80)}.pdf`],
  [' .csv', '导出.csv'],
  ['判决书\u202efdp.exe', '判决书fdp.exe'],
])('the name %j is made safe and keeps its ending', (name, clean) => {
  expect(cleanFileName(name)).toBe(clean);
});

test('a download is announced under the name it got, and only when it is there', async () => {
  // The first answer carries another name than was asked for, which shows that the toast uses the
  // bridge's name and not the caller's.
  const saveDownload = vi
    .fn()
    .mockResolvedValueOnce({ success: true, name: '甲-乙 (2).csv' })
    .mockResolvedValueOnce({ success: false, error: '磁盘空间不足' });
  stubBridge({ saveDownload });
  expect(await downloadWithToast('税', '甲/乙.csv')).toBe(true);
  expect(await downloadWithToast('税', '甲/乙.csv')).toBe(false);
  expect(saveDownload).toHaveBeenCalledWith('甲-乙.csv', new Uint8Array([0xe7, 0xa8, 0x8e]));
  expect(said()).toEqual(['「甲-乙 (2).csv」已保存到下载文件夹', '保存失败：磁盘空间不足']);
});

describe('CSV', () => {
  // In order: plain UTF-8, UTF-8 with a byte order mark, bytes that are no valid UTF-8 and so go
  // through `chineseEncodingOf`, then UTF-16 little and big endian with their marks.
  test.each(['e98791e9a29d', 'efbbbfe98791e9a29d', 'bdf0b6ee', 'fffed1919d98', 'feff91d1989d'])(
    'the bytes %s read as 金额',
    (hex) => expect(decodeText(Buffer.from(hex, 'hex'))).toBe('金额'),
  );

  test('quotes, mixed line ends, blank lines and tabs', () => {
    // A doubled quote stands for one, and a line break inside quotes stays in the cell. The line
    // with a lone comma has only empty cells and goes the way of blank lines.
    expect(parseCsv('品名,金额\r\n"甲""\n乙","1,200.50"\n\n,\r丙,3\r\n')).toEqual([
      ['品名', '金额'],
      ['甲"\n乙', '1,200.50'],
      ['丙', '3'],
    ]);
    // The head has a tab and no comma, so the tab is chosen and the comma in 1,200 stays in its
    // cell.
    expect(parseCsv('品名\t金额\n甲\t1,200')[1]).toEqual(['甲', '1,200']);
    expect(() => parseCsv('a,b\n"1,2\n3,4')).toThrow('第 2 行的引号不完整');
  });
});

describe('a stored record', () => {
  // Each call makes a record that knows of no valid text yet, so a write has to check what is
  // stored first.
  const record = () =>
    storedRecord({ key: 'k', name: '台账', schema: listWithIds(), fallback: () => [] });

  // Cut-off JSON, an object in place of a list, and a list with an entry that has no id.
  test.each(['[{"id":', '{"id":"a"}', '[null]'])('%s is kept aside before a write', (text) => {
    localStorage.setItem('k', text);
    expect(record().write([{ id: 'b' }])).toBe(true);
    expect(record().read()).toEqual([{ id: 'b' }]);
    const aside = Object.keys(localStorage).filter((key) => key.startsWith('k.unreadable-'));
    expect(aside.map((key) => localStorage.getItem(key))).toEqual([text]);
  });

  test('a full storage is said, and what can’t be kept aside stays', () => {
    const removeItem = vi.fn();
    const setItem = vi.fn(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    // Moving the text aside fails in `setItem`, before `removeItem` is reached, so the original
    // stays under its key and the write gives up.
    vi.stubGlobal('localStorage', { getItem: () => '[{', setItem, removeItem });
    expect(record().read()).toEqual([]);
    expect(record().write([{ id: 'b' }])).toBe(false);
    expect(setItem).not.toHaveBeenCalledWith('k', expect.anything());
    expect(removeItem).not.toHaveBeenCalled();
    expect(said()).toContain('台账未能保存：本机存储空间不足或不可用');
  });

  test('finds room among the copies of lists that earlier versions filled the storage with', () => {
    const [sent, unsent] = [
      { id: '1', text: 'x'.repeat(900) },
      { id: '2', unsent: true },
    ];
    // The methods sit on the prototype so that `Object.keys` lists stored keys only, which
    // `makeRoom` relies on.
    const full: Record<string, string> = Object.create({
      getItem: (key: string) => full[key] ?? null,
      removeItem: (key: string) => delete full[key],
      setItem(key: string, text: string) {
        // The old copy takes 947 characters and the new value 211, too many together. Once the
        // sent entry is dropped the copy takes 26, and both fit.
        if (Object.values(full).join('').length + text.length > 1000) throw new Error('full');
        full[key] = text;
      },
    });
    full['kiv_docs_s'] = JSON.stringify([sent, unsent]);
    vi.stubGlobal('localStorage', full);
    const value = [{ id: 'b'.repeat(200) }];
    expect(record().write(value)).toBe(true);
    expect(full).toEqual({ k: JSON.stringify(value), kiv_docs_s: JSON.stringify([unsent]) });
  });
});
