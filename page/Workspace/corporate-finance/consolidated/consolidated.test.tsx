/*
 * Drives the consolidation panel through its visible labels against a stubbed service, from
 * creating a project to reading the downloaded files. The long first test follows one group in
 * order, each step building on the last; the others cover refusals, stale statements, finalised
 * projects and currencies. Two tests call the body builder and the amount formatter directly,
 * without opening the panel.
 */
import { expect, test, vi } from 'vitest';
import type { XlsxPayload } from '#bridge/records/documents.ts';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { fill, pressRow, recordDownloads, rows } from '../shared/testing.ts';
import { blankProject, projectBody } from './forms/bodies.ts';
import { formatStatementAmount } from './report/statement-lines.ts';

const BASE = '/api/finance/consolidated';
const open = () => openPanel('consolidated', 'finance-tax-service');

/**
 * The same label is pressed twice: first it opens the form, then it submits it.
 */
async function addEntity(fields: Record<string, string>) {
  await press('添加主体');
  await fill(fields);
  await pressAndSettle('添加主体');
}

test('a group goes from a new project to statements that balance, and to their download', async () => {
  const downloads = recordDownloads();
  await open();
  await press('新建项目');
  // Submitting the untouched form must be refused with a message, and the form must stay open for
  // the entries that follow.
  await pressAndSettle('创建项目');
  expect(shown()).toContain('项目名称和集团名称不能为空');
  await fill({
    '项目名称 *': '六月合并',
    '集团名称 *': '青禾/集团',
    报告年度: '2024',
    '报告月份（可选）': '6',
  });
  await pressAndSettle('创建项目');
  expect(shown()).toContain('青禾/集团 · 2024年6月');

  await addEntity({
    '主体名称 *': '青禾',
    '主体代码 *': 'P',
    主体类型: 'parent',
    总资产: '10,000',
    总负债: '4,000',
    股东权益: '6,000',
    净利润: '500',
  });
  // Entries are taken as people write them: 3,000万元 is 3000, and the bracketed （100） is a loss of
  // 100, as the members sheet shows further down.
  await addEntity({
    '主体名称 *': '青禾物流',
    '主体代码 *': 'S',
    '持股比例（%） *': '80',
    总资产: '3,000万元',
    总负债: '2000',
    股东权益: '1000',
    净利润: '（100）',
  });
  expect(rows()).toEqual(['青禾P母公司-', '青禾物流S子公司80%']);

  await pressAndSettle('触发合并计算');
  await press('查看合并报表');
  expect(rows()).toContain('资产总计Total Assets¥121,200,000');
  expect(rows().at(-1)).toMatch(/^负债和所有者权益总计.*¥121,200,000$/);
  await press('合并利润表');
  // The minority holds the remaining 20%, and 20% of a loss of 100万元 is -20万元, hence ¥-200,000.
  expect(rows().at(-1)).toMatch(/^少数股东损益.*¥-200,000$/);
  // A line of the balance sheet must be gone once the income statement is chosen.
  expect(shown()).not.toContain('负债合计');

  await press('下载 Excel');
  await eventually(() => expect(shown()).toContain('已保存到 /导出/报表.xlsx'));
  const [{ fileName, data }] = vi.mocked(globalThis.zideverBridge!.localApp.docgen).mock.calls[0]!;
  expect(fileName).toBe('青禾/集团_合并报表_2024年6月');
  const [balance, income, members] = (data as XlsxPayload).sheets;
  expect(balance!.headers?.map((head) => head.text)).toEqual(['项目', '金额（CNY）']);
  expect(balance!.rows).toContainEqual(['资产总计', 121_200_000]);
  // 500万元 less the subsidiary's loss of 100万元 is 400万元, which the sheet holds as a number in yuan.
  expect(income!.rows).toContainEqual(['净利润', 4_000_000]);
  expect(income!.rows!.at(-1)).toEqual([expect.stringContaining('未抵销'), null]);
  // The members sheet keeps the figures as they were entered, 3000 and not 30,000,000, unlike the
  // statement sheets.
  expect(members!.rows![1]).toEqual(['青禾物流', 'S', '子公司', 80, 3000, 2000, 1000, 0, -100]);

  await press('下载 JSON');
  await eventually(() => expect(downloads).toHaveLength(1));
  // The slash in the group's name must not reach the name of this file, though the Excel request
  // above still carries it.
  expect(downloads[0]!.name).toMatch(/^青禾[^/]*集团_合并报表_2024年6月\.json$/);
  // `period_month` is not a field of the project schema, so finding it here shows that the
  // download uses the record as received.
  expect(JSON.parse(downloads[0]!.text)).toMatchObject({
    project: { status: 'computed', period_month: 6, consolidated_pl: { net_profit: 4_000_000 } },
    entities: [{ balance_sheet: { total_assets: 10_000 } }, { entity_code: 'S' }],
  });

  await press('← 项目详情');
  await pressAndSettle('删除青禾物流');
  expect(shown()).toContain('合并主体（1）');
  expect(shown()).toContain('请重新计算');
  await press('查看合并报表');
  // One entity is left in the project, but the statements were computed from two, and the report
  // must go on saying so.
  expect(shown()).toMatch(/请重新计算.*合并主体数2家合并总资产¥121,200,000/);
  await press('下载 JSON');
  await eventually(() => expect(downloads).toHaveLength(2));
  expect(downloads[1]!.name).toContain('待重新计算');
  // The deleted S is still listed, because the file describes the members behind its figures, and
  // the warning travels with them.
  expect(JSON.parse(downloads[1]!.text)).toMatchObject({
    warning: expect.stringContaining('请重新计算'),
    entities: [{ entity_code: 'P' }, { entity_code: 'S' }],
  });
  await press('← 项目详情');

  await pressAndSettle('← 项目列表');
  await pressRow('六月合并');
  await press('查看合并报表');
  // Going to the list and back must not make the old statements look current.
  expect(shown()).toMatch(/请重新计算.*合并总资产¥121,200,000/);
  await press('← 项目详情');

  await pressAndSettle('← 项目列表');
  await press('删除六月合并');
  await pressAndSettle('删除项目');
  expect(shown()).not.toContain('六月合并');
});

