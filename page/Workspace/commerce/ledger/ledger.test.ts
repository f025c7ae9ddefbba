/*
 * Checks the brand ledger from its arithmetic to its storage: amounts to the cent, the fixed fee
 * over several settlements of a month, profit and loss, undo, and what is found after a crash,
 * with storage full or under another account. The tests act on the real store and look at its
 * state, at local storage and at a stubbed bridge in place of the disk. Tests that use the shared
 * store fill it first; the crash tests import a fresh one.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { eventually } from '#page/testing/mount.tsx';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { loadRbacConfig, saveRbacConfig } from './permissions.ts';
import {
  loadErpConnections,
  newConnection,
  saveErpConnections,
} from '../erp-sync/sources/connections.ts';
import { loadSoftDeleteTrash } from '../../shared/undo/trash.ts';
import { redoLastAction, undoLastAction } from '../../shared/undo/undo-manager.ts';
import { fillLedger, sampleBrand, sampleSettlement } from './testing.ts';
import { amountsForMonth, computeSettlementAmounts, feeChoices, termsForMonth } from './amounts.ts';
import type { BrandSettlement } from './records.ts';
import { add } from './money.ts';
import { BrandLedgerStore } from './store.ts';
import { loadLedger } from './stored-ledger.ts';

/**
 * Fetched anew at each call, because a state kept in a variable would go on showing the brands
 * from before a change.
 */
const ledger = () => BrandLedgerStore.getState();
const names = () => ledger().brands.map(({ name }) => name);
const reconciled = (deductions: number) => ({
  reconciliation: { deductions, source: '', reconciledAt: '' },
});

/**
 * Makes later writes to local storage throw, as a browser does at its quota, while reading still
 * works. The mock is lifted when the test ends, even if it fails.
 */
function fillStorage() {
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('quota');
  });
  onTestFinished(() => refusal.mockRestore());
}

test.each([
  // 7.515, 2.505, 10.02, 0.6012: the total is not the sum of the rounded parts
  [250.5, {}, [7.52, 2.51, 10.02, 0.6]],
  // 1.005 and 0.335, which doubles hold as a little less; 1.34; 0.0804
  [33.5, {}, [1.01, 0.34, 1.34, 0.08]],
  // The tax is 1.005
  [0, { fixedMonthlyFee: 16.75 }, [0, 0, 16.75, 1.01]],
  [undefined, { fixedMonthlyFee: 5000 }, [0, 0, 5000, 300]],
  // A rate of 0 is no missing rate
  [100_000, { contractRate: 2.5, performanceRate: 0 }, [2500, 0, 2500, 150]],
  // 43,209.87615; 9,876.54312; 61,086.41927; 3,665.1851562
  [
    1_234_567.89,
    { contractRate: 3.5, performanceRate: 0.8, fixedMonthlyFee: 8000 },
    [43_209.88, 9876.54, 61_086.42, 3665.19],
  ],
  // A credit: −30.006, −10.002, −40.008, −2.40048
  [-1000.2, {}, [-30.01, -10, -40.01, -2.4]],
  // Takes back the first of these to the cent
  [-250.5, {}, [-7.52, -2.51, -10.02, -0.6]],
])('a GMV of %s under %o is settled to the cent', (gmv, terms, amounts) => {
  // Relies on the order in which the result is built: base fee, commission, total, tax. Rates that
  // a row leaves out fall back to 3% and 1%, and the fee to 0.
  expect(Object.values(computeSettlementAmounts(gmv, terms))).toEqual(amounts);
});

test('a settled month is corrected at the rates that it was settled at, and without a second fixed fee', () => {
  const brand = sampleBrand('青禾', { contractRate: 5, performanceRate: 2, fixedMonthlyFee: 8000 });
  const settled = (gmv: number, rates = {}) => sampleSettlement('青禾', '2024-03', gmv, rates);
  const old = { contractRate: 3, performanceRate: 0 };
  // The values come as contract rate, performance rate, fixed fee.
  const rates = (...before: ReturnType<typeof settled>[]) =>
    Object.values(termsForMonth(brand, before));
  // With nothing settled yet the contract applies whole, its fee included.
  expect(rates()).toEqual([5, 2, 8000]);
  // The last settlement's 3% and 0% win over the contract's 5% and 2%. The 0 counts because terms
  // fall back only where they are missing.
  expect(rates(settled(1000, old))).toEqual([3, 0, 0]);
  // From before settlements kept their terms
  expect(rates(settled(1000))).toEqual([5, 2, 0]);
  // A wrong rate is mended by taking the month back and settling it anew.
  expect(rates(settled(1000, old), settled(-1000, old))).toEqual([5, 2, 0]);
  // A turnover of 0 is treated like one taken back whole: nothing stands at the old rates, so the
  // contract's apply.
  expect(rates(settled(0, old))).toEqual([5, 2, 0]);
});

