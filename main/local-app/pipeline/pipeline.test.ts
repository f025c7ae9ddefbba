/*
 * Runs the pipeline through its IPC channels on an in-memory platform, with real files in a folder
 * below that platform's desktop. Rows of step type and parameters become a config, and what comes
 * back is judged by the result, the progress messages sent to the window and the files written. No
 * request leaves the machine: the stubbed `fetch` records each call in `asked` and answers with
 * `reply`, which a test may replace before or during a run. The platform, the window, the folder
 * and both of these are made anew before each test.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import ExcelJS from 'exceljs';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { MemoryWindow } from '../../platform/memory-window.ts';
import { updateSession } from '../../storage/session/session.ts';
import { dataDir } from '../../support/files/data-dir.ts';
import { setPipelineMainWindow, setupDataPipelineIPC, stopPipelines } from './channels.ts';
import { findJson } from './steps/find-json.ts';

/**
 * Its host has to match the `KIV_API_ORIGIN` stubbed below, or the agent would be refused.
 */
const AGENT = 'https://service.example/api/legal';

/**
 * Without the second member the step gets undefined parameters, which some tests rely on.
 */
type StepRow = [type: string, params?: object];
interface Asked {
  url: string;
  query: string;
  init: RequestInit;
}

let desktop: MemoryPlatform;
let window: MemoryWindow;
let folder: string;
let asked: Asked[];
/**
 * Looked up at each request, so a test can still change it after the run was set up.
 */
let reply: (call: Asked) => Response | Promise<Response>;

// The platform goes in before the channels are registered, since `desktop.call` has to find them
// on this very platform.
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupDataPipelineIPC();
  window = new MemoryWindow({ width: 800, height: 600 } as MemoryWindow['options']);
  setPipelineMainWindow(window);
  folder = join(desktop.platform.folders.desktop, '资料');
  mkdirSync(folder);
  asked = [];
  reply = () => Response.json({ answer: '已阅' });
  vi.stubEnv('KIV_API_ORIGIN', 'service.example');
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    // The question is taken out of the JSON body, so a request with any other body would fail
    // here.
    const call = { url, init, query: (JSON.parse(init.body as string) as Asked).query };
    // Recorded before it is answered, so that a request left hanging is counted too.
    asked.push(call);
    return reply(call);
  });
});
// Fake timers and stubs are global and would otherwise reach into the next test.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

/**
 * Writes at once and gives the paths in the order of the names. A name with a subfolder, such as
 * `乙公司/工资.csv`, needs that folder made beforehand.
 */
const files = (contents: Record<string, string>): string[] =>
  Object.entries(contents).map(([name, content]) => {
    writeFileSync(join(folder, name), content);
    return join(folder, name);
  });
/**
 * The files are written while the row is being built. Tables of cases therefore hold functions:
 * `folder` isn't set until `beforeEach` has run.
 */
const read = (contents: Record<string, string>): StepRow => ['read', { files: files(contents) }];
/**
 * `config` is spread last, so a test can replace the agent's address with null, or even the steps
 * with something that isn't a list.
 */
const run = (rows: StepRow[], config: object = {}) =>
  desktop.call('dataPipeline:execute', {
    name: '测试',
    agentBaseUrl: AGENT,
    steps: rows.map(([type, params]) => ({ type, label: '一步', params })),
    ...config,
  }) as Promise<PipelineResult>;
const written = ({ outputFiles }: PipelineResult): string => readFileSync(outputFiles[0]!, 'utf8');
/**
 * The datum is seen through a JSON file, as an added last step writes it. Fields that are
 * undefined are gone by then, and a datum with nothing in it would fail the run.
 */
const datumAfter = async (...rows: StepRow[]): Promise<unknown> =>
  JSON.parse(written(await run([...rows, ['generate', { format: 'json' }]])));
const progress = () => window.sent('dataPipeline:progress') as PipelineStepResult[];
/**
 * Settles only when the request's signal is aborted; without a signal the test would hang.
 */
