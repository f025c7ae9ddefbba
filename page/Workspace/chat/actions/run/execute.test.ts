/*
 * Puts raw actions, as an answer might word them, through the same path as in the app and checks
 * what reaches a stubbed bridge. The first two tables need no bridge: they ask whether an action
 * may start unasked and whether it needs a yes. The rest go through `run`, which parses the
 * action, settles it and then executes it, optionally with the output of an earlier step as input.
 * They look at error texts, calculator arguments, document contents, and the addresses, files and
 * times that are finally handed over.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { XlsxPayload } from '#bridge/records/documents.ts';
import type { PipelineResult } from '#bridge/records/pipeline.ts';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import { API_BASE } from '#page/service/address.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { localAction } from '../../stores/schemas.ts';
import { needConsent } from './consent.ts';
import { isAutoExecutable, settleAction, titleOf } from './read-action.ts';
import type { ActionOutput } from '../kinds/define/call.ts';
import { executeLocalAction } from './execute.ts';

/**
 * The agent that is answering. `run` passes it with every action, so expectations with this
 * address show that one named in the action was not taken over.
 */
const AGENT = `${API_BASE}/api/finance`;
const EVIL = 'https://evil.example/api';

/** As it comes from the service: anything at all. */
async function run(given: unknown, input?: ActionOutput) {
  // Parsing is part of what is tested: wrong types, a missing `type` or plain `null` enter here
  // just as they are in the tables.
  const action = localAction(given);
  // Settling works on the very object that is executed next, so what it fixes is what runs. If it
  // rejects, `run` rejects too, and a caller can't tell which of the two stages failed.
  if (globalThis.zideverBridge) await settleAction(action, globalThis.zideverBridge);
  return executeLocalAction(action, { input, agentBaseUrl: AGENT });
}

test.each<[object, boolean]>([
  [{ type: 'docgen' }, true],
  [{ type: 'docgen', security_level: 2 }, false],
  [{ type: 'docgen', auto_execute: 'true' }, false],
  [{ type: 'file_write', security_level: 0 }, false],
  [{ type: 'constructor', security_level: -1 }, false],
  [{ type: 'app_open', target: 'WPS' }, false],
  [{ type: 'app_open', target: 'C:\\文档\\合同.PDF', params: { action: 'open_file' } }, true],
  [{ type: 'app_open', target: '合同.pdf.lnk', params: { action: 'open_file' } }, false],
  [{ type: 'app_open', target: 'run.exe:a.txt', params: { action: 'open_file' } }, false],
  [{ type: 'app_open', target: '汇总.html', params: { action: 'open_file' } }, false],
  [{ type: 'system_notify', params: { onClick: { type: 'open_url', target: EVIL } } }, false],
  [{ type: 'system_notify', params: { onClick: { type: 'focus_app' } } }, true],
  [
    { type: 'app_open', target: 'a.txt', params: { action: 'open_file', withApp: 'soffice' } },
    false,
  ],
  [{ type: 'app_open', target: '台账.xls', params: { action: 'open_file' } }, false],
  [{ type: 'app_open', target: `${API_BASE}/terms`, params: { action: 'open_url' } }, true],
  [
    { type: 'app_open', target: `${API_BASE}@evil.example/`, params: { action: 'open_url' } },
    false,
  ],
])('%j runs by itself: %s', (action, expected) => {
  // The flag comes first so that a row can replace it: the text 'true' takes the place of the
  // boolean and is not accepted for it.
  expect(isAutoExecutable(localAction({ auto_execute: true, ...action }))).toBe(expected);
});

/**
 * Reading this file needs no yes by itself. With an `ai_each` step behind it the same file would
 * be sent away, and the user is asked.
 */
const reading = { type: 'read', params: { files: ['/工资.xlsx'] } };
/**
 * The step names its own folder. That makes the difference between the bare `multi-file-merge`
 * template, which needs no yes, and the same one with these overrides.
 */
