import { hostname } from 'node:os';
import { WebSocket } from 'ws';
import type {
  DispatchConfig,
  DispatchStatusEvent,
  LinkStatus,
} from '#bridge/automation/dispatch.ts';
import { outsideAgent } from '../../support/fetch/outside.ts';
import { checked } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { hub, keepsTokenSafe, say, sendUnsent } from './hub.ts';
import { pollingFlag, startPolling, stopPolling } from './polling.ts';
import { envelopeSchema } from './schemas.ts';
import { TOKEN_REFUSED } from './state.ts';
import { takeFromHub } from './tasks.ts';

const HANDSHAKE_TIMEOUT_MS = 15_000;
const LONGEST_DELAY_MS = 30_000;
const HEARTBEAT_MS = 20_000;
const SYSTEMS: Record<string, string> = { win32: 'Win', darwin: 'Mac' };

export const link = { status: 'disconnected' as LinkStatus, reconnectAttempts: 0 };
let reconnection: NodeJS.Timeout | undefined;
let heartbeat: NodeJS.Timeout | undefined;

const getDeviceName = (): string =>
  `Kiv-Zidever-${SYSTEMS[process.platform] ?? 'Linux'}-${hostname()}`;

/** The error's own text may hold the address, and that holds the token. */
const safeToLog = (error: unknown): string =>
  (error as NodeJS.ErrnoException).code ?? (error as Error).name;

export function announce(event: DispatchStatusEvent): void {
  link.status = event.status;
  mainPage.send('dispatch:statusChange', { ...event, ...pollingFlag() });
}

function openSocket({ wsUrl, authToken, supportedAgents }: DispatchConfig): WebSocket {
  if (!keepsTokenSafe(wsUrl, 'ws'))
    throw Object.assign(new Error('地址无效或未加密'), { code: 'ERR_INVALID_URL' });
  return new WebSocket(`${wsUrl}?token=${encodeURIComponent(authToken)}`, {
    handshakeTimeout: HANDSHAKE_TIMEOUT_MS,
    agent: new URL(wsUrl).protocol === 'wss:' ? outsideAgent : undefined,
    headers: {
      // Computers have Chinese names, which a header can't carry.
      'X-Device-Name': encodeURI(getDeviceName()),
      ...(supportedAgents.length > 0 && { 'X-Agents': supportedAgents.join(',') }),
    },
  });
}

function receive(data: Buffer): void {
  try {
    const { type, payload } = checked(envelopeSchema, JSON.parse(data.toString()), '消息');
    if (type === 'dispatch_request') takeFromHub(payload);
    else if (type === 'ping') say('pong', {});
    else console.warn('[Dispatch] 未知消息类型:', type);
  } catch (error) {
    console.warn('[Dispatch] 消息解析失败:', String(error));
  }
}

/** A connection that died in silence, say while the computer slept, doesn't close: it only answers no more. */
function watchOver(socket: WebSocket): void {
  let alive = true;
  const heard = (): void => void (alive = true);
  socket.on('message', heard).on('ping', heard).on('pong', heard);
  heartbeat = setInterval(() => {
    if (!alive) {
      socket.terminate();
      return;
    }
    alive = false;
    socket.ping();
  }, HEARTBEAT_MS);
}

export function connect(config: DispatchConfig): void {
  if (!config.wsUrl) {
    console.log('[Dispatch] 未配置 WebSocket 地址，跳过连接');
    return;
  }
  announce({ status: 'connecting' });
  try {
    hub.socket = openSocket(config);
  } catch (error) {
    console.error('[Dispatch] WebSocket 连接失败:', safeToLog(error));
    startPolling();
    announce({ status: 'disconnected' });
    return;
  }
  const { socket } = hub;
  socket
    .on('open', () => {
      link.reconnectAttempts = 0;
      stopPolling();
      console.log(`[Dispatch] WebSocket 已连接 (device=${getDeviceName()})`);
      announce({ status: 'connected' });
      watchOver(socket);
      sendUnsent();
    })
    .on('message', receive)
    .on('pong', (receipt) => hub.unsent.delete(receipt.toString()))
    .on('error', (error) => {
      console.error('[Dispatch] WebSocket 错误:', safeToLog(error));
      startPolling();
    })
    .on('close', (code, reason) => {
      clearInterval(heartbeat);
      hub.socket = undefined;
      announce({ status: 'disconnected' });
      if (code !== TOKEN_REFUSED) {
        scheduleReconnect(config);
        return;
      }
      console.warn('[Dispatch] JWT 验证失败，不再重连');
      mainPage.send('dispatch:authError', { code, reason: reason.toString() });
    });
}

function scheduleReconnect(config: DispatchConfig): void {
  const { maxReconnectAttempts: maxAttempts, reconnectIntervalMs } = config;
  if (link.reconnectAttempts >= maxAttempts) {
    console.warn('[Dispatch] 达到最大重连次数，降级到轮询');
    startPolling();
    announce({ status: 'disconnected' });
    return;
  }
  link.reconnectAttempts += 1;
  const attempt = link.reconnectAttempts;
  const nextRetryMs = Math.min(reconnectIntervalMs * 2 ** (attempt - 1), LONGEST_DELAY_MS);
  console.log(`[Dispatch] 第 ${attempt} 次重连 (${(nextRetryMs / 1000).toFixed(1)}s 后)`);
  announce({ status: 'reconnecting', attempt, maxAttempts, nextRetryMs });
  reconnection = setTimeout(() => connect(config), nextRetryMs);
}

/** What the old socket still has to say changes nothing. */
export function dropSocket(): void {
  clearTimeout(reconnection);
  clearInterval(heartbeat);
  // Closing one that is still opening is an error, which must have a listener.
  hub.socket
    ?.removeAllListeners()
    .on('error', () => {})
    .close();
  hub.socket = undefined;
}