const neverAnswer = ({ init }: Asked) =>
  new Promise<Response>((_, reject) => init.signal?.addEventListener('abort', reject));

describe('a run', () => {
  test('ends at the first failure and keeps the files written so far', async () => {
    const result = await run([
      read({ 'a.txt': '甲' }),
      ['generate', { format: 'json' }],
      ['genrate'],
      ['open'],
    ]);
    // The misspelt third step fails, so two of four count as completed and the fourth has no
    // result. The size is compared in bytes, as a Chinese character takes three of them in UTF-8.
    expect(result).toMatchObject({
      success: false,
      totalSteps: 4,
      completedSteps: 2,
      error: '步骤 3（一步）失败: 未知的步骤类型: genrate',
      stepResults: [
        { output: { type: 'array', count: 1 } },
        {
          output: { filePath: result.outputFiles[0], fileSize: Buffer.byteLength(written(result)) },
        },
        { status: 'error' },
      ],
    });
    // Each step sends one message at its start and one at its end; nothing is sent for the step
    // that wasn't reached.
    expect(
      progress()
        .map(({ status }) => status)
        .join(),
    ).toBe('running,done,running,done,running,error');
    expect(desktop.recorded.opened).toEqual([]);
  });

  // Each step stands alone in its run, so the message comes from its own checks. A missing
  // `dirPath` ends in the same refusal as a folder outside the allowed ones.
  test.each<[string, () => StepRow]>([
    ['未指定要读取的文件', () => ['read']],
    ['参数格式不正确：files', () => ['read', { files: 'a.txt' }]],
    ['目录不在允许的目录中: ', () => ['read_dir']],
    ['目录不在允许的目录中: ', () => ['read_dir', { dirPath: dataDir() }]],
    ['目录不存在: ', () => ['read_dir', { dirPath: join(folder, '无') }]],
    ['目录中没有 pdf 文件', () => ['read_dir', { dirPath: folder, fileTypes: ['pdf'] }]],
    ['ai_each 步骤需要 agentBaseUrl', () => ['ai_each']],
    ['不支持的输出格式: bat', () => ['generate', { format: 'bat' }]],
    ['输出目录不在允许的目录中: ', () => ['generate', { outputDir: dataDir() }]],
  ])('fails with %s', async (message, step) => {
    // Null takes away the address that `run` fills in, without which `ai_each` has none to fall
    // back on.
    expect((await run([step()], { agentBaseUrl: null })).error).toContain(`失败: ${message}`);
  });

  test('of a template takes the overrides; an unknown one or a wrong shape starts nothing', async () => {
    const template = (...args: unknown[]) => desktop.call('dataPipeline:executeTemplate', ...args);
    expect(await template('contract-review', { name: '空', steps: [] })).toMatchObject({
      success: true,
      name: '空',
      totalSteps: 0,
    });
    // Every plain object inherits `constructor`, so a bare lookup by name would find something
    // that isn't a template.
    expect(await template('constructor', {})).toMatchObject({
      success: false,
      error: '未知管道模板: constructor',
    });
    expect(await run([], { steps: 'all' })).toMatchObject({
      success: false,
      error: '参数格式不正确：steps',
    });
    expect(progress()).toEqual([]);
  });

  const a = { email: 'a@kiv.example' };
  const b = { email: 'b@kiv.example' };

  test.each<[string, () => void]>([
    ['the program quits', () => void stopPipelines()],
    ['its user signs out', () => updateSession({ auth_token: undefined, auth_user: undefined })],
    ['somebody else signs in', () => updateSession({ auth_user: b, auth_token: 'b' })],
  ])('is broken off when %s', async (_, end) => {
    updateSession({ auth_user: a, auth_token: 'a' });
    // The end comes while the first question is open. As that is never answered, nothing but the
    // abort can finish the run.
    reply = (call) => {
      end();
      return neverAnswer(call);
    };
    const result = await run([read({ 'a.txt': '甲', 'b.txt': '乙' }), ['ai_each'], ['generate']]);
    expect(result).toMatchObject({ success: false, completedSteps: 1, outputFiles: [] });
    expect(result.error).toBe('步骤 2（一步）失败: 处理已中止');
    // With one question at a time by default, the second file's would have followed had the loop
    // gone on.
    expect(asked).toHaveLength(1);
  });

  test('goes on when its user’s sign-in expires, and with their renewed one', async () => {
    updateSession({ auth_user: a, auth_token: 'a' });
    // The first answer takes the token away, the second brings a new one. The email stays the
    // same, so the changed name doesn't make it somebody else.
    const changes = [
      { auth_token: undefined },
      { auth_user: { ...a, name: '甲' }, auth_token: 'renewed' },
    ];
    reply = () => {
      updateSession(changes.shift() ?? {});
      return Response.json({ answer: '已阅' });
    };
    const contracts = read({ 'a.txt': '甲', 'b.txt': '乙', 'c.txt': '丙' });
    expect(await run([contracts, ['ai_each'], ['generate']])).toMatchObject({ success: true });
    // The sign-in is read anew for each request: three files, three different headers.
    expect(asked.map(({ init }) => (init.headers as Headers).get('authorization'))).toEqual([
      'Bearer a',
      null,
      'Bearer renewed',
    ]);
  });
});