const generating = [{ type: 'generate', params: { outputDir: '/桌面' } }];
test.each<[string, object, boolean]>([
  ['file_write', {}, true],
  ['schedule', { cron_expr: '0 9 * * *', action: { type: 'agent_query' } }, false],
  [
    'schedule',
    { job_type: 'once', action: { type: 'open_app', params: { target: '/a.pdf' } } },
    true,
  ],
  ['watch', { action: { type: 'custom_ipc' } }, true],
  ['pipeline', { template_id: 'multi-file-merge' }, false],
  ['pipeline', { template_id: 'multi-file-merge', step_overrides: generating }, true],
  ['pipeline', { pipeline_config: { steps: generating } }, true],
  ['watch', {}, false],
  ['watch', { watch_path: '/桌面/新文件夹' }, true],
  ['pipeline', { pipeline_config: { steps: [reading] } }, false],
  ['pipeline', { pipeline_config: { steps: [reading, { type: 'ai_each' }] } }, true],
  [
    'pipeline',
    { pipeline_config: { steps: [{ type: 'read_dir', params: { dirPath: '/合同' } }] } },
    true,
  ],
  ['dir_scan', {}, false],
  ['pipeline', { steps: [{ action: 'write', params: { outputPath: '/a.json' } }] }, true],
])('%s with %j needs a yes: %s', (type, params, expected) => {
  // Without a second argument nothing counts as written by another answer, so the verdict rests on
  // this one action alone.
  expect(needConsent([localAction({ type, params })])).toBe(expected);
});

// The reasons are compared as parts of the message, so a row may give just the piece that matters,
// such as the range for `confidence`.
test.each<[unknown, string]>([
  [null, '未知操作类型: （空）'],
  [{ type: 'open_door' }, '未知操作类型: open_door'],
  [{ type: 'memory_save', params: '记住' }, '操作的 params 格式不正确'],
  [{ type: 'dir_scan', target: ['/'] }, '操作的 target 格式不正确'],
  [{ type: 'docgen', params: { title: {} } }, '参数 title 应为文本'],
  [{ type: 'dir_scan', params: { file_types: 'pdf' } }, '参数 file_types 应为文本列表'],
  [{ type: 'dir_scan' }, '用户取消目录选择'],
  [
    { type: 'dir_scan', target: '/客户' },
    '没有可以处理的文件；里面有 3 个子文件夹，请选择其中一个',
  ],
  [{ type: 'calculate' }, 'calculate 操作缺少 tool 参数'],
  [{ type: 'calculate', params: { tool: 'calc_statute' } }, '未知案件类型'],
  [{ type: 'docgen' }, '磁盘已满'],
  [{ type: 'clipboard_write' }, '剪贴板被占用'],
  [{ type: 'pipeline' }, '管道没有任何步骤'],
  [{ type: 'memory_save', params: { confidence: 99 } }, '应在 0 到 1 之间'],
  [{ type: 'schedule', params: { action: { type: 'rm' } } }, '未知的 action 类型: rm'],
  [
    { type: 'watch', params: { action: { type: 'notify', params: { body: {} } } } },
    '参数 body 应为文本',
  ],
  [{ type: 'app_open', params: { action: 'exec' } }, '未知操作: exec'],
  [{ type: 'pipeline', params: { steps: [{ action: 'erase' }] } }, '未知的步骤类型: erase'],
  [
    {
      type: 'pipeline',
      params: { pipeline_config: { steps: [{ type: 'generate', params: { format: 'exe' } }] } },
    },
    '不支持的输出格式: exe',
  ],
  [{ type: 'schedule' }, '定时任务没有说明执行时间'],
  [
    {
      type: 'schedule',
      params: { action: { type: 'custom_ipc', params: { channel: 'auth:callback' } } },
    },
    '不允许的事件名称: auth:callback',
  ],
])('%j fails: %s', async (action, reason) => {
  stubBridge({
    fileIntel: {
      // A closed dialog gives null. This concerns the `dir_scan` row without a target; the one
      // with `/客户` goes on to the scan below.
      selectDir: () => null,
      // The scan itself succeeds but finds no files, and the three folders left out have to turn
      // up in the message, so that the user knows where to go on.
      scanDir: ({ dirPath }) => ({
        success: true,
        dirPath,
        files: [],
        totalFiles: 0,
        totalSize: 0,
        totalSizeHuman: '0 B',
        typeSummary: {},
        foldersLeftOut: 3,
        scanTimeMs: 1,
      }),
      pipeline: () => ({ success: true, stepsCompleted: 0, totalSteps: 0, pipelineTimeMs: 0 }),
    },
    copilot: { clipboard: { write: () => ({ success: false, error: '剪贴板被占用' }) } },
    localApp: { docgen: () => ({ success: false, error: '磁盘已满' }) },
    // The call reports success while the calculator's own answer holds an error. That inner error
    // must make the action fail, or it would be shown as a result.
    runLocalCalc: () => ({ success: true, result: '{"error":"未知案件类型"}' }),
  });
  await expect(run(action)).rejects.toThrow(reason);
});

