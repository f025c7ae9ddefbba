/*
 * Shows the connectivity mode from the session store as a coloured word in a live region, so that
 * screen readers hear of a change.
 */
import { useConnectivityStore, type ConnectivityMode } from '#page/session/connectivity.ts';
import { Status } from '#page/ui/data/Status.tsx';
import type { Tone } from '#page/ui/look/tone.ts';

/**
 * Keyed by `ConnectivityMode`: a mode added there won't compile until it has a text and tone here.
 */
const states: Record<ConnectivityMode, [text: string, tone: Tone]> = {
  online: ['在线', 'good'],
  degraded: ['不稳定', 'warn'],
  offline: ['离线', 'bad'],
};

export function NetworkStatusIndicator() {
  const [text, tone] = states[useConnectivityStore((state) => state.mode)];
  return (
    <div role="status" className="flex" aria-label={`网络状态: ${text}`}>
      <Status tone={tone}>{text}</Status>
    </div>
  );
}