describe('the agent', () => {
  // Each of these answers counts as a failure, even the refusal, which has status 200 and a
  // `message` that could pass for an answer.
  test.each([
    ['an error status', () => Response.json({ answer: '错' }, { status: 500 })],
    ['no JSON', () => new Response('<html>')],
    ['an empty answer', () => Response.json({ answer: '' })],
    ['a refusal', () => Response.json({ success: false, message: '额度已用完' })],
  ])('is asked at its second address after %s', async (_, first) => {
    // Only the first address gets the bad reply. The second replies with `message` instead of
    // `answer`, which is accepted as the answer's text.
    reply = ({ url }) => (url.endsWith('/consult') ? first() : Response.json({ message: '好' }));
    expect(await datumAfter(['ai_process'])).toEqual({ answer: '好', rawData: { message: '好' } });
    expect(asked.map(({ url }) => url)).toEqual([`${AGENT}/consult`, `${AGENT}/chat`]);
  });

  test('gets a minute at each address', async () => {
    await run([]);
    // `queueMicrotask` is left real, because the reply below uses it to move the clock.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
    reply = (call) => {
      // Put off until `neverAnswer` has begun to listen to the signal, so that the time limit,
      // which is the next timer, finds somebody to reject.
      queueMicrotask(() => vi.advanceTimersToNextTimer());
      return neverAnswer(call);
    };
    // Two addresses at 60,000 ms each make 120,000 ms, with no real waiting.
    expect(await run([['ai_process']])).toMatchObject({
      error: `步骤 1（一步）失败: Agent 不可达: ${AGENT}`,
      totalDurationMs: 120_000,
    });
  });

  test('is one of ours, and only the service gets the sign-in', async () => {
    // In the second address the host is what follows the `@`. The third leaves the agent's path
    // once `..` is resolved, and the fourth has another port than the local agent accepted below.
    for (const agentBaseUrl of [
      'https://evil.example/api/legal',
      'https://service.example@evil.example/api/legal',
      'https://service.example/api/legal/../share',
      'http://localhost:9000',
    ]) {
      // The run has no content either, yet the address is what it complains of, since that is
      // checked first.
      expect((await run([['ai_each', { agentBaseUrl }]])).error).toContain('不允许的 Agent 地址');
    }
    updateSession({ auth_token: 'mine', device_id: 'here' });
    // The config's own sign-in, cookie and device headers must reach neither agent. The service
    // gets those of the session instead, the local agent gets none.
    await run([['ai_process'], ['ai_process', { agentBaseUrl: 'http://localhost:8002' }]], {
      agentHeaders: {
        Authorization: 'Bearer theirs',
        cookie: 'id=1',
        'X-Device-ID': 'there',
        'X-Auth-Token': 'theirs',
        'X-Client': '华信',
      },
    });
    // A header can't carry Chinese characters, so `华信` goes as its six UTF-8 bytes,
    // percent-encoded.
    const given = { 'content-type': 'application/json', 'x-client': '%E5%8D%8E%E4%BF%A1' };
    expect(asked.map(({ init }) => Object.fromEntries(init.headers as Headers))).toEqual([
      { ...given, authorization: 'Bearer mine', 'x-device-id': 'here' },
      given,
    ]);
  });

  test('gets of a folder what could be read, and nothing that came after the question', async () => {
    // Five files count: `a.TXT`, whose capitals don't matter, to `e.txt`. The lock file, the
    // hidden one and the program don't, and of the five the limit of four drops the last.
    files({
      'a.TXT': '甲',
      'b.txt': '乙'.repeat(10_001),
      'c.txt': ' ',
      'd.pdf': '坏',
      'e.txt': '多',
      '~$a.txt': '锁',
      '.f.txt': '藏',
      'g.exe': 'MZ',
    });
    const steps: StepRow[] = [
      ['read_dir', { dirPath: folder, maxFiles: 4 }],
      ['ai_process', { prompt: '请看' }],
    ];
    const { warnings } = await run(steps);
    // `b.txt` is one character over the limit of 10,000 and loses just that one. The blank file
    // and the broken one leave no trace in the question.
    expect(asked[0]?.query).toBe(
      `请看\n\n---\n【a.TXT】\n甲\n\n---\n\n【b.txt】\n${'乙'.repeat(10_000)}\n---\n\n`,
    );
    // The order is that of the steps: what was found in the folder, what couldn't be read, then
    // what the question left out or shortened.
    expect(warnings).toEqual([
      expect.stringContaining('类型不在处理范围内：g.exe'),
      '目录中共有 5 个文件，只处理了前 4 个',
      expect.stringContaining('「d.pdf」未能读取'),
      expect.stringContaining('「c.txt」未能'),
      '「b.txt」篇幅过长，AI 只处理了前 10000 个字符',
    ]);

    // The names settled here are handed to the step, which then keeps to them although the folder
    // holds more.
    const named = await desktop.call('dataPipeline:folderFiles', { dirPath: folder, maxFiles: 1 });
    expect(named).toEqual([join(folder, 'a.TXT')]);
    await run([
      ['read_dir', { dirPath: folder, files: named }],
      ['ai_process', { prompt: '请看' }],
    ]);
    expect(asked[1]?.query).toBe('请看\n\n---\n【a.TXT】\n甲\n---\n\n');
  });

  // With its one file refused, the read step itself fails and carries that file's reason, so the
  // agent's step isn't reached.
  test('is not asked when no file could be read', async () => {
    const { error } = await run([
      ['read', { files: [join(dataDir(), 'session.json')] }],
      ['ai_process'],
    ]);
    expect(error).toContain('步骤 1（一步）失败: 「session.json」未能读取：路径不在允许的目录中');
    expect(asked).toEqual([]);
  });

  test('asked about each file, leaves none unnamed that it had nothing of', async () => {
    const { warnings } = await run([read({ 'a.txt': '甲', 'b.txt': ' ' }), ['ai_each']]);
    expect(warnings).toEqual([
      '「b.txt」未能分析：文件中没有可读取的文字',
      '共 2 项，其中 1 项未能完成分析',
    ]);
  });

  test('answers items three at a time at most, and a failed one keeps its place', async () => {
    // The position in the question picks out the second item; both addresses fail for it.
    reply = ({ query }) =>
      query.includes('第 2/4 项：\n乙') ? Response.error() : Response.json({ text: '好' });
    // Nine at once is cut down to three, so the four files go as a batch of three and one of one.
    const results = await datumAfter(
      read({ 'a.txt': '甲', 'b.txt': '乙', 'c.txt': '丙', 'd.txt': '丁' }),
      ['ai_each', { concurrency: 9 }],
    );
    expect(results).toMatchObject([
      { index: 0, success: true, answer: '好' },
      {
        index: 1,
        success: false,
        input: { filePath: join(folder, 'b.txt') },
        error: `Agent 不可达: ${AGENT}`,
      },
      { index: 2, success: true },
      { index: 3, success: true },
    ]);
    // 0 at the start, 3 and 4 after the two batches, and 4 once more with the message that the
    // step is done.
    expect(progress().flatMap(({ itemProgress }) => itemProgress?.current ?? [])).toEqual([
      0, 3, 4, 4,
    ]);
  });

  // The fenced block wins over the earlier `{略}`. A list is found by its brackets, as `{"a": 1},
  // {"a": 2}` doesn't parse. Twenty digits stay as text, while a long fraction remains a number. A
  // lone brace gives no JSON, and the answer is kept as it is.
  test.each([
    ['如下 {略}：\n```json\n{"a": 1}\n```', { a: 1 }],
    ['[{"a": 1}, {"a": 2}]', [{ a: 1 }, { a: 2 }]],
    [
      '{"号": 25312000000123456789, "率": 0.12345678901234567}',
      { 号: '25312000000123456789', 率: expect.closeTo(0.1235, 3) },
    ],
    ['无法识别 {', { answer: '无法识别 {', rawData: { answer: '无法识别 {' } }],
  ])('has its JSON found in %s', async (answer, datum) => {
    reply = () => Response.json({ answer });
    expect(await datumAfter(['ai_process', { outputFormat: 'json' }])).toEqual(datum);
  });

  test('has no JSON in open quotes and fences, and that is found out at once', () => {
    const began = performance.now();
    // Each piece opens something 100,000 times. A search that began again at each opening would
    // take time growing with the square of the length.
    for (const piece of ['"\\', '```json']) {
      expect(findJson(`{${piece.repeat(100_000)}}`)).toBeUndefined();
    }
    expect(performance.now() - began).toBeLessThan(2000);
  });
});