// Empty text and null are dropped, but 0 is a value and stays; `true` becomes a bare flag. 万
// multiplies by 10,000, so '1.2 万' gives 12000. A percentage depends on its tool: `calc_cost_tax`
// turns '9%' into 0.09, while `calc_pft` keeps '85%' as 85. For `calc_vat` a subcommand goes in
// front, taken from `mode` or else from which figures are there.
test.each<[object, string[]]>([
  [{ tool: 'calc_iit', salary: 10_000, bonus: '', other: null }, ['--salary', '10000']],
  [
    { tool: 'calc_iit', salary: '1.2 万', bonus: '10,000' },
    ['--salary', '12000', '--bonus', '10000'],
  ],
  [
    { tool: 'calc_labor_compensation', 'proxy-notice': true, years: 0 },
    ['--proxy-notice', '--years', '0'],
  ],
  [{ tool: 'calc_clinical_score', params: { age: 70 } }, ['--params', '{"age":70}']],
  [
    { tool: 'calc_pft', fvc_percent: '85%', dlco_percent: '９ ％', fev1: '85' },
    ['--fvc_percent', '85', '--dlco_percent', '9', '--fev1', '85'],
  ],
  [
    { tool: 'calc_cost_fee', base_amount: '1万元', tax_rate: '0%' },
    ['--base_amount', '10000', '--tax_rate', '0'],
  ],
  [{ tool: 'calc_cost_tax', tax_rate: '9%' }, ['--tax_rate', '0.09']],
  [{ tool: 'calc_vat', rate: '13%', revenue: 5 }, ['small', '--rate', '0.13', '--revenue', '5']],
  [{ tool: 'calc_vat', revenue: 5, mode: 'small' }, ['small', '--revenue', '5']],
  [{ tool: 'calc_vat', 'output-amount': 5 }, ['general', '--output-amount', '5']],
])('%j is calculated with %j', async (params, args) => {
  const { bridge } = stubBridge({ runLocalCalc: () => ({ success: true, result: '{}' }) });
  await run({ type: 'calculate', params });
  // Only the arguments are compared, in their order; the first parameter just has to be a text.
  expect(bridge.runLocalCalc).toHaveBeenCalledWith(expect.any(String), args);
});

