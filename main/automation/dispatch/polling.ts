import { canUseHttp, fetchPending, hub } from './hub.ts';
import { user } from './state.ts';
import { takeFromHub } from './tasks.ts';

let timer: NodeJS.Timeout | undefined;

export const pollingFlag = (): { polling?: true } => (timer ? { polling: true } : {});

/** The timer whose last question isn't answered yet. */
let asking: NodeJS.Timeout | undefined;

async function poll(): Promise<void> {
  if (asking === timer) return;
  const mine = (asking = timer);
  const { signal } = user.session;
  const tasks = await fetchPending();
  if (asking === mine) asking = undefined;
  // The user may have disconnected meanwhile.
  if (!tasks || signal.aborted || !(timer || hub.socket)) return;
  for (const task of tasks) takeFromHub(task);
}

export function startPolling(): void {
  if (timer || !canUseHttp()) return;
  console.log('[Dispatch] 启用 HTTP 轮询模式');
  timer = setInterval(() => void poll(), user.config?.pollIntervalMs);
}

export function stopPolling(): void {
  clearInterval(timer);
  timer = undefined;
}
