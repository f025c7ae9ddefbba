/*
 * Runs the two report panels and the functions behind them against a stubbed service and a stubbed
 * bridge. The panel tests press real buttons and read the shown text, while the tables call
 * `checkTorvaReport` and `distillReport` directly, one answer from the service at a time. Each
 * `stubService` call sets the answers for the steps after it, so the order of stubs and presses
 * matters.
 */
import { expect, onTestFinished, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { checkTorvaReport, distillReport } from './api.ts';

const SOLUTION = 'investment-research';
/**
 * `textContent` joins the parts of a row without spaces, hence expected rows such as
 * `07901.HKPPTX07901.HK_TORVA研报.pptx`.
 */
const downloads = () => [...document.querySelectorAll('li')].map((row) => row.textContent);

test('the chosen stock is exported, with one record for each format', async () => {
  // The bridge hands back the name it was given, so the list shows the very name the export asked
  // for.
  stubBridge({ saveDownload: (name) => ({ success: true, name, path: name }) });
  // Who comes in, and into which solution, drops what was chosen before.
  await signIn();
  useSolutionStore.setState({ solutionId: SOLUTION });
  const { setSelectedStock } = WorkspaceNavStore.getState();
  setSelectedStock({ ticker: '07901.HK', name: '译桥服务', market: 'HK' });
  // The store is shared by the tests of this module, so the choice is cleared even if this one
  // fails halfway.
  onTestFinished(() => setSelectedStock(null));
  await openPanel('torva-export', SOLUTION);
  expect(shown()).toContain('已填入当前研究标的：译桥服务（07901.HK）');
  expect(field('市场').value).toBe('HK');

  const sent = stubService();
  // Three exports but two pairs: the second PDF takes the place of the first, so PPTX stays on
  // top.
  for (const button of ['导出 PDF', '导出 PPTX', '导出 PDF']) await pressAndSettle(button);
  expect(sent[0]?.query).toEqual({ format: 'pdf' });
  expect(downloads()).toEqual([
    '07901.HKPPTX07901.HK_TORVA研报.pptx',
    '07901.HKPDF07901.HK_TORVA研报.pdf',
  ]);
  await pressAndSettle('检查研报是否已生成');
  expect(shown()).toContain('已找到 译桥服务 的 TORVA 研报');
  await press('知道了');

  stubService({ '*': refusal(500) });
  // The field turns this into QLSM, which has no records yet. Its failed export therefore shows no
  // 已下载, while the two earlier downloads stay listed.
  await type('股票代码', 'qlsm');
  await pressAndSettle('导出 PDF');
  expect(shown()).toContain('服务器错误 (500)');
  expect(shown()).not.toContain('已下载');
  expect(downloads()).toHaveLength(2);
});

// The bare `<html>` response has status 200 but is not JSON, so it has to read like a lost
// connection.
test.each([
  [refusal(404), '尚无 QLSM 的 TORVA 研报'],
  [refusal(502), '服务器返回 502'],
  [refusal(401), '请重新登录'],
  [new Response('<html>'), '网络错误'],
  [noConnection, '网络错误'],
])('check %# says what is wrong', async (answer, message) => {
  stubService({ '*': answer });
  expect(await checkTorvaReport('QLSM')).toContain(message);
});

test('a report is distilled, comes from the cache the second time, and a failure says why', async () => {
  await openPanel('report-distill', SOLUTION);
  // The panel trims the spaces but leaves the case alone, as the path expected below shows.
  await type('股票代码', ' qlsm ');
  const sent = stubService();
  await pressAndSettle('蒸馏');
  expect(sent[0]?.path).toBe('/api/invest/report/auto-distill/qlsm');
  expect(shown()).toMatch(/QLSM.*目标价 \$\d.*质量\d\d.*启澜半导体所在环节/);
  expect(shown()).not.toMatch(/来自缓存|阶段：/);
  await pressAndSettle('蒸馏');
  // The stage is shown once this module is opened; before that the text must not contain it.
  await press('🔄 周期位置');
  expect(shown()).toMatch(/来自缓存 · \d{4}-\d\d-\d\d.*阶段：上行初期/s);

  // The failure is told in the body, so the number in brackets comes from its `status_code`.
  stubService({ '*': { success: false, detail: '请求过于频繁', status_code: 429 } });
  await pressAndSettle('蒸馏');
  expect(shown()).toContain('蒸馏失败请求过于频繁 (429)');
});

test.each([
  [
    'ticker',
    refusal(404),
    { success: false, error: expect.stringContaining('服务尚未提供这项功能') },
  ],
  ['ticker', new Response('<html>', { status: 502 }), { error: '服务器响应解析失败 (HTTP 502)' }],
  ['ticker', refusal(403, '未开通'), { success: false, detail: '未开通' }],
  ['ticker', refusal(401, 'Expired'), { success: false, error: '请重新登录：Expired' }],
  ['pdf', refusal(401), { success: false, error: '请求失败 (401)，请重新登录' }],
  [
    'pdf',
    { distill: { modules: { risks: ['甲', '乙'] } } },
    { success: true, modules: { risks: '甲\n乙' } },
  ],
  ['pdf', {}, { success: false, error: 'PDF 解析失败' }],
  ['pdf', Response.json({ error: '文件过大' }, { status: 413 }), { error: '文件过大' }],
  ['pdf', noConnection, { success: false, error: '网络连接失败' }],
] as const)('answer %# of a distilling by %s', async (mode, answer, result) => {
  stubService({ '*': answer });
  // `toMatchObject` compares just the fields named in the table, so the defaults that the schema
  // fills in need no mention.
  expect(await distillReport({ mode, source: 'x' })).toMatchObject(result);
});
