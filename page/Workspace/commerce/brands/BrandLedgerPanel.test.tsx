/*
 * Plays the brand panel through its buttons and labels, as a user would, and checks both what is
 * shown and what the ledger holds. Each test fills the ledger first and opens the panel
 * afterwards. Where no other terms are given, the sample brands pay 3 % and 1 % of the GMV, and
 * the tax is 6 % on top, which is where the expected amounts come from. Bridge, clock, clipboard
 * and printing are replaced only in the tests that need them.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { redoLastAction, undoLastAction } from '../../shared/undo/undo-manager.ts';
import { BrandLedgerStore } from '../ledger/store.ts';
import { loadLedger } from '../ledger/stored-ledger.ts';
import { saveRbacConfig } from '../ledger/permissions.ts';
import { fillLedger, sampleBrand, sampleSettlement } from '../ledger/testing.ts';

/**
 * Reads the state anew on every call; a result held in a variable would miss later changes.
 */
const ledger = () => BrandLedgerStore.getState();
/**
 * Waits until code that is imported on demand has arrived, so that the first press finds its
 * button. The returned function makes the panel go out of view and come back.
 */
async function open() {
  const lookAway = await openPanel('brands', 'ecommerce-brand-service');
  await vi.dynamicImportSettled();
  return lookAway;
}
/**
 * For elements without a label of their own. A selector that finds nothing throws, and the test
 * fails on the spot.
 */
const click = (selector: string) =>
  act(async () => document.querySelector<HTMLElement>(selector)!.click());
const openFirstBrand = () => click('tbody button');
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((one) => one.textContent);

test('a brand is added and settled, and its statement still adds up after the contract has changed', async () => {
  fillLedger([]);
  await open();
  await press('手动添加');
  await type('品牌名称 *', ' 青禾 ');
  await type('销售平台（逗号分隔）', '天猫,');
  // The field must keep the trailing comma while typing goes on; a list built on each keystroke
  // would swallow it.
  expect(field('销售平台（逗号分隔）').value).toBe('天猫,');
  await type('销售平台（逗号分隔）', '淘宝/天猫超市, 抖音，京东、');
  await type('基础服务费率 (%)', '');
  expect(shown()).toContain('留空即 3%，免收填 0');
  await type('绩效佣金费率 (%)', '0');
  await type('固定月费 (元)', '5000');
  await press('创建品牌');
  expect(shown()).toContain('青禾入驻中淘宝/天猫超市/抖音/京东 · 费率 3%+0%');
  const { id, createdAt, platforms } = ledger().brands[0]!;
  // The slash belongs to a name and separates nothing; the empty piece after 、 is gone.
  expect(platforms).toEqual(['淘宝/天猫超市', '抖音', '京东']);

  await openFirstBrand();
  await press('新建结算');
  await type('月度 GMV（元） *', '100033.5');
  await type('结算月份 *', '');
  // The month is empty, so this press creates nothing and the form stays open: the preview can be
  // read and the month typed into the same form.
  await press('创建结算单（草稿）');
  expect(shown()).toContain(
    '基础服务费 (3%)¥3,001绩效佣金 (0%)¥0固定月费¥5,000应收合计¥8,001服務稅 (6%)¥480',
  );
  await type('结算月份 *', '2024-03');
  await press('创建结算单（草稿）');

  await press('编辑品牌');
  await type('基础服务费率 (%)', '0.5');
  await type('固定月费 (元)', '9000');
  await press('保存修改');
  // An edit keeps the id and the time of creation, on which the settlement's link to its brand
  // must be able to rely.
  expect(ledger().brands).toMatchObject([{ id, createdAt, contractRate: 0.5 }]);

  // The contract now says 0.5 % and 9,000, yet the statement below must show 3 % and 5,000: a
  // settlement keeps the terms it was made with.
  await openFirstBrand();
  await press('结算单');
  // 3,001.005 and 8,001.005 go up; the tax is 480.0603
  expect(texts('#settlement-print-area tbody tr')).toEqual([
    '月度 GMV——100,033.50',
    '基础服务费GMV × 费率3%3,001.01',
    '绩效佣金GMV × 费率0%0.00',
    '固定月费月度固定—5,000.00',
    '应收合计（税前）8,001.01',
    '服務稅 (6%)480.06',
    '价税合计8,481.07',
  ]);
  // Lines for optional details are left out entirely when there is nothing to put in them.
  expect(texts('#settlement-print-area')[0]).not.toMatch(/对接人|备注|对账核验/);

  // Who issues it stays open until it is entered, once for all.
  expect(texts('.issuer')).toEqual(['']);
  // As long as the issuer is missing, the dialog's main button asks for it.
  expect(texts('[role=dialog] .bg-primary')).toEqual(['填写公司信息']);
  await press('填写公司信息');
  await type('公司名称', '远川运营有限公司');
  await type('税号', '91310000MA1');
  await press('保存公司信息');
  expect(texts('.issuer')).toEqual(['远川运营有限公司税号: 91310000MA1']);
  expect(texts('#settlement-print-area')[0]).toContain('公司: 远川运营有限公司');
  // Read back from storage, since the store alone wouldn't prove that the firm was saved.
  expect(loadLedger().firm.name).toBe('远川运营有限公司');
});