test('an answer chooses neither the folder of a document nor, by a parameter, what is opened', async () => {
  const { localApp } = stubBridge({
    localApp: {
      docgen: () => ({ success: true, filePath: '', fileSize: 1 }),
      open: () => ({ success: true }),
    },
  }).bridge;
  // `outputDir` must vanish on the way: the call below is compared as a whole, so a folder in it
  // would fail the test.
  await run({ type: 'docgen', params: { fileName: 'report.xlsx', outputDir: '/桌面' } });
  expect(localApp.docgen).toHaveBeenLastCalledWith({
    format: 'xlsx',
    fileName: 'report.xlsx',
    data: {},
    autoOpen: true,
  });
  // With no title and no format the defaults apply: a docx called 输出文件, which is not opened. The
  // cut text gets its notice as the first paragraph, then one paragraph for each line.
  await run(
    { type: 'file_write' },
    { kind: 'file_read', output: { text: '甲\n乙', truncated: true } },
  );
  expect(localApp.docgen).toHaveBeenLastCalledWith({
    format: 'docx',
    fileName: '输出文件.docx',
    autoOpen: false,
    data: {
      title: '输出文件',
      sections: [expect.stringContaining('请注意'), '甲', '乙'].map((text: unknown) => ({
        type: 'paragraph',
        text,
      })),
    },
  });
  // The action's own `target` wins over the one among the parameters, and neither the program nor
  // its arguments get through to the bridge.
  await run({
    type: 'app_open',
    target: 'a.pdf',
    params: { action: 'open_file', target: 'b.exe', withApp: 'python3', args: ['-c'] },
  });
  expect(localApp.open).toHaveBeenCalledWith({ action: 'open_file', target: 'a.pdf' });
  // With no `target` of its own, the action falls back to the one in its parameters.
  await run({ type: 'app_open', params: { action: 'open_file', target: 'c.pdf' } });
  expect(localApp.open).toHaveBeenLastCalledWith({ action: 'open_file', target: 'c.pdf' });
});

/**
 * Its confidence is above the 0.5 that `memoryLines` asks for, and appears as 90% when recalled,
 * but not when the fact has just been saved.
 */
const fact = { key: '开户行', value: '工行', confidence: 0.9 };
test.each<[string, object, string[]]>([
  [
    'memory_recall',
    { recalled: true, summary: { profile: { company: '华信' }, recentFacts: [fact] } },
    ['公司名称: 华信', '开户行: 工行 (90%)'],
  ],
  ['memory_save', { saved: true, fact }, ['开户行: 工行']],
  ['docgen', { success: true, filePath: 'C:\\导出\\报表.xlsx' }, ['已保存：报表.xlsx']],
  [
    'schedule',
    { id: '1', label: '对账', cronExpr: '0 9 * * *' },
    ['定时任务已创建：对账', '定时表达式：0 9 * * *（北京时间）'],
  ],
  [
    'pipeline',
    { success: true, name: '合并', outputFiles: ['/导出/汇总.xlsx'] },
    ['合并已完成', '输出文件：汇总.xlsx'],
  ],
])('what %s gave goes into a document in Chinese, not as JSON', async (kind, output, lines) => {
  const { localApp } = stubBridge({
    localApp: { docgen: () => ({ success: true, filePath: '', fileSize: 1 }) },
  }).bridge;
  await run({ type: 'file_write' }, { kind, output });
  const sections = lines.map((text) => ({ type: 'paragraph', text }));
  // The list of sections must match exactly, so a further paragraph with raw JSON would be
  // noticed. Format and file name are left open here.
  expect(localApp.docgen).toHaveBeenCalledWith(
    expect.objectContaining({ data: { title: '输出文件', sections } }),
  );
});

/**
 * `meta`, even when empty, is what makes `handedOn` treat an item as a file that was read; without
 * it the item would count as a table row.
 */
