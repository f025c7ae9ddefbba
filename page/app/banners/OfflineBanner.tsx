/*
 * Shows a strip with an icon and a text for as long as the connection is degraded or offline, and
 * a button to check again. The mode comes from the connectivity store, and both the button and the
 * browser's `online` event ask that store for a new check, so the strip changes only when the
 * stored mode does.
 */
import { TriangleAlert, WifiOff } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button } from '../../ui/actions/Button.tsx';
import { useConnectivityStore } from '../../session/connectivity.ts';

const looks = {
  degraded: {
    icon: TriangleAlert,
    tint: 'bg-warn/12',
    sign: 'text-warn',
    text: '网络连接不稳定 — AI 对话可能不可用，本地计算和已缓存数据仍可使用',
  },
  offline: {
    icon: WifiOff,
    tint: 'bg-bad/12',
    sign: 'text-bad',
    text: '当前处于离线模式 — 仅本地计算和已缓存数据可用',
  },
};

/** A strip above every screen; the screens make room for it by its `data-strip`. */
export function OfflineBanner() {
  const { mode, checkConnectivity } = useConnectivityStore();
  const [checking, setChecking] = useState(false);

  // Before the work screen nobody watches the connection: the strip would stay after the network is back.
  useEffect(() => {
    // The listener exists only while offline; in degraded mode a new check from here takes the
    // button.
    if (mode !== 'offline') return undefined;
    const back = (): void => void checkConnectivity();
    window.addEventListener('online', back);
    return () => window.removeEventListener('online', back);
  }, [mode, checkConnectivity]);

  // Has to come after the hooks, which React needs in the same order at every render, and before
  // the lookup, as `looks` has no entry for 'online'.
  if (mode === 'online') return null;

  const { icon: Icon, tint, sign, text } = looks[mode];
  const check = async (): Promise<void> => {
    setChecking(true);
    await checkConnectivity();
    // The component stays mounted while it draws nothing, so without this reset the button would
    // still be busy when the strip next appears.
    setChecking(false);
  };
  return (
    <div data-strip className="sticky top-0 z-30 bg-window">
      <div role="status" className={`flex h-9 items-center gap-2 px-4 ${tint}`}>
        <Icon aria-hidden className={sign} />
        <p className="min-w-0 flex-1 truncate" title={text}>
          {text}
        </p>
        <Button look="quiet" size="small" busy={checking} onClick={() => void check()}>
          重新检测
        </Button>
      </div>
    </div>
  );
}