test('a month without sales owes the fixed fee, and a correction of a month none', async () => {
  fillLedger([sampleBrand('青禾', { fixedMonthlyFee: 8000 })]);
  await open();
  await openFirstBrand();
  // Each call settles the same month, so the second and later ones meet a month whose fixed fee is
  // billed already.
  const settle = async (gmv: string, preview: string) => {
    await press('新建结算');
    await type('结算月份 *', '2024-03');
    await type('月度 GMV（元） *', gmv);
    expect(shown()).toContain(preview);
    await press('创建结算单（草稿）');
  };
  await settle('0', '固定月费¥8,000应收合计¥8,000服務稅 (6%)¥480');
  // The thousands separator is accepted. 4 % of 500,000 is 20,000, without another 8,000 for the
  // month.
  await settle('500,000', '固定月费¥0应收合计¥20,000');
  // 4 % of 278,550.25 is 11,142.01; the tax 668.5206
  await settle('-278,550.25', '核对金额：应收 ¥-11,142.01，价税合计 ¥-11,810.53');
  expect(
    ledger().settlements.map(({ totalAmount, taxAmount }) => [totalAmount, taxAmount]),
  ).toEqual([
    [8000, 480],
    [20_000, 1200],
    [-11_142.01, -668.52],
  ]);

  // Nothing is left to bill.
  await settle('0', '应收合计¥0');
  // A settlement that comes to zero is not stored; the form stays open and has to be cancelled.
  expect(ledger().settlements).toHaveLength(3);
  await press('取消');
  await act(async () => {
    ledger().updateBrand('青禾', { contractRate: 2.5, contactPerson: '林' });
    // The first settlement is the one without sales; its step from draft to confirmed must be the
    // newest entry of the log.
    ledger().updateSettlementStatus(ledger().settlements[0]!.id, 'confirmed');
  });
  const times = texts('li > time');
  // Newest first, with one line for each changed field of the brand. The time ends each line and
  // varies, so its length is cut off the end. The refused zero has left no entry.
  expect(texts('li:has(time)').map((line, at) => line.slice(0, -times[at]!.length))).toEqual([
    '更新结算2024-03 状态: 草稿 → 已确认',
    '更新品牌基础服务费率: 3% → 2.5%',
    '更新品牌对接人: — → 林',
    '新建结算2024-03 应收合计: ¥-11,142.01',
    '新建结算2024-03 应收合计: ¥20,000.00',
    '新建结算2024-03 应收合计: ¥8,000.00',
  ]);
  expect(loadLedger().changes).toEqual(ledger().changes);
  await press('← 品牌列表');
  // The three settlements of the month add up: 0 + 500,000 − 278,550.25 = 221,449.75, shown
  // rounded.
  expect(shown()).toContain('2024-03 GMV ¥221,450');
});

test('a fee that was entered too late is billed for the month once it is ticked, and for no other', async () => {
  // Both months were settled with a fee of 0, so the 5,000 of the brand is still open in each.
  const month = (at: string) => sampleSettlement('青禾', at, 100_000, { fixedMonthlyFee: 0 });
  fillLedger(
    [sampleBrand('青禾', { fixedMonthlyFee: 5000 })],
    [month('2024-02'), month('2024-03')],
  );
  await open();
  await openFirstBrand();
  await press('新建结算');
  await type('结算月份 *', '2024-02');
  expect(texts('form label:has([type=checkbox])')).toEqual(['补收固定月费 ¥5,000.00']);
  await click('form [type=checkbox]');
  await type('结算月份 *', '2024-03');
  await press('创建结算单（草稿）');
  // The tick was set for 2024-02 and must not carry over to 2024-03, so the press has added
  // nothing.
  expect(ledger().settlements).toHaveLength(2);
  await click('form [type=checkbox]');
  expect(shown()).toContain(
    '月度 GMV¥0基础服务费 (3%)¥0绩效佣金 (1%)¥0固定月费¥5,000应收合计¥5,000',
  );
  await press('创建结算单（草稿）');
  // The late fee is a settlement of its own without sales: 5,000, and 300 tax.
  expect(ledger().settlements.at(-1)).toMatchObject({
    month: '2024-03',
    fixedMonthlyFee: 5000,
    totalAmount: 5000,
    taxAmount: 300,
  });
});