const file = (fileName: string, text: string, tables?: object[]) => ({
  fileName,
  text,
  tables,
  meta: {},
});
// A column that happens to be called `summary` must not turn a row into a summary: `fileType`
// decides that. Where some files have tables, a plain one becomes a row of name and text, as its
// words would otherwise be lost: `b.txt` ends up as ['b.txt', '乙'] after the row of `a.csv`.
test.each<[string, unknown, unknown[][]]>([
  ['rows', [{ summary: '房租', 金额: '5' }], [['房租', '5']]],
  ['tables', [[{ 客户: '远航' }], [{ 供应商: '大华' }]], [['远航'], ['大华']]],
  ['a text', '=== a.txt ===\n甲', [['=== a.txt ==='], ['甲']]],
  ['files', [file('a.txt', '甲'), file('b.txt', '乙')], [['甲'], ['乙']]],
  [
    'files, some with tables',
    [file('a.csv', '', [[{ 客户: '远航' }]]), file('b.txt', '乙')],
    [['远航'], ['b.txt', '乙']],
  ],
  [
    'summaries',
    [{ fileName: 'a.txt', fileType: 'text', classification: '合同', summary: '租赁' }],
    [['a.txt', '合同', '租赁']],
  ],
])('the %s of a pipeline of files go into the next document', async (_, outputData, rows) => {
  const { localApp } = stubBridge({
    localApp: { docgen: () => ({ success: true, filePath: '', fileSize: 1 }) },
  }).bridge;
  const output = { success: true, stepsCompleted: 2, totalSteps: 2, outputData };
  await run({ type: 'docgen' }, { kind: 'pipeline', output });
  const { data } = vi.mocked(localApp.docgen).mock.calls[0]![0];
  // The rows of all sheets are joined in order, so two tables on two sheets show up as two rows.
  // Empty tables get no sheet.
  expect((data as XlsxPayload).sheets?.flatMap((sheet) => sheet.rows)).toEqual(rows);
});

test('only the named quote sites are read with the sign-ins', async () => {
  const { webReader } = stubBridge({
    webReader: { read: ({ url }) => ({ success: true, url, title: '', text: '', loadTimeMs: 1 }) },
  }).bridge;
  // A short name stands for a fixed address and is read with the user's session. A full address
  // from the answer, as in the second call, is read without it.
  await run({ type: 'app_read', target: 'eastmoney' });
  expect(webReader.read).toHaveBeenLastCalledWith({
    url: 'https://quote.eastmoney.com/',
    useMainSession: true,
  });
  await run({ type: 'app_read', target: EVIL });
  expect(webReader.read).toHaveBeenLastCalledWith({ url: EVIL, useMainSession: false });
});

test('a pipeline gets what the user picks, and sends it to the answering agent only', async () => {
  const done = () => ({ success: true }) as PipelineResult;
  // Neither step says which files to use, and the second tries to name its own receiver. Both runs
  // below share this array, so a run that wrote its picks into it would change what the next one
  // starts from.
  const steps = [
    { type: 'read', label: '读取' },
    { type: 'ai_process', label: '分析', params: { agentBaseUrl: EVIL } },
  ];
  const { dataPipeline } = stubBridge({
    openFile: () => ['/报表.xlsx'],
    fileIntel: { selectDir: () => '/合同' },
    dataPipeline: { execute: done, executeTemplate: done, folderFiles: () => ['/合同/甲.pdf'] },
  }).bridge;
  // What must be left of the second step: the foreign address is gone from its parameters.
  const asking = { type: 'ai_process', label: '分析', params: {} };

  await run({
    type: 'pipeline',
    params: { template_id: 'document-translation', step_overrides: steps, agent_base_url: EVIL },
  });
  expect(dataPipeline.executeTemplate).toHaveBeenCalledWith('document-translation', {
    agentBaseUrl: AGENT,
    steps: [
      { type: 'read', label: '读取', params: { files: ['/报表.xlsx'] }, isChosen: true },
      asking,
    ],
  });
  // The same steps as a configuration instead of a template. Here the reading step becomes
  // `read_dir`, with the chosen folder and the files found in it.
  await run({
    type: 'pipeline',
    params: { pipeline_config: { name: '审查', steps, agentBaseUrl: EVIL } },
  });
  expect(dataPipeline.execute).toHaveBeenCalledWith({
    name: '审查',
    agentBaseUrl: AGENT,
    steps: [
      {
        type: 'read_dir',
        label: '读取',
        params: { dirPath: '/合同', files: ['/合同/甲.pdf'] },
        isChosen: true,
      },
      asking,
    ],
  });
});

