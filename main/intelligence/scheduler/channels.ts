import { intelligenceRows } from '#bridge/intelligence.ts';
import { platform } from '../../platform/index.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
import { listOpenJobRows } from '../../storage/tables/scheduled-jobs.ts';
import { checkedText } from '../../support/values/checked.ts';
import { approvePath } from '../../support/guards.ts';
import { getCronPresets } from './presets.ts';
import { db, page } from './state.ts';

export { setSchedulerDb, setSchedulerMainWindow } from './state.ts';

let loading: Promise<typeof import('./jobs.ts')> | undefined;
/** Its libraries are loaded with the first job: most starts have none. */
const jobs = () => (loading ??= import('./jobs.ts'));

export async function initScheduler(): Promise<void> {
  let count = 0;
  try {
    const rows = db ? listOpenJobRows(db) : [];
    if (rows.length > 0) count = (await jobs()).loadPersistedJobs(rows);
  } catch (error) {
    console.error('[Scheduler] 加载持久化任务失败:', error);
  }
  console.log(`[Scheduler] 初始化完成，当前活跃任务: ${count}`);
}

export async function destroyScheduler(): Promise<void> {
  await (await loading)?.stopAllJobs();
  console.log('[Scheduler] 已停止所有任务');
}

async function selectWatchDir(): Promise<string | null> {
  const options = { title: '选择要监控的文件夹', parent: page.window };
  return approvePath(await platform.dialogs.chooseFolder(options)) ?? null;
}

export const setupSchedulerIPC = () =>
  registerChannels(intelligenceRows.scheduler, {
    'scheduler:create': (request) => attempt(async () => (await jobs()).createJob(request)),
    'scheduler:list': async (solutionId) => (await jobs()).listJobs(checkedText(solutionId ?? '')),
    'scheduler:get': async (id) => (await jobs()).getJob(checkedText(id)),
    'scheduler:pause': async (id) => (await jobs()).pauseJob(checkedText(id)),
    'scheduler:resume': async (id) => (await jobs()).resumeJob(checkedText(id)),
    'scheduler:delete': async (id) => (await jobs()).deleteJob(checkedText(id)),
    'scheduler:trigger': async (id) => (await jobs()).triggerJob(checkedText(id)),
    'scheduler:notify': (request) =>
      attempt(async () => {
        (await import('./notify.ts')).sendSystemNotification(request);
        return { success: true };
      }),
    'scheduler:presets': getCronPresets,
    'scheduler:validateCron': async (expr) => ({
      valid: (await import('./clock.ts')).isValidCron(expr),
      expr,
    }),
    'scheduler:selectWatchDir': selectWatchDir,
  });
