import { shellRows, type DownloadRequest } from '#bridge/shell.ts';
import { registerChannels } from '../../platform/register.ts';
import { isRecord, isText, optional, recordWith, withArgs } from '../../support/values/checked.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { cancelDownload, refused, runningDownloads, startDownload } from './downloads.ts';
import { verifyDownload } from './verify.ts';

export { setDownloadManagerMainWindow } from './downloads.ts';

const maybeText = optional(isText);
const isRequest = recordWith({
  url: isText,
  savePath: maybeText,
  fileName: maybeText,
  overwrite: optional((value) => typeof value === 'boolean'),
  headers: optional((value) => isRecord(value) && Object.values(value).every(isText)),
  expectedHash: maybeText,
  hashAlgorithm: maybeText,
});

export const setupDownloadManagerIPC = () =>
  registerChannels(shellRows.download, {
    'download:start': withArgs([isRequest], (request: DownloadRequest) =>
      ipcRateLimit('download:start', 5)
        ? startDownload(request)
        : refused(request.url, '下载频率超限，请稍后重试'),
    ),
    'download:cancel': withArgs([isText], cancelDownload),
    'download:status': runningDownloads,
    'download:verify': withArgs([isText, isText, maybeText], verifyDownload),
  });
