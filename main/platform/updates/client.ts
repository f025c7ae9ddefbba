import { readdir, rm } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { errorMessage } from '../../support/error-message.ts';
import { fileDigest } from '../../support/fetch/digest.ts';
import { discardPartial, fetchFile, landPartial } from '../../support/fetch/fetch-file.ts';
import { platform, type UpdateClient, type UpdateProgress } from '../index.ts';
import { signal } from '../signal.ts';
import { fetchRelease, isNewer, type Release } from './feed.ts';
import { installAfter, isPublishedBy } from './installer.ts';

export interface UpdateSettings {
  /** Address of the feed. */
  feed: string;
  /** Whose signature the feed must carry: an Ed25519 key, DER in Base64. */
  key?: string;
  /** On Windows the subject of the certificate that packages are signed with. */
  publisher?: string;
}

const PROGRESS_MS = 500;
const REFUSED = '安装包安全校验失败';

const folder = (): string => join(platform.folders.userData, 'updates');
const fileOf = ({ version, file }: Release): string =>
  join(folder(), `Kiv-Zidever-${version}${extname(file)}`);

/** Packages of other versions are of no use any more. */
async function tidy(keep?: Release): Promise<void> {
  const names = await readdir(folder()).catch(() => []);
  const old = names.filter((name) => !keep || !join(folder(), name).startsWith(fileOf(keep)));
  await Promise.allSettled(old.map((name) => rm(join(folder(), name))));
}

/** Tells the progress twice a second; what an earlier try had fetched doesn't count as speed. */
function meter(total: number, tell: (progress: UpdateProgress) => void) {
  const began = Date.now();
  let first = Infinity;
  let last = 0;
  return (transferred: number): void => {
    first = Math.min(first, transferred);
    if (Date.now() - last < PROGRESS_MS && transferred < total) return;
    last = Date.now();
    const seconds = Math.max(last - began, 1) / 1000;
    const bytesPerSecond = Math.round((transferred - first) / seconds);
    tell({ percent: (transferred / total) * 100, bytesPerSecond, transferred, total });
  };
}

/** Keeps the installed program current from a signed feed. */
export function updateClient({ feed, key, publisher }: UpdateSettings): UpdateClient {
  const available = signal<[string]>();
  const none = signal();
  const progress = signal<[UpdateProgress]>();
  const downloaded = signal<[{ version: string; file: string }]>();
  const failed = signal<[string]>();
  let found: Release | undefined;
  let download: Promise<void> | undefined;

  /** The very file that the feed describes, from the publisher it should be from. */
  const isGenuine = async (): Promise<boolean> => {
    if (!found) return false;
    const digest = await fileDigest(fileOf(found)).catch(() => undefined);
    return digest === found.sha256 && isPublishedBy(publisher, fileOf(found));
  };

  const fetchPackage = async (release: Release): Promise<void> => {
    const { file, size } = release;
    const partial = `${fileOf(release)}.part`;
    const tooMuch = new AbortController();
    const report = meter(size, progress.emit);
    try {
      await fetchFile({
        url: new URL(file, feed).href,
        partial,
        checked: true,
        signal: tooMuch.signal,
        onProgress: (received) => {
          if (received > size) tooMuch.abort();
          else report(received);
        },
      });
    } catch (error) {
      if (!tooMuch.signal.aborted) throw error;
      await discardPartial(partial);
      throw new Error(REFUSED, { cause: error });
    }
    await landPartial(partial, fileOf(release));
  };

  const run = async (release: Release): Promise<void> => {
    // It may be there since a start whose installation was called off.
    if (!(await isGenuine())) {
      await fetchPackage(release);
      if (!(await isGenuine())) {
        await rm(fileOf(release), { force: true });
        throw new Error(REFUSED);
      }
    }
    downloaded.emit({ version: release.version, file: fileOf(release) });
  };

  const install = async (): Promise<void> => {
    if (!found || !(await isGenuine())) throw new Error(REFUSED);
    const ourselves = [process.execPath, ...process.argv.slice(1, 2)];
    await installAfter(process.pid, fileOf(found), ourselves);
    platform.lifecycle.quit();
  };

  return {
    check: async () => {
      const release = await fetchRelease(feed, key);
      // An offer now would hide how far the download is.
      if (download) return;
      found = isNewer(release.version, platform.app.version) ? release : undefined;
      await tidy(found);
      if (found) available.emit(found.version);
      else none.emit();
    },
    download: async () => {
      if (!found) throw new Error('没有可下载的更新');
      download ??= run(found).finally(() => {
        download = undefined;
      });
      await download;
    },
    quitAndInstall: () => {
      install().catch((error: unknown) => failed.emit(errorMessage(error)));
    },
    onAvailable: available.listen,
    onNone: none.listen,
    onProgress: progress.listen,
    onDownloaded: downloaded.listen,
    onError: failed.listen,
  };
}