test('transforms filter, join and reduce', async () => {
  const both = read({ 'a.txt': '甲', 'b.txt': '乙' });
  const transform = (operation: string, more = {}): StepRow => [
    'transform',
    { operation, ...more },
  ];
  expect(await datumAfter(both, transform('merge_text'))).toBe(
    '=== a.txt ===\n甲\n\n=== b.txt ===\n乙',
  );
  // Neither file has a field `无`; the one whose content holds `乙` is kept all the same.
  expect(await datumAfter(both, transform('filter', { field: '无', value: '乙' }))).toMatchObject([
    { fileName: 'b.txt' },
  ]);
  // The broken PDF was the first item and is dropped as failed, yet the answer for `d.txt` keeps
  // its index of 1.
  expect(
    await datumAfter(
      read({ 'c.pdf': '坏', 'd.txt': '丁' }),
      ['ai_each'],
      transform('extract_answers'),
    ),
  ).toEqual([{ index: 1, input: { filePath: join(folder, 'd.txt') }, answer: '已阅' }]);
});

test('tables as offices have them become one, with their numbers, dates and codes', async () => {
  const workbook = new ExcelJS.Workbook();
  const sheet = workbook.addWorksheet('2月');
  // A title, a heading of two rows, two records, then four rows that aren't records: the heading
  // again, a subtotal, a client's total and a signature line.
  sheet.addRows([
    ['2025年2月销售明细表'],
    ['客 户', '日期', '货款', null, '业务员'],
    [null, null, '金额(元)', '税率', null],
    ['启明', new Date('2025-02-03'), 5000, 0.06, '王五'],
    ['华北', new Date('2025-02-20'), 1234.5, 0.13, '赵六'],
    ['客 户', '日期', '金额(元)', '税率', '业务员'],
    ['华东区', '小 计', 6234.5],
    ['启明 汇总', null, 5000],
    ['制表人：张三', null, null, '审核：李四'],
  ]);
  workbook.addWorksheet('选项', { state: 'hidden' }).addRows([['税率'], [0.06], [0.13]]);
  // `货款` spans two columns, so their names have to come from the row below, while the other
  // headings reach down over both rows.
  for (const range of ['A1:E1', 'A2:A3', 'B2:B3', 'C2:D2', 'E2:E3']) sheet.mergeCells(range);
  sheet.getColumn(4).numFmt = '0%';
  sheet.getColumn(4).hidden = true;
  // This is the row of `华北`. Hidden rows and columns are read like the others, but a warning says
  // so.
  sheet.getRow(5).hidden = true;
  const january =
    '1月销售明细表,,,,\n日期,客户,订单号,金额（元）,税率\n2025/1/5,远航,0012,"1,500.00",13%\n';
  // The second file is empty just to get its path; the workbook is written over it below.
  const paths = files({ '1月.csv': january, '2月.xlsx': '' });
  await workbook.xlsx.writeFile(paths[1]!);
  const { outputFiles, warnings } = await run([
    ['read', { files: paths }],
    ['transform', { operation: 'flatten_tables' }],
    ['generate'],
  ]);
  const merged = (await new ExcelJS.Workbook().xlsx.readFile(outputFiles[0]!)).worksheets[0]!;
  // ExcelJS counts rows and columns from 1, so the first place of each list is dropped.
  // `Array.from` turns gaps into undefined, which the comparison needs.
  const rows = merged.getSheetValues().slice(1) as unknown[][];
  // `金额(元)` and `金额（元）` share a column despite their different brackets. `0012` keeps its zeros,
  // `"1,500.00"` becomes 1500 and `13%` becomes 0.13.
  expect(rows.map((row) => Array.from(row).slice(1))).toEqual([
    ['日期', '客户', '订单号', '金额（元）', '税率', '业务员', '来源文件'],
    [new Date('2025-01-05'), '远航', '0012', 1500, 0.13, undefined, '1月.csv'],
    [new Date('2025-02-03'), '启明', undefined, 5000, 0.06, '王五', '2月.xlsx'],
    [new Date('2025-02-20'), '华北', undefined, 1234.5, 0.13, '赵六', '2月.xlsx'],
  ]);
  expect(warnings).toEqual([
    '「2月.xlsx」的隐藏工作表未并入：选项',
    '「2月.xlsx」有 1 行在原表中是隐藏的，已一并读取',
    '「2月.xlsx」有在原表中隐藏的列，已一并读取：税率',
    '「1月.csv」中的列在其他表格里没有对应的列：订单号',
    '「1月.csv」的标题、合计、重复表头或说明未并入：1月销售明细表',
    '「2月.xlsx」中的列在其他表格里没有对应的列：业务员',
    '「2月.xlsx」的标题、合计、重复表头或说明未并入：2025年2月销售明细表、客户、华东区小计、启明汇总、制表人：张三',
  ]);
});