test('refusals show their reason and lose nothing', async () => {
  await open();
  await pressRow('远川');
  const before = rows();
  stubService({
    [`DELETE ${BASE}/*`]: refusal(409, '项目已锁定'),
    [`POST ${BASE}/*`]: refusal(500),
  });
  await pressAndSettle('删除远川控股集团有限公司');
  await pressAndSettle('触发合并计算');
  // Both failures stay visible together: the failed run's number and the reason for the refused
  // deletion.
  expect(shown()).toMatch(/错误 500.*项目已锁定/);
  expect(rows()).toEqual(before);

  stubService({ '*/compute': refusal(409, 'Period is closed') });
  await pressAndSettle('触发合并计算');
  expect(shown()).toContain('请求失败：Period is closed');

  // The answer has no statements and the list is empty, so the fallback finds nothing and the run
  // must count as failed.
  stubService({ '*/compute': {}, [`GET ${BASE}`]: [] });
  await pressAndSettle('触发合并计算');
  expect(shown()).toMatch(/远川控股集团 · .*服务未返回合并报表/);
  expect(shown()).not.toContain('合并计算完成');

  // The statements that the answer leaves out are in the list.
  stubService({ '*/compute': new Response('ok') });
  await pressAndSettle('触发合并计算');
  expect(shown()).toContain('合并计算完成');

  stubService();
  await addEntity({ '主体名称 *': '新公司', '主体代码 *': 'N', '持股比例（%） *': '' });
  expect(shown()).toContain('请填写持股比例');
  await type('持股比例（%） *', '120');
  await pressAndSettle('添加主体');
  // A percentage of 120 is refused, and the name typed before must still be in the field.
  expect(shown()).toContain('持股比例应在');
  expect(field('主体名称 *').value).toBe('新公司');

  // The answer is held back so that the button can be pressed again while the first request is
  // pending; only one request may go out.
  const answer = deferred();
  const sent = stubService({ [`POST ${BASE}/*`]: answer.promise });
  await type('持股比例（%） *', '60');
  await press('添加主体');
  await eventually(() => expect(shown()).toContain('添加中…'));
  await press('添加中…');
  expect(sent).toHaveLength(1);
  answer.resolve({});
  await settled();
});

