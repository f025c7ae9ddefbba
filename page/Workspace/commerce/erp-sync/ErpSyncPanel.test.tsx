/*
 * Drives the reconciliation panel as a user would: fill the ledger, open the panel, import a file,
 * press buttons, then read the shown text and what was stored. Files come from a mocked picker or
 * from a stubbed desktop bridge that reports new files in a watched folder. Most figures are
 * chosen so that a wrong sum, a doubled import or a refund taken from the fee would give another
 * visible number. Checks on the page run after a wait or a press, since an import finishes later
 * than the click that starts it.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { eventually, press, shown } from '#page/testing/mount.tsx';
import { openPanel, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { BrandLedgerStore } from '../ledger/store.ts';
import { saveRbacConfig } from '../ledger/permissions.ts';
import { fillLedger, sampleBrand, sampleSettlement } from '../ledger/testing.ts';
import { loadReconRules, reconRuleDefaults } from './reconcile/rules.ts';
import { loadErpConnections, newConnection, saveErpConnections } from './sources/connections.ts';
import type { ErpOrderRow } from './orders/parse.ts';

// Without the mock the import button would open a real file dialog; pick below sets what it
// returns.
vi.mock('#page/ui/fields/choose-files.ts');

const HEAD = 'brand,date,gmv,commission,refund\n';
const open = () => openPanel('erp-sync', 'ecommerce-brand-service');
const sees = (text: string) => eventually(() => expect(shown()).toContain(text));
const kept = () => BrandLedgerStore.getState().settlements[0]?.reconciliation;
/**
 * Counts the sources marked as fully imported. A source with dropped lines, no rows or a failed
 * import must not add to it.
 */
const ticks = () => document.querySelectorAll('[aria-label=全部导入]').length;

async function pick(name: string, ...content: BlobPart[]) {
  // The answer has to be set before the press, because the import asks for the files as soon as it
  // starts.
  vi.mocked(chooseFiles).mockResolvedValue([new File(content, name)]);
  await press('导入 CSV');
  await sees(name);
}

test('a file in GBK is reconciled under the rules that are on, and its figures are written back', async () => {
  fillLedger([sampleBrand('青禾')], [sampleSettlement('青禾', '2024-03', 100_000)]);
  await open();
  // The head is plain ASCII and the brand comes as GBK bytes, so the order meets its settlement
  // only if the file is decoded as GBK. The quoted amount with a comma and the date 2024/3/8 have
  // to be read as 100400.1 and 2024-03.
  await pick(
    '三月.CSV',
    HEAD,
    new Uint8Array([0xc7, 0xe0, 0xba, 0xcc]),
    ',2024/3/8,"100,400.10",4300.3,200.1',
  );
  expect(ticks()).toBe(1);
  await press('执行对账');
  expect(shown()).toContain(
    '容差内GMV 差异+400.1顾客退款200.1佣金差异+300.3触发规则: GMV 容差自动匹配',
  );
  // Within the tolerance there is nothing to write back: 100,400.1 against 100,000 is 0.4 percent
  // off. With the rule switched off below, the same difference does offer the update.
  expect(shown()).not.toContain('更新结算单');

  await press('对账规则 (4)');
  await press('GMV 容差自动匹配');
  // The switch is stored at once, not when the next run starts.
  expect(loadReconRules()[0]?.enabled).toBe(false);
  await press('对账结果 (1)');
  expect(shown()).toContain('请重新执行对账');
  await press('执行对账');
  await press('更新结算单');
  // The payable is the file's commission less the deductions, 4300.3 - 0. The refund of 200.1 is
  // recorded but does not lower it.
  expect(kept()).toMatchObject({
    gmv: 100_400.1,
    refunds: 200.1,
    commission: 4300.3,
    deductions: 0,
    finalPayable: 4300.3,
    source: 'erp_auto_recon',
  });
  expect(shown()).toContain('已写入');

  // A changed rule, or another settlement of the month: the result may be wrong by now.
  await press('对账规则 (3)');
  // Switching the rule back on does not revive the result, because the run is tied to the rule
  // list it was made with, not to equal settings.
  await press('GMV 容差自动匹配');
  await press('对账结果 (1)');
  expect(shown()).toContain('订单或规则已变更');
  expect(shown()).not.toContain('更新结算单');
});

test('a rule that is switched keeps what this version does not know of it', async () => {
  const stored = {
    ...reconRuleDefaults[0]!,
    owner: '林',
    config: { tolerancePercent: 1, days: 3 },
  };
  // Neither owner nor days may get lost on saving, and the stored list of one rule must not be
  // filled up with the defaults.
  localStorage.setItem('kiv-recon-rules', JSON.stringify([stored]));
  await open();
  await press('对账规则 (1)');
  await press('GMV 容差自动匹配');
  expect(loadReconRules()).toEqual([{ ...stored, enabled: false }]);
});