/** The contract's fee by then, the turnover, what is done about the fee, and what is owed: total and tax. */
type Step = [fee: number, gmv: number, choice: '' | 'missing' | 'back', total: number, tax: number];

// Each step is a further settlement of one month, at 4% in all. In "a raised fee", 100,000 gives
// 4000 + 5000 = 9000, and −10,000 gives −400 with no fee. Then 20,000 gives 800, and the missing
// 8000 − 5000 = 3000 brings it to 3800. After that nothing is missing, so the last step comes to
// 0.
test.each<[string, ...Step[]]>([
  ['no fee at first', [0, 100_000, '', 4000, 240], [5000, 0, 'missing', 5000, 300]],
  [
    'a raised fee',
    [5000, 100_000, '', 9000, 540],
    [8000, -10_000, '', -400, -24],
    [8000, 20_000, 'missing', 3800, 228],
    [8000, 0, 'missing', 0, 0],
  ],
  ['a lowered fee', [8000, 0, '', 8000, 480], [5000, 0, 'missing', 0, 0]],
  ['taken back in part', [5000, 100_000, '', 9000, 540], [5000, -99_999, 'back', -3999.96, -240]],
  [
    // 5,000.504 and 0.504 were rounded to 5,000.50 and 0.50; 4% of 25.20 would be 1.01.
    'two settlements taken back whole',
    [5000, 12.6, '', 5000.5, 300.03],
    [5000, 12.6, '', 0.5, 0.03],
    [5000, -25.2, 'back', -5001, -300.06],
    [6000, 100, 'missing', 6004, 360.24],
  ],
  [
    'taken back whole, the fee later',
    [5000, 12.6, '', 5000.5, 300.03],
    [5000, -12.6, '', -0.5, -0.03],
    [5000, 0, 'back', -5000, -300],
    [5000, 0, 'back', 0, 0],
  ],
])('a month is charged its fixed fee once: %s', (_case, ...steps) => {
  // Grows with each step, since the fee and the amounts depend on what was settled before.
  const settled: BrandSettlement[] = [];
  for (const [fixedMonthlyFee, gmv, choice, total, tax] of steps) {
    const brand = sampleBrand('青禾', { fixedMonthlyFee });
    const { missing, back } = feeChoices(brand, settled, gmv);
    const terms = termsForMonth(brand, settled);
    // The choice replaces the fee of 0 that a month gets once it has a settlement. What is given
    // back enters as a negative fee. Without a choice the terms stand as they are.
    if (choice) terms.fixedMonthlyFee = choice === 'missing' ? missing : -back;
    // Where no turnover is left, the amounts are the difference to the fee alone, not a
    // percentage. With 5000.5 and 0.5 settled and the 5000 given back, the month must come to 0,
    // so this step is −5001.
    const amounts = amountsForMonth(gmv, terms, settled);
    expect([amounts.totalAmount, amounts.taxAmount]).toEqual([total, tax]);
    // The terms are stored with the amounts, so the next step reads the fee as noted and needn't
    // infer it.
    settled.push(sampleSettlement('青禾', '2024-03', gmv, { ...terms, ...amounts }));
  }
});

// Only the computed amounts are handed over here, not the fee, so it has to be inferred as the
// total less base fee and commission.
test('what an earlier settlement charged as its fee is told by its sums', () => {
  const brand = sampleBrand('青禾', { fixedMonthlyFee: 5000 });
  const charged = (fixedMonthlyFee: number) =>
    sampleSettlement(
      '青禾',
      '2024-03',
      250.5,
      computeSettlementAmounts(250.5, { fixedMonthlyFee }),
    );
  // Without a fee the rest is 10.02 − 10.03 = −0.01, which is rounding and counts as 0. Taking the
  // month back whole offers no missing fee, though the contract has one of 5000.
  expect(feeChoices(brand, [charged(0)], -250.5)).toEqual({ missing: 0, back: 0 });
  // The turnover stays this time, so the contract's whole fee is offered.
  expect(feeChoices(brand, [charged(0)], 0)).toEqual({ missing: 5000, back: 0 });
  // Its total is a cent below the sum of its parts.
  const odd = sampleBrand('青禾', { fixedMonthlyFee: 1234.5 });
  // The rest is 1244.52 − 10.03 = 1234.49. That is too far from a whole number to be rounded to
  // one, and the cent by which it misses 1234.5 isn't charged.
  expect(feeChoices(odd, [charged(1234.5)], 100).missing).toBe(0);
  // Each rest is 7999.99, taken as 8000. The −501 cancels twice 250.5, so both fees may be given
  // back.
  expect(feeChoices(brand, [charged(8000), charged(8000)], -501)).toEqual({
    missing: 0,
    back: 16_000,
  });
});