test('one cent matches, two differ, and the difference is exported', async () => {
  const { bridge } = stubBridge({ saveDownload: (name) => ({ success: true, name, path: name }) });
  fillLedger(
    // These were settled before there was a fee.
    [sampleBrand('青/禾', { fixedMonthlyFee: 5000 })],
    [sampleSettlement('青/禾', '2024-03', 2500), sampleSettlement('青/禾', '2024-02', 250.5)],
  );
  await open();
  await openFirstBrand();
  await press('对账');
  expect(shown()).not.toContain('取消');
  // Four thousandths are below a cent and vanish in rounding. The commission differs by exactly
  // 0.01, which still matches; the payable amount differs by 0.02, which doesn't.
  await type('品牌方 GMV', '2500.004');
  await type('品牌方佣金额', '99.99');
  await type('扣款/调整', '50');
  await type('品牌方应付金额', '99.98');
  await press('开始对账');
  expect(shown()).toContain('2 项匹配2 项差异');
  // Each row reads our amount, the difference if it counts, then the brand's amount. The
  // difference is ours minus theirs, hence −50 for a deduction that only the brand knows of.
  expect(texts('tbody tr')).toEqual([
    'GMV¥2,500.00¥2,500.00',
    '服务费/佣金¥100.00¥99.99',
    '扣款/调整¥0.00¥-50.00¥50.00',
    '应付金额¥100.00+¥0.02¥99.98',
  ]);

  await press('← 青/禾 · 结算记录');
  await press('导出 CSV');
  // The slash in the brand's name would split the path, so the file name has a dash instead.
  await eventually(() => expect(shown()).toMatch(/结算明细_青-禾_[\d-]{10}\.csv」已保存/));
  const [, bytes] = vi.mocked(bridge.saveDownload).mock.calls[0]!;
  // `ignoreBOM: true` keeps the mark in the decoded text; by default the decoder would remove it
  // and the check couldn't see it. In the second row 7.515 and 2.505 each round up, while the
  // total is 4 % of 250.5, 10.02, and not the sum of the rounded parts. That month wasn't
  // reconciled, so its last cell is empty.
  expect(new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes)).toBe(
    '\u{FEFF}月份,GMV,基础服务费,绩效佣金,固定月费,合计金额,税额,状态,对账差异\n' +
      '2024-03,2500,75,25,0,100,6,草稿,0.02\n2024-02,250.5,7.52,2.51,0,10.02,0.6,草稿,',
  );
});

test('what is owed ages from the first of its month, and a double click takes one step', async () => {
  // Only `Date.now` is fixed, so that the ages in days come out the same whenever the test runs.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.parse('2024-05-01T12:00:00Z'));
  onTestFinished(() => clock.mockRestore());
  // In the future, then 30, 61, 90 and 121 days old
  const months = ['2024-06', '2024-04', '2024-03', '2024-02', '2024-01'];
  // Old and large on purpose: were paid settlements counted, it would add 360 to the oldest group.
  const paid = sampleSettlement('青禾', '2023-01', 9000, { status: 'paid' });
  fillLedger(
    [sampleBrand('青禾')],
    [...months.map((month) => sampleSettlement('青禾', month, 1000)), paid],
  );
  await open();
  // Each open month owes 40 before tax. The future one and the one of 30 days make 80, 61 and 90
  // days make the next 80, and 121 days stands alone.
  expect(shown()).toContain('≤30天¥8031-60天¥061-90天¥80>90天¥40');
  expect(document.querySelector('[title="5 笔待结算"] .bg-bad')).not.toBeNull();

  await openFirstBrand();
  await press('→ 已确认');
  const next = [...document.querySelectorAll('button')].find(
    (one) => one.textContent === '→ 已开票',
  )!;
  // `detail: 2` marks the second click of a double click, which hits the button of the next step
  // because that has taken the place of the first. The copied text below shows that the status
  // stayed at confirmed.
  await act(async () => next.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 })));
  const copied = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  await press('发送');
  expect(copied).toHaveBeenCalledWith('青禾 2024-06 结算单\n价税合计: ¥42.40\n状态: 已确认');
  await eventually(() => expect(shown()).toContain('已复制'));
});