test('amounts of several clients can be added up, and each row says whose it is', async () => {
  // Two files of the same name in different folders: their source then has to name the folder too.
  mkdirSync(join(folder, '乙公司'));
  const paths = files({
    '工资.csv': [
      '姓名,银行账户,电话费,实发工资,日期',
      '甲一,6222021001,"1,000.00",(6.5),2025/1/5',
      '甲二,0012345678,２００,-¥100.00,2025/1/6',
      '甲三,6222021003,—,待定,2025/1/7',
    ].join('\n'),
    '乙公司/工资.csv': '單位：萬元,,\n姓名,人数,实发工资\n乙一,2,1.5\n乙二,3,30000元',
  });
  const steps: StepRow[] = [
    ['read', { files: paths }],
    ['transform', { operation: 'flatten_tables' }],
  ];
  const merged = (await datumAfter(...steps)) as Record<string, unknown>[];
  // Brackets mean a minus, so `(6.5)` becomes -6.5, and full-width digits count as digits. In a
  // table in units of 万元, `30000元` becomes 3, while the bare 1.5 stays. Account numbers remain
  // text.
  expect(merged.map(Object.values)).toEqual([
    ['甲一', '6222021001', 1000, -6.5, '2025/1/5', join('资料', '工资.csv')],
    ['甲二', '0012345678', 200, -100, '2025/1/6', join('资料', '工资.csv')],
    ['甲三', '6222021003', '—', '待定', '2025/1/7', join('资料', '工资.csv')],
    ['乙一', 2, 1.5, join('乙公司', '工资.csv')],
    ['乙二', 3, 3, join('乙公司', '工资.csv')],
  ]);
  // The unit moves into the heading, which keeps these amounts out of the column that is in yuan.
  expect(Object.keys(merged[4]!)).toEqual(['姓名', '人数', '实发工资（万元）', '来源文件']);
  const { warnings } = await run([...steps, ['generate']]);
  expect(warnings).toEqual(
    expect.arrayContaining([
      '金额单位不同，已分列且未经换算，请勿直接相加：实发工资、实发工资（万元）',
      '「实发工资」列中有不能直接相加的内容，已保留为文字，求和时不会计入：待定',
    ]),
  );
});