test('refunds are never taken from the fee, a deduction typed by hand is', async () => {
  // The ledger already holds a deduction of 181.52 typed by hand, and the write-back has to carry
  // it over although the file says nothing of it.
  const settlement = sampleSettlement('青禾', '2024-03', 1_500_000, {
    totalAmount: 91_181.52,
    reconciliation: { deductions: 181.52, source: '品牌方对账单', reconciledAt: '' },
  });
  fillLedger([sampleBrand('青禾')], [settlement]);
  await open();
  await pick('a.csv', `${HEAD}青禾,2024-03-01,1500000,71060.16,75000`);
  await press('执行对账');
  await press('更新结算单');
  // 71,060.16 - 181.52 makes 70,878.64. Taking off the refund of 75,000 as well would turn the
  // payable negative.
  expect(kept()).toMatchObject({ refunds: 75_000, deductions: 181.52, finalPayable: 70_878.64 });
  // The profit still follows the settlement's own amount, 91,181.52 - 181.52 = 91,000, and not the
  // payable that was just written.
  expect(BrandLedgerStore.getState().getBrandPnL('青禾')).toMatchObject({
    totalDeductions: 181.52,
    profit: 91_000,
  });
});

test('without commissions in the file the figure stays open, and nothing is written', async () => {
  fillLedger([sampleBrand('青禾')], [sampleSettlement('青禾', '2024-03', 1000)]);
  await open();
  // There is no commission column, so that sum is unknown and not 0. The cancelled 5 stays out:
  // 9000 - 1000 gives +8,000, where counting it would give +8,005.
  await pick('a.csv', '品牌,日期,金额,状态\n青禾,2024-03-01,9000,已发货\n青禾,2024-03-01,5,已取消');
  expect(shown()).toContain('1 条已取消或已关闭的订单未计入');
  await press('执行对账');
  expect(shown()).toContain('GMV 差异+8,000顾客退款未提供佣金差异未提供');
  expect(shown()).not.toContain('更新结算单');
  await press('数据源 (1)');
  await press('删除 a.csv');
  expect(shown()).not.toContain('导入订单');
});

test('a source whose orders are gone asks for them', async () => {
  await signIn();
  // Stores the source but loads no orders, the state in which a saved source has a name and a
  // count but nothing to reconcile.
  saveErpConnections([newConnection('旧.csv', { rows: [{} as ErpOrderRow], dropped: 0 })]);
  await open();
  expect(shown()).toContain('旧.csv需重新导入');
  await pick('新.csv', `${HEAD}青禾,2024-03-01,5`);
  expect(shown().match(/需重新导入/g)).toHaveLength(1);
  expect(ticks()).toBe(1);
  await pick('旧.csv', `${HEAD}青禾,2024-03-01,5`);
  // Importing a known name replaces its entry and puts it last, so there is still one 旧.csv.
  expect(loadErpConnections().map(({ name }) => name)).toEqual(['新.csv', '旧.csv']);
});

test('a corrected month is compared as a whole, and gets no write-back', async () => {
  // The second settlement corrects the first: 10,000 - 1000 = 9000 is what the orders are held
  // against.
  fillLedger(
    [sampleBrand('青禾')],
    [10_000, -1000].map((gmv) => sampleSettlement('青禾', '2024-03', gmv)),
  );
  await open();
  await pick('a.csv', `${HEAD}青禾,2024-03-01,9000,360`);
  await press('执行对账');
  expect(shown()).toContain('对账结果 (1)青禾2024-03完全匹配2 张结算单合计GMV 差异+0');
  await press('数据源 (1)');
  // The same name replaces the earlier orders. Added to them it would make 17,000 and a difference
  // of +8,000 instead of -1,000. With two settlements in the month there is no single one to write
  // to.
  await pick('a.csv', `${HEAD}青禾,2024-03-01,8000,0`);
  await press('执行对账');
  expect(shown()).toMatch(/GMV 差异-1,000.*当月有多张结算单/);
  expect(shown()).not.toContain('更新结算单');
});

test('orders that were not reconciled are named, repeated lines told, and a workbook is called one', async () => {
  fillLedger([sampleBrand('青禾')], [sampleSettlement('青禾', '2024-03', 1000)]);
  await open();
  // The repeated line is reported but still counts: 5 + 5 - 1000 = -990. The other two lines find
  // no settlement, one for its brand name and one for having none.
  const order = '1,青禾,2024-03-01,5\n';
  const others = '2,青禾旗舰店,2024-03-02,9\n3,,2024-04-01,9';
  await pick('a.csv', `orderid,${HEAD}${order}${order}${others}`);
  expect(shown()).toContain('1 条订单与另一条完全相同，也已计入');
  await press('执行对账');
  expect(shown()).toMatch(/未参与对账.*青禾旗舰店 2024-03、未注明品牌 2024-04.*GMV 差异-990/);
  await pick('b.xlsx', new Uint8Array([0x50, 0x4b, 3, 4, 20]));
  expect(shown()).toContain('「b.xlsx」未导入：Excel 文件请先另存为 CSV');
  expect(shown()).toContain('取代了先前导入的订单');
});

