/*
 * Shows a short message when the connectivity mode changes. One effect compares the mode with the
 * last one seen and opens the message; the other times its fading and removal. A change while a
 * message is up replaces it and starts the timing anew.
 */
import { useEffect, useRef, useState } from 'react';
import { toneText } from '../../ui/look/tone.ts';
import { useConnectivityStore, type ConnectivityMode } from '../../session/connectivity.ts';

const texts = {
  online: { tone: 'good', sign: '✓', text: '网络连接已恢复' },
  degraded: { tone: 'warn', sign: '⚠', text: '网络连接不稳定' },
  offline: { tone: 'bad', sign: '✕', text: '已进入离线模式' },
} as const;

const SHOWN_MS = 3500;
const FADE_MS = 400;

/** Says in passing that the connection has changed; below it is room for what the screens have to say about it. */
export function NetworkToast() {
  const mode = useConnectivityStore((state) => state.mode);
  // Begins with the current mode, so that mounting announces nothing.
  const last = useRef(mode);
  const [shown, setShown] = useState<{ id: number; mode: ConnectivityMode }>();
  const [leaving, setLeaving] = useState(false);

  useEffect(() => {
    if (last.current === mode) return;
    last.current = mode;
    setLeaving(false);
    // The id serves as the element's key: a new message gets a new element and appears with its
    // animation again.
    setShown({ id: Date.now(), mode });
  }, [mode]);

  useEffect(() => {
    if (!shown) return undefined;
    const fade = setTimeout(() => setLeaving(true), SHOWN_MS);
    // Removed after 3500 + 400 = 3900 ms. `FADE_MS` has to match the `duration-400` class, or the
    // message vanishes mid-fade or lingers unseen.
    const remove = setTimeout(() => setShown(undefined), SHOWN_MS + FADE_MS);
    // Without this, the timers of a replaced message would fade and remove its successor too
    // early.
    return () => {
      clearTimeout(fade);
      clearTimeout(remove);
    };
  }, [shown]);

  if (!shown) return null;
  const { tone, sign, text } = texts[shown.mode];
  return (
    <div
      key={shown.id}
      role="status"
      className={`fixed right-4 bottom-[calc(var(--foot)+3.25rem)] z-50 flex animate-appear items-center gap-2 rounded-panel border border-line bg-raised px-3 py-2.5 shadow-float transition-opacity duration-400 ${leaving ? 'opacity-0' : ''}`}
    >
      <span aria-hidden className={toneText[tone]}>
        {sign}
      </span>
      {text}
    </div>
  );
}
