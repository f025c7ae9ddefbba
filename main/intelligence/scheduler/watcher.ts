import { mkdirSync, realpathSync, statSync } from 'node:fs';
import { basename, dirname, extname, join, relative, resolve, sep } from 'node:path';
import { watch } from 'chokidar';
import type { ScheduledJob, WatchTriggerData } from '#bridge/records/scheduler.ts';
import { isReadPathAllowed } from '../../support/guards.ts';
import { takesEachFile } from './actions.ts';
import { together } from './together.ts';
import type { Trigger } from './trigger.ts';

/** Hidden names, the lock files of Office, and downloads that are still under way. */
const NOT_A_DOCUMENT = /^\.|^~\$|\.(crdownload|part)$/i;

function prepareFolder(watchPath: string | undefined, checkedBefore: boolean): string {
  if (!watchPath) throw new Error('watch 类型任务缺少 watchPath');
  const allowed = isReadPathAllowed(watchPath);
  if (!allowed && !checkedBefore) throw new Error(`watchPath 不在允许的目录中: ${watchPath}`);
  try {
    if (allowed) mkdirSync(watchPath, { recursive: true });
    else statSync(watchPath);
  } catch (error) {
    throw new Error(`无法创建监控目录: ${watchPath}`, { cause: error });
  }
  return resolve(watchPath);
}

/**
 * `checkedBefore` is for a job whose folder passed the guard when it was created: the guard forgets at a restart what
 * the user once picked in a dialog.
 */
export function startFileWatcher(
  job: ScheduledJob,
  run: (files: WatchTriggerData[]) => void,
  checkedBefore: boolean,
): Trigger {
  const named = prepareFolder(job.watchPath, checkedBefore);
  // The folder itself may be reached through a link; a link in it could lead anywhere.
  const folder = realpathSync.native(named);
  const types = (job.watchFileTypes ?? []).map((type) => type.toLowerCase().replace(/^\.?/, '.'));
  const watcher = watch(folder, {
    // Only below the folder: its own parents may be called anything.
    ignored: (path) =>
      relative(folder, path)
        .split(sep)
        .some((name) => NOT_A_DOCUMENT.test(name)),
    ignoreInitial: true,
    followSymlinks: false,
    depth: 1,
    awaitWriteFinish: { stabilityThreshold: 2000, pollInterval: 500 },
  });

  const arriving = together(run);
  const report = (event: WatchTriggerData['event'], path: string): void => {
    const filePath = join(named, relative(folder, path));
    if (types.length > 0 && !types.includes(extname(filePath).toLowerCase())) return;
    const fileName = basename(filePath);
    if (event === 'file_added') {
      console.log(`[Scheduler] 检测到新文件: ${fileName} → 触发任务 "${job.label}"`);
    }
    const file = { event, filePath, fileName, dirPath: dirname(filePath) };
    if (takesEachFile(job.action)) run([file]);
    else arriving.add(file);
  };
  watcher.on('add', (path) => report('file_added', path));
  if (job.action.params?.['watchChange'] === true) {
    watcher.on('change', (path) => report('file_changed', path));
  }
  watcher.on('error', (error) => {
    console.error(`[Scheduler] 文件监控错误 (${folder}):`, (error as Error).message);
  });

  let settle: () => void;
  const ready = new Promise<void>((done) => {
    settle = done;
    watcher.once('ready', done).once('error', () => done());
  });
  return {
    ready,
    stop: () => {
      settle();
      arriving.stop();
      return watcher.close();
    },
  };
}
