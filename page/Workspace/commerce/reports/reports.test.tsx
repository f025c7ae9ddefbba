/*
 * Checks the brand reports, the overview and the charts through what they render, against figures
 * worked out by hand. Each test fills the ledger store first and mounts afterwards, then reads the
 * page as text. The reports are reached as a user would, by pressing their row in the list and
 * going back. Expected commissions follow from sample settlements charged at 4% of gross sales.
 */
import { expect, test } from 'vitest';
import { mount, press, shown, type } from '#page/testing/mount.tsx';
import { BrandLedgerStore } from '../ledger/store.ts';
import { fillLedger, sampleBrand, sampleSettlement } from '../ledger/testing.ts';
import { BrandOverview } from './BrandOverview.tsx';
import { BrandReportCenter } from './BrandReportCenter.tsx';
import { BrandChartsRow } from './charts.tsx';

const theirs = (finalPayable: number, deductions = 0) => ({
  reconciliation: { finalPayable, deductions, source: '', reconciledAt: '' },
});

/** The rows of a report, or all its text where it has none. */
async function report(name: string): Promise<string[]> {
  // Matches the start of the button's text, because a row holds the report's description as well
  // as its name.
  await press(
    [...document.querySelectorAll('button')]
      .map((one) => one.textContent)
      .find((text) => text.startsWith(name))!,
  );
  // Joins the cells with bars. A cell without text, such as a progress bar, leaves two bars in a
  // row.
  const rows = [...document.querySelectorAll('tbody tr')].map((row) =>
    [...row.children].map((cell) => cell.textContent).join('|'),
  );
  // Rows and text must both be read before going back, since that removes the report from the
  // page.
  const text = shown().replace(`${name}← 报表列表`, '');
  await press('← 报表列表');
  return rows.length > 0 ? rows : [text];
}

/**
 * One paid brand month, one month with two settlements, a paused brand, a brand with nothing, and
 * a settlement whose brand isn't in the ledger.
 */
function fill() {
  fillLedger(
    [sampleBrand('青禾'), sampleBrand('北辰', { status: 'paused' }), sampleBrand('山野')],
    [
      sampleSettlement('青禾', '2024-02', 100_000, { status: 'paid', ...theirs(3999.99) }),
      sampleSettlement('青禾', '2024-03', 20_000, theirs(799.98)),
      sampleSettlement('青禾', '2024-03', 5000),
      sampleSettlement('北辰', '2024-03', 50_000, { status: 'invoiced', ...theirs(2500, 3234.5) }),
      sampleSettlement('已删除', '2024-03', 25_000, { status: 'confirmed', ...theirs(900) }),
    ],
  );
}

test('the five reports, worked out by hand', async () => {
  fill();
  await mount(<BrandReportCenter />);
  // March of 青禾 is 4% of 20,000 and of 5,000: 800 + 200 = 1,000. The settlement without a brand
  // gets no row.
  expect(await report('品牌利润月报')).toEqual([
    '青禾|¥1,000|¥4,000|¥5,000',
    '北辰|¥2,000|-|¥2,000',
    '山野|-|-|¥0',
  ]);
  // Here the settlement without a brand does count, as the confirmed ¥1,000. Of 8,000 in all,
  // 1,000 is 12.5%, shown as 13%.
  expect(await report('佣金账龄分析')).toEqual([
    '草稿（未确认）¥1,0002 笔 · 13%已确认（待开票）¥1,0001 笔 · 13%已开票（待收款）¥2,0001 笔 · 25%已收款¥4,0001 笔 · 50%',
  ]);
  // 北辰 earned 2,000 and lost 3,234.5 to deductions, so it ends below the brand that has no
  // settlements at all.
  expect(await report('品牌盈亏排行')).toEqual([
    '1|青禾|2 个月 · GMV ¥125,000||¥5,000',
    '2|山野|0 个月 · GMV ¥0||¥0',
    '3|北辰|1 个月 · GMV ¥50,000||¥-1,235',
  ]);
  expect(await report('结算进度总览')).toEqual([
    '青禾|1/3 笔已收款||33%',
    '北辰|0/1 笔已收款||0%',
    '山野|0/0 笔已收款||0%',
  ]);
  // The last line is 800 against 799.98: two cents count although both sides read ¥800. February,
  // one cent off, is left out, and so is the unanswered 200 of March, which would only widen the
  // gap.
  expect(await report('对账差异汇总')).toEqual([
    '2024-03|北辰|¥2,000|¥2,500|¥-500',
    '2024-03|未知|¥1,000|¥900|+¥100',
    '2024-03|青禾|¥800|¥800|+¥0',
  ]);
});

