/*
 * Decides when the stored jobs run and answers the page's scheduler calls. Rows are loaded at the
 * start, after an exchange of the database and on sign-in; sign-out and the end stop the jobs
 * again. `latest` and `isUserAway` are the shared state: a load takes a new symbol, and one that
 * finds another in its place after an `await` drops its rows. Until `initScheduler` has run,
 * sign-ins and exchanges load nothing.
 */
import { accountOf } from '#bridge/rules/account.ts';
import { intelligenceRows } from '#bridge/intelligence.ts';
import { platform } from '../../platform/index.ts';
import { attempting, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { onExchange } from '../../storage/database/database.ts';
import { onSignIn, onSignOut } from '../../storage/session/account.ts';
import { loadSession } from '../../storage/session/session.ts';
import { anything, isText, optional, withMessage } from '../../support/values/checked.ts';
import { listOpenJobRows } from '../../storage/tables/scheduled-jobs.ts';
import { approvePath } from '../../support/guards.ts';
import { db } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';
import { getCronPresets } from './presets.ts';

export { setSchedulerDb, setSchedulerMainWindow } from './state.ts';

/**
 * Stays undefined until a call or a row needs a job, which also tells sign-out and the end that
 * there is nothing to stop.
 */
let loading: Promise<typeof import('./jobs.ts')> | undefined;
/** Its libraries are loaded with the first job: most starts have none. */
const jobs = () => (loading ??= import('./jobs.ts'));

/** Of the load under way; a later one, or the end, makes it void. */
let latest: symbol | undefined;
/** Jobs name clients. So they rest once their user has signed out, as they do while the program is closed. */
let isUserAway = false;

async function loadJobs(): Promise<number> {
  const mine = (latest = Symbol('load'));
  try {
    const rows = db && !isUserAway ? listOpenJobRows(db) : [];
    if (rows.length === 0) return 0;
    const { loadPersistedJobs } = await jobs();
    // A sign-out during the import puts another symbol here, so rows read for the user who left
    // are not started. No `await` lies between this check and the load.
    return latest === mine ? loadPersistedJobs(rows) : 0;
  } catch (error) {
    console.error('[Scheduler] 加载持久化任务失败:', error);
    return 0;
  }
}

export async function initScheduler(): Promise<void> {
  if (latest) return;
  const mine = (latest = Symbol('start'));
  const user = accountOf((await loadSession())['auth_user']);
  // Somebody may have signed in or out meanwhile.
  if (latest !== mine) return;
  // With nobody signed in, jobs rest only if the database has an account; one without an account
  // runs its jobs regardless.
  isUserAway = user === undefined && Boolean(db?.account);
  const count = await loadJobs();
  console.log(`[Scheduler] 初始化完成，当前活跃任务: ${count}`);
}

function reload(): void {
  if (latest) void loadJobs();
}
onExchange(reload);
onSignIn(() => {
  isUserAway = false;
  reload();
});
onSignOut(() => {
  isUserAway = true;
  // Set only after a start: a symbol put here earlier would make `initScheduler` return at once.
  if (latest) latest = Symbol('nobody');
  void loading?.then(({ stopAllJobs }) => stopAllJobs());
});

export async function destroyScheduler(): Promise<void> {
  // Cleared first, so that a load still waiting for the import starts nothing once it goes on, and
  // `initScheduler` can run again.
  latest = undefined;
  await (await loading)?.stopAllJobs();
  console.log('[Scheduler] 已停止所有任务');
}

async function selectWatchDir(): Promise<string | null> {
  const options = { title: '选择要监控的文件夹', parent: mainPage.window };
  return approvePath(await platform.dialogs.chooseFolder(options)) ?? null;
}

const isId = withMessage(isText, '参数格式不正确');

/**
 * `create` and `notify` take anything here because `createJob` and `sendSystemNotification` check
 * the shape themselves and throw.
 */
export const setupSchedulerIPC = () =>
  registerChannels(intelligenceRows.scheduler, {
    'scheduler:create': attempting([anything], async (request) =>
      (await jobs()).createJob(request),
    ),
    'scheduler:list': withArgs(
      [withMessage(optional(isText), '参数格式不正确')],
      async (solutionId) => (await jobs()).listJobs(solutionId),
    ),
    'scheduler:get': withArgs([isId], async (id) => (await jobs()).getJob(id)),
    'scheduler:pause': withArgs([isId], async (id) => (await jobs()).pauseJob(id)),
    'scheduler:resume': withArgs([isId], async (id) => (await jobs()).resumeJob(id)),
    'scheduler:delete': withArgs([isId], async (id) => (await jobs()).deleteJob(id)),
    'scheduler:trigger': withArgs([isId], async (id) => (await jobs()).triggerJob(id)),
    'scheduler:notify': attempting([anything], async (request) => {
      // Success means that the request had the right shape and was passed on; a notice that fails
      // later is not reported here.
      (await import('./notify.ts')).sendSystemNotification(request);
      return { success: true };
    }),
    'scheduler:presets': noArgs(getCronPresets),
    'scheduler:validateCron': withArgs(
      [isText],
      async (expr) => ({
        valid: (await import('./clock.ts')).isValidCron(expr),
        expr,
      }),
      () => ({ valid: false, expr: '' }),
    ),
    'scheduler:selectWatchDir': noArgs(selectWatchDir),
  });