test.each([
  [0.1, 0.2, 0.3],
  [100, -100.004, -0.004],
  [5_000_000_000.1, 0.1, 5_000_000_000.2],
  [20_000_000_000.04, -20_000_000_000.03, 0.01],
])('%s and %s make exactly %s', (a, b, sum) => {
  // `toBe` asks for the very same double. A plain 0.1 + 0.2 gives 0.30000000000000004 and would
  // fail.
  expect(add(a, b)).toBe(sum);
});

test('profit and loss add up without binary noise, newest month first', () => {
  fillLedger(
    [sampleBrand('青禾')],
    [
      sampleSettlement('青禾', '2024-01', 0.1, {
        totalAmount: 1000.1,
        status: 'paid',
        ...reconciled(100),
      }),
      sampleSettlement('青禾', '2024-03', 0.2, { totalAmount: 2000.2 }),
      sampleSettlement('青禾', '2024-02', 0, { totalAmount: 0.1, ...reconciled(50) }),
      sampleSettlement('别家', '2024-02', 500),
    ],
  );
  // 别家 has a settlement but no brand in the ledger, so it gets no statement here, and null when
  // asked for by name.
  expect(ledger().getAllBrandPnL()).toEqual([ledger().getBrandPnL('青禾')]);
  // Revenue is 1000.1 + 2000.2 + 0.1 = 3000.4, and less the deductions of 150 it leaves 2850.4.
  // Only the January settlement is paid, so 2000.3 is still receivable.
  expect(ledger().getBrandPnL('青禾')).toMatchObject({
    totalGmv: 0.3,
    totalRevenue: 3000.4,
    totalDeductions: 150,
    totalPaid: 1000.1,
    totalReceivable: 2000.3,
    profit: 2850.4,
    months: [{ month: '2024-03' }, { month: '2024-02' }, { month: '2024-01' }],
  });
  expect(ledger().getBrandPnL('别家')).toBeNull();
});

test('a removed brand leaves its settlements and comes back last, with every edit', () => {
  fillLedger(
    [sampleBrand('青禾'), sampleBrand('北辰')],
    [sampleSettlement('青禾', '2024-03', 1000)],
  );
  ledger().setActiveBrand('青禾');
  ledger().removeBrand('青禾');
  expect([names(), ledger().activeBrandId]).toEqual([['北辰'], null]);
  // The settlement of the removed brand still counts: 1000 of turnover, and 4% of it receivable.
  expect([ledger().getTotalGMV(), ledger().getTotalReceivable()]).toEqual([1000, 40]);

  undoLastAction();
  // Edited between undo and redo. The redo must remove the brand as it is by now, or the second
  // undo would bring back the old name.
  ledger().updateBrand('青禾', { name: '青禾食品' });
  redoLastAction();
  expect(loadSoftDeleteTrash()).toHaveLength(2);
  undoLastAction();
  // The brand returns at the end of the list and isn't made active again.
  expect([names(), ledger().activeBrandId]).toEqual([['北辰', '青禾食品'], null]);
  expect(loadLedger().brands).toEqual(ledger().brands);
});

test('with the storage full nothing is entered, but a removal can still be undone', () => {
  fillLedger([sampleBrand('青禾')]);
  fillStorage();
  // What can't be saved is refused, and the caller learns it from the false.
  expect(ledger().addBrand(sampleBrand('北辰'))).toBe(false);
  // A removal takes effect in memory even so, and its undo has to work without the storage.
  ledger().removeBrand('青禾');
  expect(names()).toEqual([]);
  undoLastAction();
  expect(names()).toEqual(['青禾']);
});