test('statements of a draft are older than its entities, whoever has changed them', async () => {
  const consolidated_bs = { total_assets: 100 };
  stubService({
    [`GET ${BASE}`]: [{ id: 'a', name: '甲', status: 'draft', consolidated_bs }],
    [`GET ${BASE}/a/entities`]: [{ id: 'e', entity_name: '乙' }],
    [`DELETE ${BASE}/a/entities/e`]: {},
    [`POST ${BASE}/a/compute`]: { id: 'a', name: '甲', status: 'draft', consolidated_bs },
  });
  await open();
  await pressRow('甲');
  expect(shown()).toMatch(/草稿.*报表仍是上次计算的结果，请重新计算/);
  await pressAndSettle('触发合并计算');
  expect(shown(), 'a service may leave the status').not.toContain('请重新计算');
  // Reopening takes the record from the list, which is no longer the object that the run returned,
  // so the draft counts as old again.
  await pressAndSettle('← 项目列表');
  await pressRow('甲');
  await pressAndSettle('删除乙');
  await press('查看合并报表');
  expect(shown(), 'nobody knows which they had').toContain('合并主体数—');
});

// The status alone would not mark these statements as stale; the deletion has to.
test('a finalised project keeps its status until the service gives it another', async () => {
  stubService({
    [`GET ${BASE}`]: [{ id: 'a', name: '甲', status: 'finalized', consolidated_bs: {} }],
    [`GET ${BASE}/a/entities`]: [{ id: 'e', entity_name: '乙' }],
    [`DELETE ${BASE}/a/entities/e`]: {},
  });
  await open();
  await pressRow('甲');
  await pressAndSettle('删除乙');
  expect(shown()).toMatch(/已定稿.*请重新计算/);
});

// A null month is what makes the label read 2023年度 instead of naming a month.
test('a project without a month is annual, and one without a year is refused', () => {
  const project = { ...blankProject(), name: '甲', group_name: '乙', period_year: 2023 };
  expect(projectBody(project)).toMatchObject({ period_month: null, period_label: '2023年度' });
  expect(() => projectBody({ ...project, period_year: '' })).toThrow('报告年度');
});

test.each([
  [1_234_567.8, '¥1,234,568'],
  [-1234.5, '¥-1,235'],
  [-0.2, '¥0'],
  ['', '¥0'],
  ['不适用', '不适用'],
  [null, '—'],
  [{}, '—'],
])('the amount %j shows as %s', (amount, text) => {
  // Halves round away from zero, so -1234.5 gives -1,235, and -0.2 loses its sign. Empty text
  // counts as zero, while null and objects show a dash.
  expect(formatStatementAmount(amount, 'CNY')).toBe(text);
});

test('statements in another currency are converted, and carry its sign', async () => {
  await open();
  await press('新建项目');
  await fill({ '项目名称 *': '美元合并', '集团名称 *': '青禾', 报表货币: 'USD' });
  await pressAndSettle('创建项目');
  await addEntity({ '主体名称 *': '青禾', '主体代码 *': 'P', 总资产: '72', 股东权益: '72' });
  await pressAndSettle('触发合并计算');
  await press('查看合并报表');
  // 72万元 is 720,000 yuan, which comes to US$100,000 at 7.2 yuan to the dollar.
  expect(shown()).toContain('合并总资产US$100,000');
  expect(rows()).toContain('资产总计Total AssetsUS$100,000');
  expect(shown()).not.toContain('¥');
});

test('a statement that nothing converted is in yuan, and a rate is no amount', async () => {
  const project = {
    id: 'a',
    name: '甲',
    reporting_currency: 'USD',
    consolidated_bs: { total_assets: 168 },
    consolidated_pl: { net_profit: 25, exchange_rate: 7.1234 },
  };
  stubService({ [`GET ${BASE}`]: [project], [`GET ${BASE}/a/entities`]: [] });
  await open();
  await pressRow('甲');
  await press('查看合并报表');
  // Only the income statement carries an exchange rate, so its 25 is in dollars while the balance
  // sheet's 168 stays in yuan.
  expect(shown()).toContain('合并总资产¥168合并净利润US$25');
  expect(rows()).toEqual(['资产总计Total Assets¥168']);
  await press('合并利润表');
  // The rate keeps its four decimals and gets no currency sign; formatted as an amount it would
  // read 7.
  expect(rows()).toContain('折算汇率Exchange Rate7.1234');
});