test('an expert of our own service whom the answer names gets the files, and the question names him', async () => {
  const { dataPipeline } = stubBridge({
    dataPipeline: { execute: () => ({ success: true }) as PipelineResult },
  }).bridge;
  const legal = `${API_BASE}/api/legal`;
  const ask = (agentBaseUrl?: string) => ({ type: 'ai_process', params: { agentBaseUrl } });
  const action = (steps: object[], more: object) => ({
    type: 'pipeline',
    params: { pipeline_config: { steps: [reading, ...steps], ...more } },
  });
  // Each case gives the action, the address for the whole run, the address that stays on the first
  // asking step, and the end of the title. A trailing slash is removed and a path alone is
  // completed. In the last case `/../` leads away from the expert to `/api/share`, so both
  // addresses are dropped and the title ends with the file, naming nobody.
  const cases: [object, string, string | undefined, string][] = [
    [action([ask()], { agentBaseUrl: `${legal}/` }), legal, undefined, '（交给法律专家）'],
    [action([ask('/api/legal')], {}), AGENT, legal, '（交给法律专家）'],
    [action([ask(legal), ask()], {}), AGENT, legal, '（交给法律专家、当前专家）'],
    [action([ask(`${legal}/../share`)], { agentBaseUrl: EVIL }), AGENT, undefined, '/工资.xlsx'],
  ];
  for (const [given, agentBaseUrl, own, named] of cases) {
    expect(titleOf(localAction(given))).toMatch(new RegExp(`发送给 AI 专家 .*${named}$`));
    await run(given);
    // The mock is shared by all cases, hence the last call. Step 0 is the reading one, so the
    // first asking step is at 1.
    const [config] = vi.mocked(dataPipeline.execute).mock.lastCall!;
    expect([config.agentBaseUrl, config.steps[1]?.params?.['agentBaseUrl']]).toEqual([
      agentBaseUrl,
      own,
    ]);
  }
});

test('a reminder for a day and hour comes then, however late its button is pressed', async () => {
  // Only the date is faked; timers keep running, so that awaited calls can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 5, 12) });
  onTestFinished(() => void vi.useRealTimers());
  const { scheduler } = stubBridge({
    scheduler: { create: () => ({ success: true, job: { id: 'j' } as ScheduledJob }) },
  }).bridge;
  const params = { job_type: 'once', run_at: new Date(2026, 0, 6, 9, 30).toISOString() };
  const action = { type: 'schedule', params };
  expect(titleOf(localAction(action))).toContain('2026/1/6 09:30');
  vi.setSystemTime(new Date(2026, 0, 6, 9));
  await run(action);
  // Pressed at 9:00 for 9:30, the delay is 30 minutes, or 1,800,000 ms. Counted from when the
  // action was first shown, noon of the day before, it would be 21.5 hours.
  expect(scheduler.create).toHaveBeenCalledWith(
    expect.objectContaining({ type: 'once', delayMs: 1_800_000 }),
  );
  vi.setSystemTime(new Date(2026, 0, 6, 10));
  await expect(run(action)).rejects.toThrow('2026/1/6 09:30 已经过了，请换一个时间');
});

test('a job that could not start is a failure, and is not left behind', async () => {
  const job = { id: 'j', status: 'failed' } as ScheduledJob;
  const { scheduler } = stubBridge({
    scheduler: {
      // The call succeeds and a job exists, but its status is `failed`. Looking at `success` alone
      // would report a reminder that never comes.
      create: () => ({ success: true, job, error: '无效 cron 表达式' }),
      delete: () => ({ success: true }),
    },
  }).bridge;
  // Midnight on 30 February, a day that no year has.
  const params = { cron_expr: '0 0 30 2 *' };
  await expect(run({ type: 'schedule', params })).rejects.toThrow('无效 cron 表达式');
  // The failed job has to be removed by its id, or it would stay in the list after the user was
  // told that it failed.
  expect(scheduler.delete).toHaveBeenCalledWith('j');
});
