import type { DispatchRequest, DispatchResult } from '#bridge/automation/dispatch.ts';
import { platform } from '../../platform/index.ts';
import { focusMainWindow } from '../../shell/main-window.ts';
import { mainPage } from '../../support/page-link.ts';
import { callLocalAgent } from './agent.ts';
import { sendResult } from './delivery.ts';
import { requestSchema } from './schemas.ts';
import { user } from './state.ts';

/** The finished tasks by id, oldest first. */
export const pendingResults = new Map<string, DispatchResult>();
export const runningIds = new Set<string>();

function sendSystemNotification(title: string, body: string): void {
  if (!platform.notices.supported) return;
  platform.notices.show({
    title: `[Kiv Dispatch] ${title}`,
    body,
    urgency: 'normal',
    onClick: () => void focusMainWindow(),
  });
}

/** The hub offers a task until it has the result, but each is run once. */
export async function handleDispatchRequest(task: DispatchRequest): Promise<void> {
  const { requestId, source, prompt } = task;
  if (runningIds.has(requestId)) return;
  const kept = pendingResults.get(requestId);
  if (kept) {
    sendResult(kept);
    return;
  }
  console.log(`[Dispatch] 收到远程请求: ${requestId} (来源: ${source})`);
  sendSystemNotification(`远程任务: ${prompt.slice(0, 50) || '执行定时任务'}`, `来自 ${source}`);
  mainPage.send('dispatch:requestReceived', task);

  const { signal } = user.session;
  runningIds.add(requestId);
  const outcome = await callLocalAgent(task);
  if (signal.aborted) return;
  runningIds.delete(requestId);

  const result = { requestId, ...outcome, executedAt: new Date().toISOString() };
  pendingResults.set(requestId, result);
  sendResult(result);
  mainPage.send('dispatch:resultReady', result);
  sendSystemNotification(
    result.status === 'completed' ? '✅ 任务完成' : '❌ 任务失败',
    result.summary.slice(0, 100) || (result.error ?? ''),
  );
}

/** Starts what the hub sent, beside whatever is running. */
export function takeFromHub(payload: unknown): void {
  const task = requestSchema.safeParse(payload);
  if (task.success) void handleDispatchRequest(task.data);
  else console.warn('[Dispatch] 消息解析失败:', '任务缺少 requestId');
}