test('every record is in the merged table, and whatever is left out is named', async () => {
  // `制表：张三` is a note and `李四：经理` a record, though both have a colon. The row with nothing but
  // `注册费` is a record as well.
  const paths = files({
    '费用.csv':
      '日期,摘要,金额（单位：元）\n2024-01-05,房租,5000\n,注册费,\n制表：张三,,审核：李四',
    '联系.csv': '您的姓名：,您的电话：,\n李四：经理,电话：139,甲',
    '空表.csv': '日期,摘要,金额',
  });
  const steps: StepRow[] = [
    ['read', { files: paths }],
    ['transform', { operation: 'flatten_tables' }],
  ];
  expect(((await datumAfter(...steps)) as object[]).map(Object.values)).toEqual([
    ['2024-01-05', '房租', 5000, '费用.csv'],
    ['', '注册费', '', '费用.csv'],
    ['李四：经理', '电话：139', '甲', '联系.csv'],
  ]);
  expect((await run([...steps, ['generate']])).warnings).toEqual(
    expect.arrayContaining([
      '「空表.csv」中没有数据行，未并入',
      '「费用.csv」的标题、合计、重复表头或说明未并入：制表：张三',
    ]),
  );
});

test('a folder’s own tables are merged in the order of their months, and what lies deeper or is of another kind is named', async () => {
  const merge = () =>
    desktop.call('dataPipeline:executeTemplate', 'multi-file-merge', { firstDirPath: folder });
  // A folder named like a table must not be taken for one.
  mkdirSync(join(folder, '甲公司.csv'));
  files({ '预算.xlsm': '', 'Thumbs.db': '', '甲公司.csv/工资.csv': '姓名,工资\n甲,1' });
  // With no table to merge the run fails, but still names what it passed over.
  expect(await merge()).toMatchObject({
    error: expect.stringContaining('子文件夹中的文件未处理：甲公司.csv'),
  });
  files({
    '10月.csv': '姓名,工资\n乙,2',
    '2月.csv': '姓名,工资\n丙,3',
    '一月.csv': '姓名,工资\n丁,4',
  });
  const { outputFiles, ...result } = (await merge()) as PipelineResult;
  // The list has to match in full, so `Thumbs.db` is left out without a word.
  expect(result).toMatchObject({
    success: true,
    warnings: ['子文件夹中的文件未处理：甲公司.csv', '这些文件的类型不在处理范围内：预算.xlsm'],
  });
  const [sheet] = (await new ExcelJS.Workbook().xlsx.readFile(outputFiles[0]!)).worksheets;
  // Sorted as text, `10月` would come before `2月`, and `一月` wouldn't count as the first month. The
  // slice drops the unused place 0 and the heading.
  expect(sheet?.getColumn(3).values.slice(2)).toEqual(['一月.csv', '2月.csv', '10月.csv']);
});

