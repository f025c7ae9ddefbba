/*
 * Downloads files for the page and keeps a record of each one while it runs. startDownload settles
 * all refusals before its first wait, registers the record and hands it to run, which turns errors
 * into answers and removes the record at the end. In between, executeDownload fetches into a
 * partial file beside the target, checks the digest if one is expected and only then moves the
 * file into place. A cancel aborts the record's signal and waits for the same promise that the
 * starter waits for.
 */
import { existsSync } from 'node:fs';
import { join, parse, resolve } from 'node:path';
import type { DownloadProgress, DownloadRequest } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { errorMessage } from '../../support/error-message.ts';
import { isDigest } from '../../support/fetch/digest.ts';
import { discardPartial, fetchFile, landPartial } from '../../support/fetch/fetch-file.ts';
import { isSafeUrl, isFileWriteAllowed } from '../../support/guards.ts';
import type { Received } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { safeFileName } from '#bridge/rules/file-name.ts';
import { extractFileName } from '../../support/files/file-name.ts';
import { verifyFileHash } from './verify.ts';

/**
 * The two times come from different clocks: startTime from Date.now, lastProgressTime from
 * performance.now. They can't be compared with each other.
 */
interface RunningDownload {
  id: string;
  request: Received<DownloadRequest>;
  savePath: string;
  tempPath: string;
  hashAlgorithm: string;
  bytesReceived: number;
  totalBytes: number;
  startTime: number;
  lastProgressTime: number;
  stop: AbortController;
  /**
   * Optional only because run needs the record before its promise exists; startDownload sets it
   * without waiting in between.
   */
  ended?: Promise<DownloadProgress>;
}

/**
 * An entry also holds its target path: while it is here, isTaken refuses a second download to the
 * same place.
 */
const activeDownloads = new Map<string, RunningDownload>();
export const setDownloadManagerMainWindow = mainPage.set;

const PROGRESS_MS = 500;
const EXISTS = '文件已存在，设置 overwrite=true 覆盖';
/**
 * Keeps ids apart that are made in the same millisecond.
 */
let counter = 0;

/** The answer to a download that never began. */
export const refused = (url: string, error: string, savePath = ''): DownloadProgress => ({
  id: '',
  url,
  savePath,
  status: 'failed',
  bytesReceived: 0,
  totalBytes: 0,
  percent: 0,
  speed: 0,
  error,
});

function progressOf(download: RunningDownload): DownloadProgress {
  const { id, request, savePath, bytesReceived, totalBytes, startTime } = download;
  // At least one millisecond, so that the speed is never divided by zero. It is the average since
  // the start, not the speed of the moment.
  const seconds = Math.max(Date.now() - startTime, 1) / 1000;
  return {
    id,
    url: request.url,
    savePath,
    status: 'downloading',
    bytesReceived,
    totalBytes,
    percent: totalBytes > 0 ? Math.round((bytesReceived / totalBytes) * 100) : 0,
    speed: bytesReceived / seconds,
  };
}

export const runningDownloads = (): DownloadProgress[] =>
  [...activeDownloads.values()].map(progressOf);

/** Tells the page and answers the same. */
function report(
  download: RunningDownload,
  change: Partial<DownloadProgress> = {},
): DownloadProgress {
  // The change comes last and so replaces the status downloading that progressOf gives.
  const progress = { ...progressOf(download), ...change };
  mainPage.send('download:progress', progress);
  return progress;
}

const failed = (error: string): Partial<DownloadProgress> => ({
  status: 'failed',
  percent: 0,
  speed: 0,
  error,
});

/**
 * A wrong digest is an ordinary answer here; a failed transfer, a cancel or a taken target is
 * thrown and left to run.
 */
