import { WS_BASE } from '../address.ts';
import { parseJson, type Schema } from '../requests/schema.ts';
import { withQuery, type QueryValues } from '../requests/transport.ts';

const EVENTS_RECONNECT_LIMIT = 5;
const EVENTS_RECONNECT_BASE_MS = 1000;
const EVENTS_RECONNECT_CAP_MS = 30_000;

/** The service refused this user or token: asking again would change nothing. */
const EVENTS_FINAL_CLOSE_CODES = new Set([1008, 4001, 4003]);

interface SocketOptions<Message> {
  /** Asked at every connection, so that a renewed token is used. */
  query?: () => QueryValues;
  /** Of one message; what is no JSON is skipped. */
  schema: Schema<Message>;
  onMessage: (message: Message) => void;
  onConnectionChange?: (connected: boolean) => void;
  /** How often in a row it tries to come back, after 1, 2, 4 … seconds; 0 for never. */
  reconnectLimit?: number;
}

/** Listens to a socket of the service until the returned function is called; after that nothing is reported. */
export function openSocket<Message>(path: string, options: SocketOptions<Message>): () => void {
  const { query, schema, onMessage, onConnectionChange } = options;
  const { reconnectLimit = EVENTS_RECONNECT_LIMIT } = options;
  let socket: WebSocket | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let attempts = 0;
  let stopped = false;

  function connect(): void {
    try {
      socket = new WebSocket(withQuery(WS_BASE + path, query?.()));
    } catch {
      // An address that the browser refuses stays refused.
      onConnectionChange?.(false);
      return;
    }
    socket.addEventListener('open', () => {
      attempts = 0;
      if (!stopped) onConnectionChange?.(true);
    });
    socket.addEventListener('message', ({ data }) => {
      const message = typeof data === 'string' ? parseJson(data) : undefined;
      if (!stopped && message !== undefined) onMessage(schema(message));
    });
    // An error is always followed by a close.
    socket.addEventListener('close', ({ code }) => {
      if (stopped) return;
      if (!EVENTS_FINAL_CLOSE_CODES.has(code) && attempts < reconnectLimit) {
        const delay = Math.min(EVENTS_RECONNECT_BASE_MS * 2 ** attempts, EVENTS_RECONNECT_CAP_MS);
        attempts += 1;
        timer = setTimeout(connect, delay);
      }
      onConnectionChange?.(false);
    });
  }

  connect();
  return () => {
    stopped = true;
    clearTimeout(timer);
    socket?.close();
  };
}
