import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PresetSourceInfo, WebReadResult } from '#bridge/records/web-reader.ts';
import { usePlatform, type PageVisit } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { setupWebReaderIPC } from './channels.ts';

// Every name is a public one, except that of the firm's own server.
vi.mock('node:dns/promises', async (original) => {
  const { lookup } = await original<typeof import('node:dns/promises')>();
  const { isIP } = await import('node:net');
  return {
    lookup: (host: string) => {
      if (isIP(host)) return lookup(host, { all: true });
      if (host === 'unknown.example.com') return Promise.reject(new Error('ENOTFOUND'));
      const own = host === 'erp.example.com' ? [{ address: '192.168.1.8' }] : [];
      return Promise.resolve([{ address: '203.0.113.7' }, ...own]);
    },
  };
});

const url = 'https://example.com/';
let desktop: MemoryPlatform;
let visits: (PageVisit | undefined)[];
let text: string;
let clock = 0;

beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupWebReaderIPC();
  visits = [];
  text = 'abc';
  desktop.platform.pages.run = (_url, _script, visit) => {
    visits.push(visit);
    return Promise.resolve({ title: '', text });
  };
  // Each test has its own minute of reads.
  clock += 600_000;
  vi.spyOn(performance, 'now').mockImplementation(() => clock);
});
afterEach(() => vi.restoreAllMocks());

const read = async (request: unknown) =>
  (await desktop.call('webReader:read', request)) as WebReadResult;

test('only web addresses outside this machine and its network are read, in any spelling', async () => {
  const hosts =
    '127.0.0.1:8002 2130706433 0x7f.1 0177.0.0.1 ①②⑦.0.0.1 0 [::1] [::ffff:10.0.0.1] [fd00::1] LOCALHOST. a.localhost 172.31.0.1 169.254.169.254 example.com@192.168.0.1 erp.example.com';
  const others = ['file:///etc/hosts', 'javascript:1', `${url}${'a'.repeat(2048)}`, ''];
  for (const address of [...hosts.split(' ').map((host) => `http://${host}/`), ...others]) {
    expect(await read({ url: address })).toMatchObject({
      success: false,
      url: address,
      error: expect.stringMatching(/^安全限制: /),
    });
  }
  expect(visits).toEqual([]);
  expect(await read({ url: 'http://172.32.0.1/', customScript: 'alert(1)' })).toMatchObject({
    success: true,
  });
});

test('a name that only the proxy can look up is read where a certificate vouches for it', async () => {
  const addresses = ['https://unknown.example.com/', 'http://unknown.example.com/'];
  const results = async () =>
    Promise.all(addresses.map(async (address) => (await read({ url: address })).success));
  expect(await results()).toEqual([false, false]);
  desktop.others.proxy = new URL('http://proxy:8080');
  expect(await results()).toEqual([true, false]);
});

test('reads, batches, presets and change checks share twenty a minute', async () => {
  await desktop.call(
    'webReader:readBatch',
    Array.from({ length: 18 }, () => ({ url })),
  );
  await desktop.call('webReader:readPreset', 'law_npc');
  await desktop.call('webReader:checkChanges', { url });
  expect(await read({ url })).toEqual({ success: false, url, error: '调用频率超限，请稍后重试' });
  expect(visits).toHaveLength(20);
  clock += 60_000;
  expect(await read({ url })).toMatchObject({ success: true });
});

test('one request of the wrong shape fails alone', async () => {
  expect(
    await desktop.call('webReader:readBatch', [
      null,
      { url, timeout: '快' },
      { url, selector: null },
    ]),
  ).toMatchObject([
    { success: false, url: '' },
    { success: false, url, error: '参数格式不正确：timeout' },
    { success: true },
  ]);
});

test('the sign-ins go only to known sites', async () => {
  await desktop.call('webReader:readPreset', 'ecom_taobao_seller_dashboard');
  for (const host of [
    'quote.eastmoney.com',
    'noteastmoney.com',
    'myseller.taobao.com.example.com',
  ]) {
    await read({ url: `https://${host}/`, useMainSession: true });
  }
  await read({ url: 'https://quote.eastmoney.com/' });
  expect(visits.map((visit) => visit?.store)).toEqual([
    'signed-in',
    'signed-in',
    'public',
    'public',
    'public',
  ]);
});

test('every preset can be read, and no other name', async () => {
  const presets = (await desktop.call('webReader:listPresets')) as PresetSourceInfo[];
  expect(presets).toHaveLength(17);
  for (const { key, urls } of presets) {
    expect(await desktop.call('webReader:readPreset', key)).toMatchObject([
      { success: true, url: urls[0] },
    ]);
  }
  expect(await desktop.call('webReader:readPreset', 'constructor')).toEqual([
    { success: false, url: '', error: '未知数据源: constructor' },
  ]);
});

test.each([
  ['abc', undefined, false, '22ci'],
  ['abc', '22ci', false, '22ci'],
  ['abc', '', true, '22ci'],
  ['polygenelubricants', '22ci', true, '-zik0zk'],
  ['', '22ci', false, '22ci'],
])('a change check of "%s" after %s', async (now, lastHash, changed, newHash) => {
  text = now;
  expect(await desktop.call('webReader:checkChanges', { url, lastHash })).toEqual({
    changed,
    newHash,
    text,
  });
});
