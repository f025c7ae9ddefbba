/*
 * Keeps the updater's last report in one state and draws a strip to match it. Reports come in over
 * the bridge and are merged by withStatus with what is shown; the buttons call the updater and set
 * the same state at once, without waiting for a report. Where the bridge has no updater, nothing
 * is drawn.
 */
import { CircleAlert, LoaderCircle } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button } from '../../ui/actions/Button.tsx';
import { BannerShell } from './BannerShell.tsx';
import {
  formatTransferSize,
  nothingNew,
  withStatus,
  type UpdateShown,
  type UpdateStatus,
} from './update-state.ts';

type Downloading = Extract<UpdateStatus, { status: 'downloading' }>;

function progressText(report: Downloading): string {
  const { version = '', progress = 0, transferred = 0, total, bytesPerSecond } = report;
  // Parts that don't apply are falsy and get filtered out: without a total the sizes go, with a
  // speed of 0 the speed goes. 1536 of 5242880 bytes at 900 a second read "1.5 KB / 5.0 MB" and
  // "900 B/s".
  return [
    `正在下载 v${version}... ${progress}%`,
    total !== undefined && `${formatTransferSize(transferred)} / ${formatTransferSize(total)}`,
    bytesPerSecond && `${formatTransferSize(bytesPerSecond)}/s`,
  ]
    .filter(Boolean)
    .join('　');
}

/** From the offer of a new version to its installation. */
export function UpdateBanner() {
  const [shown, setShown] = useState<UpdateShown>(nothingNew);
  const updater = globalThis.zideverBridge?.updater;

  // What onStatus returns becomes the effect's cleanup. The function form of setShown merges into
  // the latest state, not the one of the first render.
  useEffect(
    () => updater?.onStatus((next) => setShown((before) => withStatus(before, next))),
    [updater],
  );

  const { status, dismissed } = shown;
  if (!updater || !status || dismissed) return null;
  // The status stays, marked as put away: withStatus keeps that mark through an error and drops it
  // with any other report.
  const dismiss = (): void => setShown({ status, dismissed: true });

  switch (status.status) {
    case 'available': {
      const { version = '' } = status;
      const install = (): void => {
        updater.download();
        // Shows 0% before the first report and holds the version, which withStatus carries into
        // progress reports that lack it.
        setShown({ status: { status: 'downloading', version, progress: 0 }, dismissed: false });
      };
      return (
        <BannerShell tone="primary">
          <span>新版本 v{version} 可用</span>
          <Button size="small" onClick={install}>
            立即安装
          </Button>
          <Button look="quiet" size="small" onClick={dismiss}>
            稍后
          </Button>
        </BannerShell>
      );
    }
    case 'downloading':
      return (
        <BannerShell tone="primary">
          <LoaderCircle aria-hidden className="animate-spin text-accent" />
          <span className="tabular-nums">{progressText(status)}</span>
        </BannerShell>
      );
    case 'installing':
      return (
        <BannerShell tone="primary">
          <LoaderCircle aria-hidden className="animate-spin text-accent" />
          正在安装 v{status.version}，即将重启...
        </BannerShell>
      );
    case 'error': {
      const retry = (): void => {
        updater.check();
        // Hides the strip until the next report. An error that follows is shown, as nothing counts
        // as put away any more.
        setShown(nothingNew);
      };
      return (
        <BannerShell tone="danger">
          <CircleAlert aria-hidden />
          <span className="min-w-0 wrap-anywhere">更新失败: {status.error || '未知错误'}</span>
          <Button size="small" onClick={retry}>
            重试
          </Button>
          <Button look="quiet" size="small" onClick={dismiss}>
            关闭
          </Button>
        </BannerShell>
      );
    }
    default:
      return null;
  }
}