test('what is no finite number stays out of the ledger', () => {
  const settlement = sampleSettlement('青禾', '2024-03', 1000);
  fillLedger([], [settlement]);
  // JSON writes Infinity and NaN as null, so the amount would be gone at the next reading. Both
  // calls must return false and leave the settlement as it was.
  expect(ledger().addSettlement({ ...settlement, taxAmount: Infinity })).toBe(false);
  expect(ledger().setReconciliation(settlement.id, reconciled(NaN).reconciliation)).toBe(false);
  expect(ledger().settlements).toEqual([settlement]);
});

// In turn: text that breaks off, a version other than 1, and a brand that is null.
test.each([
  '{"state":{"brands":[{"id":"1","na',
  '{"version":2,"state":{"brands":[],"settlements":[]}}',
  '{"version":1,"state":{"brands":[null],"settlements":[]}}',
])('an unreadable ledger is kept aside: %s', (text) => {
  fillLedger([]);
  // Written past the store, so that the next load meets it.
  localStorage.setItem('kiv-brand-store', text);
  expect(loadLedger()).toMatchObject({ brands: [], settlements: [], activeBrandId: null });
  // The first save after a failed reading must not destroy the old text: it has to turn up
  // unchanged under a key of its own.
  ledger().addBrand(sampleBrand('青禾'));
  const aside = Object.keys(localStorage).filter((key) => key.startsWith('kiv-brand-store.'));
  expect(aside.map((key) => localStorage.getItem(key))).toEqual([text]);
});

test('an earlier ledger opens as it was stored, null being what is missing', () => {
  const settlement = (reconciliation: object | null) => ({
    ...sampleSettlement('青禾', '2024-03', 1_500_000),
    reconciliation,
  });
  // Must come back whole, `batch` included. The payable is negative, as 71,060.16 − 75,000 =
  // −3939.84, and has to be accepted.
  const byErp = {
    commission: 71_060.16,
    deductions: 75_000,
    finalPayable: -3939.84,
    source: 'erp_auto_recon',
    reconciledAt: '2024-04-02T00:00:00Z',
    batch: 7,
  };
  // A null list of platforms opens as an empty one. The stored state has no `changes` either, and
  // gets an empty history.
  const brands = [{ ...sampleBrand('青禾'), contactPerson: null, platforms: null }];
  const settlements = [settlement(byErp), settlement(null)];
  fillLedger([]);
  const state = { brands, settlements, activeBrandId: null };
  localStorage.setItem('kiv-brand-store', JSON.stringify({ version: 1, state }));
  const opened = loadLedger();
  expect(opened.settlements.map(({ reconciliation }) => reconciliation)).toEqual([
    byErp,
    undefined,
  ]);
  expect(opened).toMatchObject({ brands: [{ name: '青禾', platforms: [] }], changes: [] });
});

describe('after a crash', () => {
  // JSON leaves out undefined members, so without `savedAt` the text looks like one from before
  // there was a stamp, and `updatedAt` has to tell its age.
  const of = (name: string, savedAt?: number, updatedAt?: string) =>
    JSON.stringify({
      version: 1,
      savedAt,
      state: { brands: [{ id: name, name, updatedAt }], settlements: [], activeBrandId: null },
    });
  /** What a fresh start finds, and has written after its first change. */
  async function startAgain(here: string | null, copy: string | null) {
    // Both places must be filled before the import, because the store reads them as its module
    // loads. `resetModules` makes the import run that module again, as a restart would.
    localStorage.clear();
    if (here) localStorage.setItem('kiv-brand-store', here);
    const { bridge } = stubBridge({ ledger: { read: () => copy, write: () => undefined } });
    vi.resetModules();
    const { BrandLedgerStore: opened } = await import('./store.ts');
    const found = opened.getState().brands.map(({ name }) => name);
    // Any change will do to cause a write; no brand needs to have this id.
    opened.getState().setActiveBrand('x');
    await eventually(() => expect(bridge.ledger.write).toHaveBeenCalled());
    return { found, written: vi.mocked(bridge.ledger.write).mock.calls[0]! };
  }

  // Of two stamped texts the one with the greater `savedAt` wins. A text without a stamp is judged
  // by its brand's date: March 2024 is later than 5 ms after the start of 1970, whereas the very
  // start of 1970 is 0 and so earlier.
  test.each([
    ['the copy is newer', of('旧', 5), of('新', 9), '新'],
    ['local storage is newer', of('新', 9), of('旧', 5), '新'],
    ['the browser lost its storage', null, of('新', 9), '新'],
    ['there is no copy yet', of('新'), null, '新'],
    [
      'an earlier version wrote last',
      of('新', undefined, '2024-03-01T00:00:00Z'),
      of('旧', 5),
      '新',
    ],
    [
      'an earlier version wrote before',
      of('旧', undefined, '1970-01-01T00:00:00Z'),
      of('新', 5),
      '新',
    ],
  ])('%s', async (_case, here, copy, newer) => {
    expect((await startAgain(here, copy)).found).toEqual([newer]);
  });

  test('a copy that cannot be read is put aside, and the clock going back makes nothing older', async () => {
    // About eleven and a half days ahead, as if the clock had been set back since the last save.
    const ahead = Date.now() + 1e9;
    const { found, written } = await startAgain(of('新', ahead), '{"version":2}');
    expect(found).toEqual(['新']);
    // The new stamp is the old one plus 1 and not the present time, which would make the change
    // look older than what it replaces. `true` asks for the unreadable copy to be kept, and
    // undefined means that nobody is signed in.
    expect(written).toEqual([expect.stringContaining(`"savedAt":${ahead + 1}`), true, undefined]);
  });
});

