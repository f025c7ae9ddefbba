/*
 * Opens the download functions to the page and checks the arguments of each call first. The limit
 * on starts sits here and not in startDownload, so code that calls that function directly isn't
 * held back by it.
 */
import { shellRows } from '#bridge/shell.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { isBoolean, isRecord, isText, optional, recordWith } from '../../support/values/checked.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { cancelDownload, refused, runningDownloads, startDownload } from './downloads.ts';
import { verifyDownload } from './verify.ts';

export { setDownloadManagerMainWindow } from './downloads.ts';

const maybeText = optional(isText);
const isHeaders = (value: unknown): value is Record<string, string> =>
  isRecord(value) && Object.values(value).every(isText);
const isRequest = recordWith({
  url: isText,
  savePath: maybeText,
  fileName: maybeText,
  overwrite: optional(isBoolean),
  headers: optional(isHeaders),
  expectedHash: maybeText,
  hashAlgorithm: maybeText,
});

/**
 * The limit is asked before startDownload looks at the request, so a start that is then refused,
 * for its address for example, still uses up one of the five.
 */
export const setupDownloadManagerIPC = () =>
  registerChannels(shellRows.download, {
    'download:start': withArgs([isRequest], (request) =>
      ipcRateLimit('download:start', 5)
        ? startDownload(request)
        : refused(request.url, '下载频率超限，请稍后重试'),
    ),
    'download:cancel': withArgs([isText], cancelDownload),
    'download:status': noArgs(runningDownloads),
    'download:verify': withArgs([isText, isText, maybeText], verifyDownload),
  });
