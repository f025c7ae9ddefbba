import { shellRows } from '#bridge/shell.ts';
import { registerChannels } from '../../platform/register.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { cancelDownload, refused, runningDownloads, startDownload } from './downloads.ts';
import { verifyDownload } from './verify.ts';

export { setDownloadManagerMainWindow } from './downloads.ts';

export const setupDownloadManagerIPC = () =>
  registerChannels(shellRows.download, {
    'download:start': (request) =>
      ipcRateLimit('download:start', 5)
        ? startDownload(request)
        : refused(request.url, '下载频率超限，请稍后重试'),
    'download:cancel': cancelDownload,
    'download:status': runningDownloads,
    'download:verify': verifyDownload,
  });