test('dropped lines, no rows and an open quote are told and get no tick', async () => {
  await open();
  // The second line has an amount nobody can read and no refund, so it is skipped, and the unread
  // text is quoted to the user.
  await pick('a.csv', `${HEAD}青禾,2024-03-01,5\n青禾,2024-03-01,不详`);
  expect(shown()).toContain(
    '已导入 1 条；另有 1 行的金额和退款均不大于 0，已跳过；1 处金额无法识别，未计入：不详',
  );
  await pick('b.csv', HEAD);
  expect(shown()).toContain('「b.csv」没有可导入的订单');
  // The one order of a.csv no longer counts once b.csv is picked, although b.csv brings none.
  expect(shown()).not.toContain('导入订单1');
  const unknownHead = '品牌名称,付款时间,实付,订单状态\n青禾,2024-03-01,5,';
  // One order here is not cancelled and still yields no amount, which points to the head. In e.csv
  // the only order is cancelled, so an empty result is no reason to doubt the head.
  await pick('d.csv', `${unknownHead}已完成\n青禾,2024-03-01,5,已取消`);
  expect(shown()).toContain('「d.csv」没有可导入的订单，请确认表头');
  await pick('e.csv', `${unknownHead}已取消`);
  expect(shown()).not.toContain('请确认表头');
  await pick('c.csv', `${HEAD}"青禾,2024-03-01,5`);
  expect(shown()).toContain('「c.csv」未导入：第 2 行的引号不完整');
  expect(ticks()).toBe(0);
  await press('删除 b.csv');
  // The counts are kept as text, in the order of import: a.csv, d.csv, e.csv and c.csv. A source
  // that failed still has its entry, with 0.
  expect(loadErpConnections().map(({ config }) => config.rowCount)).toEqual(['1', '0', '0', '0']);
});

test('watched files add up, each once; other folders and cut files stay out; the watch ends with the panel', async () => {
  // So many order lines the stub gives for each path. The numbers differ so that the total on the
  // page tells which files were counted.
  const lines: Record<string, number> = {
    '/erp/a.csv': 1,
    '/erp/B.CSV': 2,
    '/erp/big.csv': 50,
    '/other/c.csv': 70,
  };
  const { bridge, emit } = stubBridge({
    scheduler: { selectWatchDir: () => '/erp' },
    localReader: {
      watchDir: ({ dirPath }) => ({ watching: true, dirPath }),
      unwatchDir: (dirPath) => ({ watching: false, dirPath }),
      read: (request) => {
        const { filePath } = request as { filePath: string };
        const text = HEAD + '青禾,2024-03-01,5\n'.repeat(lines[filePath]!);
        return {
          success: true,
          filePath,
          fileName: '',
          fileType: 'csv',
          text,
          truncated: filePath.includes('big'),
        };
      },
    },
  });
  await open();
  await press('监听目录');
  await sees('监听中 · 停止');
  expect(bridge.localReader.watchDir).toHaveBeenCalledWith({
    dirPath: '/erp',
    fileTypes: ['csv', 'xlsx'],
    intervalSeconds: 30,
  });

  // The folder is not the watched one, so its 70 lines must not show up in the total below.
  await emit('localReader:newFiles', { dirPath: '/other', files: ['/other/c.csv'] });
  await emit('localReader:newFiles', {
    dirPath: '/erp',
    files: ['/erp/a.csv', '/erp/B.CSV', '/erp/d.xlsx', '/erp/big.csv'],
  });
  await sees('「big.csv」未导入：文件过大');
  expect(shown()).toContain('导入订单3已匹配');
  // The file has grown and is announced again. Its 4 lines replace the former 1, so with the 2 of
  // B.CSV the total is 6 and not 7.
  lines['/erp/a.csv'] = 4;
  await emit('localReader:newFiles', { dirPath: '/erp', files: ['/erp/a.csv'] });
  await sees('导入订单6已匹配');
  expect(loadErpConnections().map(({ name }) => name)).toEqual([
    '自动导入: B.CSV',
    '自动导入: a.csv',
  ]);

  // Clearing the chosen solution takes the panel away. The act call lets React run the cleanup
  // that ends the watch before the next line looks for it.
  await act(async () => useSolutionStore.setState({ solutionId: null, currentSolutionId: null }));
  expect(bridge.localReader.unwatchDir).toHaveBeenCalledWith('/erp');
});

test('a refused watch is told; an operator may import but not reconcile', async () => {
  stubBridge({
    scheduler: { selectWatchDir: () => '/etc' },
    localReader: {
      watchDir: (request) => ({ ...request, watching: false }),
      unwatchDir: (dirPath) => ({ watching: false, dirPath }),
    },
  });
  await signIn();
  saveRbacConfig({ currentRole: 'operator', assignedBrandIds: [], userName: '' });
  await open();
  await press('监听目录');
  await sees('无法监听该目录');
  // The header is read button by button, since the missing 执行对账 is what tells the operator's
  // rights from the others'.
  expect([...document.querySelectorAll('header button')].map((one) => one.textContent)).toEqual([
    '导入 CSV',
    '监听目录',
  ]);
});