test('an invoice that lacks its seller, amount or tax is to be checked', async () => {
  const invoice = (卖方: string, 税额: unknown) => JSON.stringify({ 卖方, 金额: '943.40', 税额 });
  // A tax of 0 is a value and passes, while `无` for the seller counts as missing. The third answer
  // has no JSON, and so none of the fields.
  reply = ({ query }) =>
    Response.json({
      answer: query.includes('甲')
        ? invoice('远航', 0)
        : query.includes('乙')
          ? invoice('无', 56.6)
          : '看不清',
    });
  const { outputFiles, warnings } = await run([
    read({ '1.txt': '甲', '2.txt': '乙', '3.txt': '丙' }),
    ['ai_each', { outputFormat: 'json' }],
    ['generate', { required: ['卖方', '金额', '税额'] }],
  ]);
  const [sheet] = (await new ExcelJS.Workbook().xlsx.readFile(outputFiles[0]!)).worksheets;
  expect(sheet?.lastColumn?.values.slice(1)).toEqual(['状态', '完成', '待核对', '待核对']);
  expect(warnings).toEqual(['2 项缺少卖方、金额、税额中的内容，请核对：2.txt、3.txt']);
});

test.each<[string, () => StepRow[]]>([
  ['没有可处理的内容', () => [['transform', { operation: 'filter' }]]],
  [
    '没有可合并的表格数据',
    () => [read({ 'a.txt': '甲' }), ['transform', { operation: 'flatten_tables' }]],
  ],
  [
    '全部 2 项都未能完成分析：Agent 不可达',
    () => [read({ 'a.txt': '甲', 'b.txt': '乙' }), ['ai_each'], ['generate']],
  ],
  ['没有可写入文件的内容', () => [['generate']]],
])('a step that has done nothing is a failure: %s', async (message, steps) => {
  // Matters only to the case with `ai_each`; the others fail without asking.
  reply = () => Response.error();
  const { success, error, outputFiles } = await run(steps());
  expect([success, outputFiles]).toEqual([false, []]);
  expect(error).toContain(message);
});

