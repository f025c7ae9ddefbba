import type { UpdateClient } from '../platform.ts';

const silent = () => () => {};

/** For a program that was started from its source folder: whoever has that keeps it current himself. */
export const noUpdates: UpdateClient = {
  check: () => Promise.resolve(),
  download: () => Promise.reject(new Error('没有可下载的更新')),
  quitAndInstall: () => {},
  onAvailable: silent,
  onNone: silent,
  onProgress: silent,
  onDownloaded: silent,
  onError: silent,
};