test('a difference that a later correction of its month settled is no difference any more', async () => {
  // Gross sales of the month and its corrections at 4%, each with what the brand owner pays for it
  const months: [string, ...[gmv: number, pays?: number][]][] = [
    ['2024-01', [10_000, 360], [-1000]],
    ['2024-02', [10_000, 360], [-1000, 0]],
    ['2024-03', [10_000, 300], [-1000]],
    ['2024-04', [10_000, 360], [-3000]],
    ['2024-05', [10_000, 400], [-1000]],
    ['2024-06', [10_000, 360], [5000]],
    ['2024-07', [10_000], [-1000, 0]],
    // A cent, and new business that nobody has reconciled yet
    ['2024-08', [100_000, 4000.01], [50_000]],
    ['2024-09', [10_000, 360], [5000], [-1000]],
    // Corrected too far, and back
    ['2024-10', [200_000, 10_000], [125_000], [-75_000]],
  ];
  fillLedger(
    [sampleBrand('青禾')],
    months.flatMap(([month, ...settled]) =>
      settled.map(([gmv, pays]) =>
        sampleSettlement('青禾', month, gmv, pays === undefined ? {} : theirs(pays)),
      ),
    ),
  );
  await mount(<BrandReportCenter />);
  // In April 400 stands against 360; the correction of -120 would leave 280, which is further off,
  // so it is ignored. October starts at 8,000 against 10,000: neither +5,000 nor -3,000 helps
  // alone, but together they match exactly.
  expect(await report('对账差异汇总')).toEqual([
    '2024-03|青禾|¥360|¥300|+¥60',
    '2024-04|青禾|¥400|¥360|+¥40',
    '2024-06|青禾|¥400|¥360|+¥40',
    '2024-07|青禾|¥-40|¥0|¥-40',
  ]);
});

test('the overview follows the chosen brand, which the ledger shares', async () => {
  fill();
  await mount(<BrandOverview />);
  // Two of three brands are active. Owed is 800 + 200 + 2,000 + 1,000 = 4,000, drafts included.
  expect(shown()).toMatch(/管理品牌2\/3.*¥20\.0万.*应收佣金¥4,000.*已收佣金¥4,000/);
  await type('品牌', '北辰');
  expect(shown()).toMatch(/北辰 经营概览.*状态已暂停.*¥5\.0万.*应收佣金¥2,000.*已收佣金¥0/);
  expect(BrandLedgerStore.getState().activeBrandId).toBe('北辰');
});

test('of thirteen months the newest twelve count', async () => {
  const months = [
    '2023-12',
    ...Array.from({ length: 12 }, (_, at) => `2024-${`${at + 1}`.padStart(2, '0')}`),
  ];
  fillLedger(
    [sampleBrand('青禾')],
    months.map((month) => sampleSettlement('青禾', month, 100)),
  );
  await mount(
    <>
      <BrandChartsRow />
      <BrandReportCenter />
    </>,
  );
  expect(document.querySelector('figure')?.getAttribute('aria-label')).toContain(
    '2024-01 至 2024-12',
  );
  // Each month earns 4% of 100. Twelve of them make 48; the thirteenth would have made it 52.
  expect(await report('品牌利润月报')).toEqual([`青禾|${'¥4|'.repeat(12)}¥48`]);
});

test('a month of refunds counts in its month, and takes no share of what is owed', async () => {
  const months = [
    sampleSettlement('青禾', '2024-03', 5000, { status: 'paid' }),
    sampleSettlement('青禾', '2024-04', -1000),
  ];
  fillLedger([sampleBrand('青禾')], months);
  await mount(<BrandReportCenter />);
  expect(await report('品牌利润月报')).toEqual(['青禾|¥-40|¥200|¥160']);
  // The refund of ¥-40 takes 0%, and the paid 200 is the whole.
  expect((await report('佣金账龄分析'))[0]).toMatch(/¥-401 笔 · 0%.*¥2001 笔 · 100%/);
});

test('an empty ledger shows only the list of reports, each of them empty', async () => {
  fillLedger([]);
  await mount(
    <>
      <BrandOverview />
      <BrandChartsRow />
      <BrandReportCenter />
    </>,
  );
  // The anchors prove that overview and charts add no text of their own.
  expect(shown()).toMatch(/^报表中心.*请先在「品牌台账」中添加品牌和结算数据$/);
  for (const name of ['品牌利润月报', '佣金账龄分析', '品牌盈亏排行', '结算进度总览']) {
    expect((await report(name))[0]).toContain('暂无数据');
  }
  expect(await report('对账差异汇总')).toEqual(['没有对账差异，一切匹配']);
});
