import type { DevTools, Plain } from '../pipe/devtools.ts';

/** How long a page that hangs may take to go. */
const CLOSE_MS = 3000;

export interface Tab {
  id: string;
  call: (method: string, params?: object) => Promise<Plain>;
  /** Listens until the tab is closed. */
  on: (event: string, listener: (params: Plain) => void) => void;
}

/** Fails with the message when the work takes longer. */
export async function limited<Result>(
  work: Promise<Result>,
  timeout: number,
  message = `网页在 ${timeout / 1000} 秒内没有响应`,
): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tooLong = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(message)), timeout);
  });
  try {
    return await Promise.race([work, tooLong]);
  } finally {
    clearTimeout(timer);
  }
}

/** An empty page for the time of the work; it is gone before the answer, whatever became of the work. */
export async function inTab<Result>(
  devTools: DevTools,
  work: (tab: Tab) => Promise<Result>,
  browserContextId?: string,
): Promise<Result> {
  // In a window of its own: a tab behind another one draws no frames.
  const { targetId } = await devTools.send('Target.createTarget', {
    url: 'about:blank',
    newWindow: true,
    browserContextId,
  });
  const removers: (() => void)[] = [];
  const gone = new Promise<void>((resolve) => {
    removers.push(
      devTools.on('Target.targetDestroyed', (target) => {
        if (target.targetId === targetId) resolve();
      }),
    );
  });
  try {
    const { sessionId } = await devTools.send('Target.attachToTarget', { targetId, flatten: true });
    return await work({
      id: targetId,
      call: (method, params = {}) => devTools.send(method, params, sessionId),
      on: (event, listener) => {
        removers.push(
          devTools.on(event, (params, from) => {
            if (from === sessionId) listener(params);
          }),
        );
      },
    });
  } finally {
    const closing = devTools.send('Target.closeTarget', { targetId }).then(() => gone);
    await limited(closing, CLOSE_MS).catch(() => {});
    for (const remove of removers) remove();
  }
}