test('roles decide what is listed and offered; an unknown one is the owner', async () => {
  fillLedger(
    [sampleBrand('青禾'), sampleBrand('北辰')],
    [sampleSettlement('青禾', '2024-03', 1000, { status: 'confirmed' })],
  );
  // Has to be stored before the panel opens. The role doesn't exist, and the button pressed next
  // shows that the owner's stands in.
  localStorage.setItem('kiv-rbac-config', '{"currentRole":"intern"}');
  await open();
  await press('老板 / 所有者');
  expect(field('用户名称').value).toBe('管理员');
  // How many permissions each of the five roles has; a change to the table of roles has to be made
  // here too.
  expect(shown().match(/\d+(?= 权限)/g)).toEqual(['18', '14', '6', '11', '3']);
  await click('fieldset > :nth-of-type(3) input');
  await press('关闭');
  // This role sees only brands assigned to it, and none is yet. It may not add brands either.
  expect(shown()).toMatch(/管理品牌2\/2.*没有分配给您的品牌/);
  expect(shown()).not.toMatch(/添加品牌|手动添加/);

  await press('分配品牌');
  await click('[type=checkbox]');
  expect(shown()).toContain('分配品牌（1/2）');
  await press('关闭');
  expect(texts('tbody button')).toEqual(['青青禾运营中']);

  // A viewer needs no assignment: the list of ids is empty and the brand still opens, but with no
  // button that changes anything.
  saveRbacConfig({ currentRole: 'viewer', assignedBrandIds: [], userName: '' });
  await openFirstBrand();
  expect(texts('button')).toEqual(['← 品牌列表', '发送']);
});

test('a brand with settlements is removed after a question; removed again, it gives way to the list', async () => {
  fillLedger([sampleBrand('青禾')], [sampleSettlement('青禾', '2024-03', 1000)]);
  await open();
  await openFirstBrand();
  await press('删除品牌');
  expect(shown()).toContain('1 笔结算单会保留');
  await press('取消');
  expect(ledger().brands).toHaveLength(1);
  await press('删除品牌');
  // The button that confirms has the same label as the one that opened the question, so the search
  // is limited to the dialog.
  await press('删除品牌', '[role=dialog]');
  await act(async () => undoLastAction());
  await openFirstBrand();
  await press('新建结算');
  // Redoing removes the brand while a form for it is open. The panel must fall back to the list
  // instead of drawing a brand that is gone.
  await act(async () => redoLastAction());
  expect(shown()).toContain('还没有品牌数据');
});

test('a form goes on with its own brand after another was chosen on the dashboard', async () => {
  fillLedger(
    [sampleBrand('青禾'), sampleBrand('北辰')],
    [sampleSettlement('青禾', '2024-03', 1000)],
  );
  const lookAway = await open();
  await openFirstBrand();
  await press('对账');
  await type('扣款/调整', '50');
  // Changes the active brand in the store directly, as a choice made elsewhere would, while the
  // form for the other brand is half filled.
  await act(async () => ledger().setActiveBrand('北辰'));
  await lookAway();
  expect(shown()).toContain('← 青禾 · 结算记录');
  expect(field('扣款/调整').value).toBe('50');
});

test('the PDF holds names as text, a refused write is told, and without a PDF it prints', async () => {
  // The PDF is produced and a path chosen, but writing fails: the one case in which the user must
  // read the cause.
  const { bridge } = stubBridge({
    printToPDF: () => ({ success: true, data: 'JVBERg==' }),
    saveFile: () => '/结算单.pdf',
    writeFile: () => ({ success: false, error: '磁盘已满' }),
  });
  const print = vi.fn();
  vi.stubGlobal('print', print);
  onTestFinished(() => void vi.unstubAllGlobals());
  const reconciliation = { source: 'erp_auto_recon', reconciledAt: '2024-04-02T00:00:00Z' };
  fillLedger(
    [sampleBrand('a', { name: '<img src=x>' })],
    [sampleSettlement('a', '2024-03', 1000, { reconciliation })],
  );
  await open();
  await openFirstBrand();
  await press('结算单');
  await press('导出 PDF');
  await eventually(() => expect(shown()).toContain('PDF 保存失败：磁盘已满'));
  const [html] = vi.mocked(bridge.printToPDF).mock.calls[0]!;
  // The name reaches the printed HTML escaped; as markup it would become an image element.
  expect(html).toContain('品牌: &lt;img src=x&gt;');
  expect(html).not.toContain('<img');
  expect(html).toContain('<dt>数据来源</dt><dd>ERP 订单对账</dd>');
  expect(bridge.saveFile).toHaveBeenCalledWith(
    expect.objectContaining({ defaultPath: '结算单_-img src=x-_2024-03.pdf' }),
  );
  // A failed write is reported and nothing more. Printing is the way out only when no PDF could be
  // made, as the rejected call below shows.
  expect(print).not.toHaveBeenCalled();

  vi.mocked(bridge.printToPDF).mockRejectedValue(new Error('gone'));
  await press('导出 PDF');
  await eventually(() => expect(print).toHaveBeenCalledOnce());
});