test('a file that nothing opens is made all the same', async () => {
  // Opening fails as it does where no program is set up for the file type; the run must still
  // succeed.
  desktop.platform.outside.openPath = () => Promise.reject(new Error('没有能打开它的程序'));
  const result = await run([read({ 'a.txt': '甲' }), ['generate', { fileName: '甲' }], ['open']]);
  expect(result).toMatchObject({
    success: true,
    completedSteps: 3,
    warnings: ['「甲.xlsx」已生成，但未能自动打开'],
    opened: false,
  });
  expect(await run([['open']])).toMatchObject({ success: true, warnings: ['没有可打开的文件'] });
});

test('finished answers are kept when the wanted file can’t be written', async () => {
  const answered = read({ 'a.txt': '甲' });
  // The format is refused only after the answers are in, so they are saved as a Word document and
  // the run still counts as failed.
  const refused = await run([answered, ['ai_each'], ['generate', { format: 'pdf' }]]);
  expect(refused.error).toContain('不支持的输出格式: pdf');
  expect(refused.outputFiles[0]).toMatch(/\.docx$/);

  // A file stands where the folder was to be.
  const outputDir = join(folder, 'a.txt');
  const moved = await run([answered, ['ai_each'], ['generate', { format: 'json', outputDir }]]);
  expect(moved).toMatchObject({ success: true, warnings: [expect.stringContaining('导出文件夹')] });
  expect(written(moved)).toContain('已阅');
});

test('a CSV file has every column, runs no formula, replaces no file and can’t be named as a script', async () => {
  // `2024` is a key that JavaScript objects put before others, and `answer` is a field that the
  // pipeline uses itself. Both have to come out as ordinary columns, in their places.
  const steps: StepRow[] = [
    read({ 'a.csv': '名称,2024\n"甲,""乙""",-1200.50', 'b.csv': '名称,answer\n=1+1,@x' }),
    ['transform', { operation: 'flatten_tables' }],
    ['generate', { format: 'csv', fileName: 'run.bat' }],
    ['open'],
  ];
  expect(written(await run(steps))).toBe(
    `\ufeff"名称","2024","answer","来源文件"\n"甲,""乙""","-1200.5","","a.csv"\n"'=1+1","","'@x","b.csv"`,
  );
  // The second run finds the name taken and numbers its file instead.
  await run(steps);
  expect(desktop.recorded.opened.map((path) => basename(path))).toEqual([
    'run.bat.csv',
    'run.bat (2).csv',
  ]);
});
