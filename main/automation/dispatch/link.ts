import type { Socket } from 'node:net';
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
import { confirm, sendWaiting, uploadFrom } from './delivery.ts';
import { hub, keepsTokenSafe, say } from './hub.ts';
import { pollingFlag, startPolling, stopPolling } from './polling.ts';
import { envelopeSchema } from './schemas.ts';
import { TOKEN_REFUSED } from './state.ts';
import { takeFromHub } from './tasks.ts';

const HANDSHAKE_TIMEOUT_MS = 15_000;
const LONGEST_DELAY_MS = 30_000;
const IDLE_MS = 20_000;
const SYSTEMS: Record<string, string> = { win32: 'Win', darwin: 'Mac' };

export const link = { status: 'disconnected' as LinkStatus, reconnectAttempts: 0 };
let reconnection: NodeJS.Timeout | undefined;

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
      // Computers have Chinese names, and headers are written byte by byte.
      'X-Device-Name': Buffer.from(getDeviceName()).toString('latin1'),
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

/**
 * A connection that died in silence, say while the computer slept, doesn't close: it only answers no more. While bytes
 * still come or go it isn't idle, so a large result has its time.
 */
function watchOver(socket: WebSocket, connection: Socket): void {
  let alive = true;
  const heard = (): void => void (alive = true);
  socket.on('message', heard).on('ping', heard).on('pong', heard);
  connection.setTimeout(IDLE_MS).on('timeout', () => {
    if (!alive) {
      socket.terminate();
      return;
    }
    alive = false;
    socket.ping();
  });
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
  let connection: Socket;
  socket
    .on('upgrade', (answer) => void (connection = answer.socket))
    .on('open', () => {
      link.reconnectAttempts = 0;
      stopPolling();
      console.log(`[Dispatch] WebSocket 已连接 (device=${getDeviceName()})`);
      announce({ status: 'connected' });
      watchOver(socket, connection);
      sendWaiting(false);
    })
    .on('message', receive)
    .on('pong', (receipt) => confirm(receipt.toString()))
    .on('error', (error) => {
      console.error('[Dispatch] WebSocket 错误:', safeToLog(error));
      startPolling();
    })
    .on('close', (code, reason) => {
      hub.socket = undefined;
      announce({ status: 'disconnected' });
      uploadFrom(socket);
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
  const { socket } = hub;
  if (!socket) return;
  // Closing one that is still opening is an error, which must have a listener.
  socket
    .removeAllListeners()
    .on('error', () => {})
    .close();
  hub.socket = undefined;
  uploadFrom(socket);
}
