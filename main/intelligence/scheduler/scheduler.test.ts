/*
 * Drives the scheduler from outside, through its channels, on a platform kept in memory but with a
 * database that outlives a restart. `stop`, a new system time and `start` play a program that was
 * closed for a while. Outcomes are read from the notices the platform recorded, the events sent to
 * the window and the jobs themselves. Tests about time use a fake clock, while those that watch
 * folders wait in real time, since the files and their events are real.
 */
import { appendFileSync, mkdirSync, mkdtempSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { JobRunResult, ScheduledJob } from '#bridge/records/scheduler.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import type { MemoryWindow } from '../../platform/memory-window.ts';
import { createWindow, mainWindow } from '../../shell/main-window.ts';
import { setupDatabaseIPC } from '../../storage/database/channels.ts';
import { closeDatabase, getDb, initDatabase } from '../../storage/database/database.ts';
import { setupSessionIPC } from '../../storage/session/channels.ts';
import {
  destroyScheduler,
  initScheduler,
  setSchedulerDb,
  setSchedulerMainWindow,
  setupSchedulerIPC,
} from './channels.ts';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/**
 * Has no title, so the notices of these jobs carry the job's label, by which the tests tell them
 * apart.
 */
const notify = { type: 'notify', params: {} };

let desktop: MemoryPlatform;
let window: MemoryWindow;

/**
 * The order matters: the scheduler reads its rows from the database it was handed, so that must be
 * open first.
 */
async function start(): Promise<void> {
  await initDatabase();
  setSchedulerDb(getDb());
  await initScheduler();
}
/**
 * The jobs end before the database closes, so that no trigger fires in between.
 */
async function stop(): Promise<void> {
  await destroyScheduler();
  closeDatabase();
}

// The platform comes first because the channels are registered on it and the window is made by it.
// Each test gets its own, so jobs and notices don't carry over.
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  for (const level of ['log', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  setupSchedulerIPC();
  createWindow();
  window = mainWindow() as MemoryWindow;
  setSchedulerMainWindow(window);
  await start();
});
// The scheduler stops while the fake clock is still in place, since its timers can only be cleared
// by the clock that set them.
afterEach(async () => {
  await stop();
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

/**
 * The request is spread last, so a test can replace the label and the action as well.
 */
const create = async (request: object) =>
  (await desktop.call('scheduler:create', { label: '对账', action: notify, ...request })) as {
    success: boolean;
    job: ScheduledJob;
    error?: string;
  };
const get = async (id: string) => (await desktop.call('scheduler:get', id)) as ScheduledJob | null;
const notices = (): string[] => desktop.recorded.notices.map(({ title }) => title);
const runs = () => window.sent('scheduler:jobExecuted') as JobRunResult[];
/**
 * Fakes the date and `setTimeout` only. Whatever else the code waits for, such as promises and
 * file access, goes on in real time.
 */
const setClock = (time: string): void => {
  vi.useFakeTimers({ now: new Date(time), toFake: ['Date', 'setTimeout', 'clearTimeout'] });
};

describe('by the clock', () => {
  test('Monday at nine is nine in Shanghai, whatever the machine’s zone, also after a restart', async () => {
    vi.stubEnv('TZ', 'America/New_York');
    // A Monday, 8:59 in Shanghai, while in New York it is still Sunday evening. The first minute
    // is split to show that nothing comes at 8:59:59 and the notice comes at 9:00:00.
    setClock('2026-03-02T00:59:00Z');
    const { job } = await create({ type: 'cron', cronExpr: '0 9 * * 1', conversationId: null });
    await vi.advanceTimersByTimeAsync(59_000);
    expect(notices()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1000);
    expect(notices()).toEqual(['对账']);

    await stop();
    // Three weeks on, again at 8:59 on a Monday. The two Mondays that passed while the program was
    // closed add no run, so the count is 2 and not 4.
    vi.setSystemTime('2026-03-23T00:59:00Z');
    await start();
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(await get(job.id)).toMatchObject({
      status: 'active',
      runCount: 2,
      lastRunAt: '2026-03-23T01:00:00.000Z',
    });
  });

  test('what came due while the program was closed is no run; only a reminder is told, once and as missed', async () => {
    setClock('2026-03-02T00:30:00Z');
    const hourly = { type: 'cron', cronExpr: '0 * * * *' };
    const reminder = { type: 'notify', params: { title: '报税', body: '增值税' } };
    const { id } = (await create({ ...hourly, action: reminder })).job;
    await create({ ...hourly, action: { type: 'agent_query' } });
    await create({ ...hourly, action: { type: 'open_app', params: { target: '/x' } } });
    // At the first start the job has been due since 1:00 of the day before. That start moves its
    // last change to 0:30, so the second, a minute later, finds nothing missed.
    for (const time of ['2026-03-03T00:30:00Z', '2026-03-03T00:31:00Z']) {
      await stop();
      vi.setSystemTime(time);
      await start();
      // Lets work that is already due go ahead without moving the clock.
      await vi.advanceTimersByTimeAsync(0);
    }
    // The list must match in length too, so the jobs with other actions told nothing.
    expect(desktop.recorded.notices).toMatchObject([{ title: '错过的提醒：报税', body: '增值税' }]);
    expect(runs()).toEqual([]);
    const job = await get(id);
    expect([job?.runCount, job?.lastRunAt]).toEqual([0, undefined]);
  });

  test('a paused job stays silent over a restart, until it is resumed', async () => {
    setClock('2026-03-02T00:30:00Z');
    const { id } = (await create({ type: 'cron', cronExpr: '0 * * * *' })).job;
    // The second call finds the job no longer in the state the first one needed, and must say so.
    const twice = async (verb: string) => [
      await desktop.call(`scheduler:${verb}`, id),
      await desktop.call(`scheduler:${verb}`, id),
    ];
    const onlyOnce = [{ success: true }, { success: false }];
    expect(await twice('pause')).toEqual(onlyOnce);
    // From 0:30 on, each step of an hour passes one full hour: 1:00 while paused, 2:00 paused
    // after a restart, 3:00 resumed and 4:00 deleted. Only the one at 3:00 may give a notice.
    await vi.advanceTimersByTimeAsync(HOUR);
    await stop();
    await start();
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(await twice('resume')).toEqual(onlyOnce);
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(await twice('delete')).toEqual(onlyOnce);
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(notices()).toHaveLength(1);
    // Shows that the row is gone as well, and not just the job in memory.
    await stop();
    await start();
    expect(await get(id)).toBeNull();
  });

  test('a delay of months is waited for in full, across a restart and the machine’s sleep', async () => {
    setClock('2026-01-01T00:00:00Z');
    // Ninety days are 7,776,000,000 ms, more than the 2,147,483,647 that `setTimeout` can take, so
    // one timer for the whole delay would go off at once.
    const { job } = await create({ type: 'once', delayMs: 90 * DAY });
    await vi.advanceTimersByTimeAsync(HOUR);
    await stop();
    vi.setSystemTime('2026-02-01T00:00:00Z');
    await start();
    // Moves the date without firing timers, as a sleep does. The job is due on 1 April at 0:00, an
    // hour from here, and must notice the jump at its next look at the clock.
    vi.setSystemTime('2026-03-31T23:00:00Z');
    await vi.advanceTimersByTimeAsync(HOUR - 1);
    expect(notices()).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(await get(job.id)).toMatchObject({ status: 'completed', runCount: 1 });
  });

  test('what came due while the program was closed runs at its start, once; a damaged row stops no other', async () => {
    setClock('2026-01-01T00:00:00Z');
    const { job } = await create({ type: 'once', delayMs: HOUR, label: '损坏' });
    await create({ type: 'once', delayMs: HOUR, label: '申报' });
    // Leaves broken JSON in the first row, so that reading it back fails while the second row is
    // sound.
    getDb()?.prepare(`UPDATE scheduled_jobs SET action_json = '{' WHERE id = ?`).run(job.id);
    // Both jobs were due at 1:00 on the first day. The second round shows that the one which ran
    // doesn't run again.
    for (const day of ['2026-01-02', '2026-01-03']) {
      await stop();
      vi.setSystemTime(day);
      await start();
      await vi.advanceTimersByTimeAsync(0);
    }
    expect(notices()).toEqual(['申报']);
    // The damaged row was passed over and the finished job is no longer among the open ones.
    expect(await desktop.call('scheduler:list')).toEqual([]);
  });

  test('an expired sign-in, which leaves its user known, stops no job, nor does a start after it', async () => {
    setupSessionIPC();
    setClock('2026-03-02T00:30:00Z');
    await desktop.call('session:write', { auth_user: { email: 'a@kiv.example' }, auth_token: 'a' });
    await create({ type: 'cron', cronExpr: '0 * * * *' });
    // Takes away the token alone. `auth_user` stays, and by that the scheduler tells whether
    // somebody is there, also at the start below.
    await desktop.call('session:remove', 'auth_token');
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(notices()).toHaveLength(1);
    await stop();
    await start();
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(notices()).toHaveLength(2);
  });

  test('what comes due while its user is signed out waits for the next sign-in', async () => {
    setupSessionIPC();
    const signIn = (email: string) => desktop.call('session:set', 'auth_user', { email });
    const signOut = () => desktop.call('session:remove', 'auth_user');
    setClock('2026-03-02T00:00:00Z');
    await signIn('a@kiv.example');
    // Due at 1:00, but its user signs out before that; the two hours that follow pass it by.
    await create({ type: 'once', delayMs: HOUR });
    await signOut();
    await vi.advanceTimersByTimeAsync(2 * HOUR);
    await stop();
    // A start with nobody signed in must not wake the job either, as the database belongs to an
    // account.
    await start();
    // Another user signs in, and the job of the first must stay silent for them.
    await signIn('b@kiv.example');
    await vi.advanceTimersByTimeAsync(HOUR);
    expect(notices()).toEqual([]);
    await signOut();
    await signIn('a@kiv.example');
    // The job is long overdue, so it runs as soon as it is loaded. The sign-in doesn't wait for
    // that load, hence the repeated look.
    await vi.waitFor(() => expect(notices()).toEqual(['对账']));
  });

  test('after a restore the backup’s jobs wait to be resumed, and those of before are gone without a trace', async () => {
    setClock('2026-01-01T00:00:00Z');
    setupDatabaseIPC();
    const due = (await create({ type: 'once', delayMs: HOUR, label: '申报' })).job;
    const monthly = (await create({ type: 'cron', cronExpr: '0 9 1 * *', label: '月报' })).job;
    const path = join(desktop.platform.folders.documents, 'a.kivbackup');
    desktop.picks.push([path]);
    const { password } = (await desktop.call('db:backup:create')) as { password: string };
    // Deleted after the backup was made, so if they turn up later they can only have come from it.
    for (const { id } of [due, monthly]) await desktop.call('scheduler:delete', id);
    await create({ type: 'cron', cronExpr: '0 * * * *', label: '以前的' });

    // Both jobs in the backup were due at 1:00, as 9:00 in Shanghai on the 1st is 1:00 UTC.
    // Running or told as missed, they would show up among the notices.
    vi.setSystemTime('2026-01-01T02:30:00Z');
    expect(await desktop.call('db:backup:restoreWithPassword', path, password)).toMatchObject({
      pausedJobs: ['申报', '月报'],
    });
    // Passes 3:00, when the hourly job from before the restore would fire if its trigger were
    // still alive.
    await vi.advanceTimersByTimeAsync(HOUR);
    await vi.waitFor(async () => expect(await get(due.id)).toMatchObject({ status: 'paused' }));
    expect(notices()).toEqual([]);
    // Read straight from the table, to show that the stopped job wasn't written into the restored
    // database.
    expect(
      getDb()?.prepare('SELECT label, status FROM scheduled_jobs ORDER BY label').all(),
    ).toEqual([
      { label: '月报', status: 'paused' },
      { label: '申报', status: 'paused' },
    ]);
  });

  test('a pause shifts no date, what it outlasts comes at once, and a job run by hand does not come again', async () => {
    setClock('2026-01-01T00:00:00Z');
    const once = async (label: string, delayMs: number) =>
      (await create({ type: 'once', delayMs, label })).job.id;
    // Due at 3:00, 1:00 and 3:00. The first two are paused until 2:00, so one of them is resumed
    // before its time and the other after it.
    const resumed = await once('开庭', 3 * HOUR);
    const missed = await once('对账', HOUR);
    const byHand = await once('手动', 3 * HOUR);
    for (const id of [resumed, missed]) await desktop.call('scheduler:pause', id);
    await vi.advanceTimersByTimeAsync(2 * HOUR);
    expect(notices()).toEqual([]);
    await desktop.call('scheduler:trigger', byHand);
    for (const id of [resumed, missed]) await desktop.call('scheduler:resume', id);
    await vi.advanceTimersByTimeAsync(HOUR - 1);
    // The job that was due at 1:00 ran on being resumed; the other still has a millisecond to go.
    expect(notices()).toEqual(['手动', '对账']);
    expect(await get(missed)).toMatchObject({ status: 'completed', runCount: 1 });
    await vi.advanceTimersByTimeAsync(1);
    // At 3:00 the job run by hand would have been due as well, but it is not there a second time.
    expect(notices()).toEqual(['手动', '对账', '开庭']);
  });

  // Six fields put the seconds first. `0 0 9 * * 1` keeps to one second of the minute and passes,
  // while `* * * * * *` gives three different seconds in its next three runs and fails. The 30th
  // of February has no next run, and the date is refused for its colons.
  test.each([
    ['*/30 * * * *', true],
    ['0 9 1 1,4,7,10 *', true],
    ['0 0 9 * * 1', true],
    ['* * * * * *', false],
    ['每周一', false],
    ['61 * * * *', false],
    ['0 9 30 2 *', false],
    ['2099-01-01T09:00:00', false],
    ['', false],
  ])('checking and creating agree on "%s"', async (expr, valid) => {
    expect(await desktop.call('scheduler:validateCron', expr)).toEqual({ valid, expr });
    const { success, job, error } = await create({ type: 'cron', cronExpr: expr });
    // A wrong expression doesn't make the call fail: the job exists, marked as failed, and the
    // error comes along with it.
    expect([success, job.status, error]).toEqual(
      valid ? [true, 'active', undefined] : [true, 'failed', `无效 cron 表达式: ${expr}`],
    );
  });
});

test('jobs are listed newest first and by solution; a request of the wrong shape makes none', async () => {
  // These may fall into the same millisecond. Sorting keeps such jobs in the order they were made,
  // and reversing the list afterwards still puts the newest first.
  for (const [label, solutionId] of [
    ['甲', 'law-firm'],
    ['乙', 'clinic'],
    ['丙', 'law-firm'],
  ]) {
    await create({ type: 'once', delayMs: DAY, label, solutionId });
  }
  expect(await create({ type: 'weekly' })).toEqual({
    success: false,
    error: '任务格式不正确：type',
  });
  const labels = async (solution: string) =>
    ((await desktop.call('scheduler:list', solution)) as ScheduledJob[]).map(({ label }) => label);
  // An empty solution means no filter, not jobs without a solution.
  expect(await labels('')).toEqual(['丙', '乙', '甲']);
  expect(await labels('law-firm')).toEqual(['丙', '甲']);
  expect(await desktop.call('scheduler:trigger', 'x')).toEqual({
    success: false,
    error: '任务不存在',
  });
});

describe('actions', () => {
  const download = (name: string): string => {
    const path = join(desktop.platform.folders.downloads, name);
    writeFileSync(path, '');
    return path;
  };

  test('questions, pipelines and free events go to the page; a document is opened', async () => {
    // Without a delay the job is due at once, and creating it waits for the run, so the returned
    // job already shows the result.
    const run = async (type: string, params = {}) =>
      (await create({ type: 'once', solutionId: 'law-firm', action: { type, params } })).job;
    const asked = await run('agent_query');
    expect(asked).toMatchObject({ status: 'completed', runCount: 1 });
    const piped = await run('pipeline', { template_id: 'invoice-summary' });
    const free = await run('custom_ipc', { data: { month: 3 } });
    const target = download('台账.xlsx');
    await run('open_app', { target });

    // What may carry macros waits for a press on its notice.
    const old = download('台账.xls');
    await run('open_app', { target: old });
    // The second document has only led to a notice so far; its run counts as done all the same,
    // with `notified` as its output below.
    expect(desktop.recorded.opened).toEqual([target]);
    desktop.recorded.notices.at(-1)?.onClick?.();
    await vi.waitFor(() => expect(desktop.recorded.opened).toEqual([target, old]));

    // The action names no query, so the label takes its place.
    expect(window.sent('scheduler:agentQuery')).toEqual([
      {
        jobId: asked.id,
        label: '对账',
        query: '对账',
        solutionId: 'law-firm',
        agentBaseUrl: 'http://localhost:8002',
      },
    ]);
    expect(window.sent('scheduler:pipelineTrigger')).toEqual([
      { jobId: piped.id, label: '对账', templateId: 'invoice-summary' },
    ]);
    expect(window.sent('scheduler:custom')).toEqual([{ jobId: free.id, month: 3 }]);
    expect(runs().map(({ output }) => output)).toEqual([
      { queued: true, query: '对账' },
      { triggered: true },
      { emitted: 'scheduler:custom' },
      { opened: target },
      { notified: true },
    ]);
  });

  // The parameters are functions because the table is built before a test begins, when there is no
  // `desktop` for `download` to write to.
  test.each([
    ['open_app', () => ({}), '缺少目标路径'],
    ['open_app', () => ({ target: '/etc/hosts' }), '路径不在允许的目录中'],
    ['open_app', () => ({ target: download('setup.exe') }), '出于安全考虑'],
    ['custom_ipc', () => ({ channel: 'auth:callback' }), '不允许的事件名称'],
    ['custom_ipc', () => ({ channel: 'scheduler:navigate' }), '不允许的事件名称'],
    ['format_disk', () => ({}), '未知的 action 类型: format_disk'],
  ])('%s fails and does nothing (%#)', async (type, params, error) => {
    const { job } = await create({ type: 'once', action: { type, params: params() } });
    expect(job).toMatchObject({ status: 'failed', runCount: 1 });
    expect(runs()[0]?.error).toContain(error);
    // The one event is the report of the failed run, so nothing reached the page under the refused
    // names.
    expect(window.events).toHaveLength(1);
    expect(desktop.recorded.opened).toEqual([]);
  });

  test('a click on a notice leads only to allowed routes, web addresses and documents', async () => {
    const report = download('报告.pdf');
    // Each kind of click comes with one target that is refused and one that is let through.
    const clicks = [
      ['navigate', '/settings?x=1'],
      ['navigate', '/solution/law-firm'],
      ['open_url', 'file:///etc/hosts'],
      ['open_url', 'https://example.com/'],
      ['open_file', download('run.bat')],
      ['open_file', report],
    ];
    for (const [type, target] of clicks) {
      await desktop.call('scheduler:notify', {
        title: '提醒',
        body: '',
        onClick: { type, target },
        alsoToast: false,
      });
      // Presses the notice just shown. The click is handled in the background, so the outcome is
      // awaited after the loop.
      desktop.recorded.notices.at(-1)?.onClick?.();
    }
    await vi.waitFor(() =>
      expect(desktop.recorded.opened).toEqual(['https://example.com/', report]),
    );
    expect(window.sent('scheduler:navigate')).toEqual([{ route: '/solution/law-firm' }]);
  });

  test('where the system shows no notices, the page is told in any case', async () => {
    Object.assign(desktop.platform.notices, { supported: false });
    await desktop.call('scheduler:notify', { title: '提醒', body: '对账', alsoToast: false });
    // `toEqual` passes over undefined fields, so the missing urgency needs no mention.
    expect(window.sent('scheduler:toast')).toEqual([{ title: '提醒', body: '对账', stays: true }]);
    expect(window.sent('scheduler:notice')).toEqual([{ title: '提醒', body: '对账' }]);
    expect(notices()).toEqual([]);

    Object.assign(desktop.platform.notices, { supported: true });
    await desktop.call('scheduler:notify', { title: '开庭', body: '', alsoToast: false });
    // Here the system takes the notice and reports the failure later. The toast must come then
    // too, although the request asked for none.
    desktop.recorded.notices.at(-1)?.onFailed?.();
    expect(window.sent('scheduler:toast').at(-1)).toMatchObject({ title: '开庭', stays: true });
  });
});

describe('watching a folder', () => {
  // Sorted, because the order in which files are reported is not fixed.
  const reported = (): string[] =>
    (window.sent('scheduler:custom') as { triggerData: { event: string; fileName: string } }[])
      .map(({ triggerData }) => `${triggerData.event} ${triggerData.fileName}`)
      .toSorted();
  const untilReported = (line: string) =>
    vi.waitFor(() => expect(reported()).toContain(line), { timeout: 20_000 });

  test('fires once for each finished file of the wanted types', { tags: 'linux' }, async () => {
    // The dot is in a folder above the watched one and must not hide what lies inside, unlike
    // `.hidden` further down.
    const folder = join(desktop.platform.folders.documents, '.同步盘', '发票');
    const put = (name: string): void => appendFileSync(join(folder, name), 'x');
    // Two levels of folders: a file in the first is reported, one in the second is too deep.
    for (const name of ['三月/深处', '.hidden']) mkdirSync(join(folder, name), { recursive: true });
    put('old.pdf');
    // A link that leads out of the watched folder; the file put behind it must not be reported.
    symlinkSync(mkdtempSync(join(desktop.root, 'outside-')), join(folder, '外部'));
    // The types come with and without a dot and in either case, and match `SCAN.PDF` and
    // `Q1.xlsx`. `watchChange` is text here and not `true`, so the addition to `old.pdf` goes
    // unreported.
    await create({
      type: 'watch',
      watchPath: folder,
      watchFileTypes: ['pdf', '.XLSX'],
      action: { type: 'custom_ipc', params: { watchChange: 'true' } },
    });
    for (const name of [
      'old.pdf',
      '外部/c.pdf',
      'notes.txt',
      '.draft.pdf',
      '~$Q1.xlsx',
      '.hidden/a.pdf',
      '三月/深处/b.pdf',
      '三月/Q1.xlsx',
      'SCAN.PDF',
    ])
      put(name);
    // Grows for about 2.4 seconds in steps of 300 ms, and must be reported once, not at each step.
    for (let part = 0; part < 8; part += 1) {
      put('growing.pdf');
      await wait(300);
    }
    await untilReported('file_added growing.pdf');
    // This file was finished last, so the others have had their time, and a wrong report would
    // stand in the list by now.
    expect(reported()).toEqual([
      'file_added Q1.xlsx',
      'file_added SCAN.PDF',
      'file_added growing.pdf',
    ]);
  });

  test(
    'files that come together are one notice, which names them; a query still gets each',
    { tags: 'linux' },
    async () => {
      // The folder isn't made here. Creating the job must have made it before it answers, or the
      // writes below would fail.
      const watchPath = join(desktop.platform.folders.documents, '收件箱');
      const query = { type: 'agent_query', params: {} };
      await create({
        type: 'watch',
        watchPath,
        action: { type: 'notify', params: { body: '新文件' } },
      });
      await create({ type: 'watch', watchPath, action: query });
      for (let at = 0; at < 200; at += 1) writeFileSync(join(watchPath, `合同${at}.pdf`), 'x');
      await vi.waitFor(() => expect(window.sent('scheduler:agentQuery')).toHaveLength(200), 20_000);
      await vi.waitFor(() => expect(notices()).toHaveLength(1), 20_000);
      // Leaves time for a second notice, which would show that the files had been split up.
      await wait(2000);
      // Three names, the total and then the job's own text on a line of its own. Which three come
      // first is left open.
      expect(desktop.recorded.notices.map(({ body }) => body)).toEqual([
        expect.stringMatching(/^(「合同\d+\.pdf」){3}等 200 个文件\n新文件$/),
      ]);
    },
  );

  test(
    'a folder elsewhere is refused until the user picks it; then changes are reported on request',
    { tags: 'linux' },
    async () => {
      const watchPath = join(desktop.root, 'drive-d');
      // The watched folder is itself a link. That is allowed, while links inside a watched folder
      // are not followed.
      symlinkSync(mkdtempSync(join(desktop.root, 'disk-')), watchPath);
      writeFileSync(join(watchPath, '台账.xlsx'), '1');
      const request = {
        type: 'watch',
        watchPath,
        action: { type: 'custom_ipc', params: { watchChange: true } },
      };
      expect(await create(request)).toMatchObject({
        job: { status: 'failed' },
        error: `watchPath 不在允许的目录中: ${watchPath}`,
      });
      // The next folder dialog answers with this path, and picking it there is what allows it to
      // be watched.
      desktop.picks.push([watchPath]);
      expect(await desktop.call('scheduler:selectWatchDir')).toBe(watchPath);
      await create(request);
      // The file was there before the job, so writing to it is a change and not an addition.
      writeFileSync(join(watchPath, '台账.xlsx'), '12');
      await untilReported('file_changed 台账.xlsx');
    },
  );
});