async function executeDownload(download: RunningDownload): Promise<DownloadProgress> {
  const { request, savePath, tempPath, hashAlgorithm, stop } = download;
  const { expectedHash, overwrite } = request;
  await fetchFile({
    url: request.url,
    partial: tempPath,
    headers: request.headers ?? undefined,
    checked: Boolean(expectedHash),
    signal: stop.signal,
    // The counts are kept at each call, but the page hears of them only when more than 500 ms have
    // passed. A status request may therefore be ahead of the last event.
    onProgress: (received, total) => {
      download.bytesReceived = received;
      download.totalBytes = total;
      if (performance.now() - download.lastProgressTime <= PROGRESS_MS) return;
      download.lastProgressTime = performance.now();
      report(download);
    },
  });
  if (expectedHash) {
    report(download, { status: 'verifying' });
    if (!(await verifyFileHash(tempPath, expectedHash, hashAlgorithm, stop.signal))) {
      // verifyFileHash gives false for a digest that was broken off too. Without this line a
      // cancel during the check would be reported as a wrong file.
      stop.signal.throwIfAborted();
      await discardPartial(tempPath);
      const wrong = { ...failed('文件校验失败'), percent: 100, hashMatch: false };
      return { ...report(download, wrong), error: '文件 Hash 校验失败' };
    }
  }
  // The last moment at which a cancel counts, as landPartial isn't given the signal.
  stop.signal.throwIfAborted();
  // Somebody may have put a file there meanwhile.
  if (!overwrite && existsSync(savePath)) throw new Error(EXISTS);
  await landPartial(tempPath, savePath);
  return report(download, { status: 'completed', percent: 100, hashMatch: true });
}

async function run(download: RunningDownload): Promise<DownloadProgress> {
  try {
    return await executeDownload(download);
  } catch (error) {
    // The partial file stays after a failure, so that the next start to this target can go on from
    // it.
    if (!download.stop.signal.aborted) return report(download, failed(errorMessage(error)));
    // Removed before the report, so whoever waits for the end finds it gone. Trouble in removing
    // it doesn't change the answer.
    await discardPartial(download.tempPath).catch(() => {});
    return report(download, failed('用户取消'));
  } finally {
    activeDownloads.delete(download.id);
  }
}

/** Many systems take letters of either case for the same file. */
const isTaken = (savePath: string): boolean =>
  [...activeDownloads.values()].some(
    (other) => other.savePath.toLowerCase() === savePath.toLowerCase(),
  );

/** Answers when the download has ended, well or not. */
export async function startDownload(request: Received<DownloadRequest>): Promise<DownloadProgress> {
  const { url, fileName } = request;
  const hashAlgorithm = request.hashAlgorithm ?? 'sha256';
  if (!isSafeUrl(url)) return refused(url, '仅支持 http/https 协议');
  // A savePath wins over fileName, and an empty one counts as none. Resolving comes first, so
  // /a/b/../c gives the folder /a and the name c.
  const { dir, base } = request.savePath
    ? parse(resolve(request.savePath))
    : { dir: platform.folders.downloads, base: fileName || extractFileName(url) };
  const savePath = join(dir, safeFileName(base));
  // Asked about the final path, after the name was made fit, because that is the one written to.
  if (!isFileWriteAllowed(savePath)) {
    return refused(url, '目标路径不在允许的写入目录中', savePath);
  }
  if (!request.overwrite && existsSync(savePath)) return refused(url, EXISTS, savePath);
  // No wait may come between this and the entry in activeDownloads, or two starts could both find
  // the target free.
  if (isTaken(savePath)) return refused(url, '该文件正在下载', savePath);
  if (!isDigest(hashAlgorithm)) {
    return refused(url, `不支持的校验算法：${hashAlgorithm}`, savePath);
  }

  counter += 1;
  // The name of the partial file depends on the target and not on the id; that is how a later
  // download finds what an earlier one left.
  const download: RunningDownload = {
    id: `dl_${Date.now()}_${counter}`,
    request,
    savePath,
    tempPath: `${savePath}.kiv-download`,
    hashAlgorithm,
    bytesReceived: 0,
    totalBytes: 0,
    startTime: Date.now(),
    lastProgressTime: -Infinity,
    stop: new AbortController(),
  };
  activeDownloads.set(download.id, download);
  download.ended = run(download);
  return download.ended;
}

/** Answers once nothing more is written and the partial file is gone. */
export async function cancelDownload(
  id: string,
): Promise<{ success: true } | { success: false; error: string }> {
  const download = activeDownloads.get(id);
  download?.stop.abort();
  // An unknown id gives undefined and so the same answer as a download that was completed. Any
  // other end counts as cancelled, even a failure of its own.
  const end = await download?.ended;
  // It may have been whole just before.
  return end && end.status !== 'completed'
    ? { success: true }
    : { success: false, error: '下载任务不存在' };
}
