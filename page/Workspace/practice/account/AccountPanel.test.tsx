/*
 * Tests the account panel against stubbed answers: what a row shows, how odd values are handled,
 * and what remains on the screen when a load fails. Stubs are swapped between steps, so each
 * applies to the requests made after it.
 */
import { expect, test } from 'vitest';
import { press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { noAnswer, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';

const CONTRACTS = 'GET /api/v1/account/contracts';
const rows = () => [...document.querySelectorAll('li')].map((row) => row.textContent);

test('shows contracts and invoices of the service, and opens their links outside', async () => {
  const { bridge } = stubBridge();
  await openPanel('account');
  expect(rows()[0]).toMatch(/待签约.*金额：¥36,000\.00.*前往签约/);

  await press('发票记录');
  await settled();
  expect(rows()[0]).toMatch(/已开具金额：¥12,800\.00.*下载 PDF/);
  const link = document.querySelector('a')!;
  link.click();
  expect(bridge.openExternal).toHaveBeenCalledWith(link.href);

  // The request never gets an answer, so whatever is shown after going back must be the list
  // loaded before.
  stubService({ [CONTRACTS]: noAnswer });
  await press('合同签约');
  expect(shown(), 'kept while it loads again').toContain('前往签约');
});

test('odd contracts are shown for what they are', async () => {
  const sign_url = 'https://sign.example/1';
  const created_at = new Date(2026, 2, 15).toISOString();
  // The five items give four rows, as the null one is dropped. An amount may be a number or a
  // numeric text, and 12.3456 is shown as 12.346. No row offers a link: not the active contract,
  // though it has a proper address, nor the one whose address is a script. The status constructor
  // is a name every plain object inherits, and it must still read as 待处理.
  const items = [
    { contract_no: 'A', status: 'sent', total_amount: 12.5, created_at },
    { contract_no: 'B', status: 'active', total_amount: '12.3456', created_at: '上周', sign_url },
    { contract_no: 'C', status: 'sent', customer_name: '青禾', sign_url: 'javascript:alert(1)' },
    { contract_no: null, status: 'constructor', customer_name: {}, total_amount: [] },
    null,
  ];
  stubService({ [CONTRACTS]: { items } });
  await openPanel('account');
  expect(rows()).toEqual([
    'A待签约客户：—金额：¥12.502026/3/15',
    'B生效中客户：—金额：¥12.346上周',
    'C待签约客户：青禾金额：——',
    '—待处理客户：—金额：——',
  ]);
});

test('a failed load is never shown as an empty list, and a failed reload keeps the list', async () => {
  stubService({ [CONTRACTS]: refusal(500, '数据库维护中') });
  await openPanel('account');
  expect(shown()).toContain('合同加载失败数据库维护中');
  expect(shown()).not.toContain('暂无合同');

  stubService();
  await press('重试');
  await settled();
  const loaded = rows();
  expect(loaded).not.toEqual([]);

  // After a list has been loaded, a lost connection adds its message but leaves the rows in place.
  stubService({ [CONTRACTS]: noConnection });
  await press('刷新');
  await settled();
  expect(shown()).toContain('网络连接失败');
  expect(rows()).toEqual(loaded);

  // Only an answer that arrived and holds no items may be called empty.
  stubService({ [CONTRACTS]: {} });
  await press('刷新');
  await settled();
  expect(shown()).toContain('暂无合同');
});
