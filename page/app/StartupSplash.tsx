/*
 * Draws nothing for the first 150 ms and then a splash with a pulsing bar, for as long as the
 * parent keeps it mounted.
 */
import { useEffect, useState } from 'react';

/** A quick start does without: it would only flicker, and hold up what follows. */
const DELAY_MS = 150;

export function StartupSplash() {
  const [slow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), DELAY_MS);
    // A start that ends within the delay unmounts the component, and the timer goes with it.
    return () => clearTimeout(timer);
  }, []);
  if (!slow) return undefined;
  return (
    <main aria-busy className="grid h-dvh animate-appear place-items-center">
      <div className="w-60 text-center">
        <h1 className="text-title font-strong">Kiv Zidever</h1>
        <p role="status" className="mt-1 text-muted">
          AI 专业服务 · 正在启动...
        </p>
        <div className="mt-5 h-0.5 overflow-hidden rounded-full bg-hover">
          <div className="h-full w-3/5 animate-pulse rounded-full bg-accent" />
        </div>
      </div>
    </main>
  );
}