test('a copy that cannot be written is tried again, the newest alone, and the user told once', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  fillLedger([sampleBrand('青禾')]);
  const write = vi.fn<(text: string) => void>().mockImplementation(() => {
    throw new Error('ENOSPC');
  });
  stubBridge({ ledger: { write } });
  ToastStore.setState({ toasts: [] });
  // Three changes without a pause: while one write is under way, a later text just replaces the
  // one that waits.
  for (const id of ['a', 'b', 'c']) ledger().setActiveBrand(id);
  await vi.advanceTimersByTimeAsync(1000);
  expect(ToastStore.getState().toasts).toHaveLength(1);
  // Attempts come ten seconds apart, so three fit into these 21 seconds. The toast has gone by
  // then, and the further failures bring no new one.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(ToastStore.getState().toasts).toEqual([]);
  expect(write).toHaveBeenCalledTimes(3);
  // Drops the failing implementation along with the counted calls, so the next attempt succeeds.
  write.mockReset();
  await vi.advanceTimersByTimeAsync(60_000);
  // A single call in the whole minute: "c" is written, "a" and "b" are skipped, and the retries
  // stop after the success.
  expect(write.mock.calls).toEqual([
    [expect.stringContaining('"activeBrandId":"c"'), false, undefined],
  ]);
});

test('an account has its own ledger, trash, imports and roles; the first takes what was there', async () => {
  const signIn = (email: string) => {
    useAuthStore.setState({ user: null });
    useAuthStore.setState({ user: { name: '', email } });
  };
  // Plays the disk, with one text per account; the key undefined holds what is written while
  // nobody is signed in.
  const files = new Map<string | undefined, string>();
  stubBridge({
    ledger: {
      read: (account?: string) => files.get(account) ?? null,
      write: (text: string, _keepOld?: boolean, account?: string) => void files.set(account, text),
    },
  });
  fillLedger([sampleBrand('青禾')]);
  ledger().setActiveBrand('青禾');
  saveErpConnections([newConnection('甲.csv', { rows: [], dropped: 0 })]);
  signIn('a@kiv.example');
  // What was entered while signed out passes to the first account that signs in.
  await eventually(() => expect(names()).toEqual(['青禾']));
  ledger().addBrand(sampleBrand('北辰'));
  ledger().removeBrand('青禾');
  saveRbacConfig({ ...loadRbacConfig(), currentRole: 'viewer' });
  const all = () => [
    names(),
    loadSoftDeleteTrash().length,
    loadErpConnections().length,
    loadRbacConfig().currentRole,
  ];
  // One brand left, one in the trash, one import, and the changed role.
  const ofA = [['北辰'], 1, 1, 'viewer'];
  expect(all()).toEqual(ofA);

  signIn('b@kiv.example');
  // The second account starts empty and as owner: it gets neither the first one's data nor what
  // that one took over.
  expect(all()).toEqual([[], 0, 0, 'owner']);
  ledger().addBrand(sampleBrand('乙'));
  // Written with a capital, yet the same account: its data is found again and its file has the key
  // in lower case.
  signIn('A@kiv.example');
  await eventually(() => expect(all()).toEqual(ofA));
  await eventually(() => expect(files.get('a@kiv.example')).toContain('北辰'));
  // A text is written for the account that was signed in when it was handed over, so 乙 must not
  // end up in the first one's file.
  expect(files.get('a@kiv.example')).not.toContain('乙');
});
