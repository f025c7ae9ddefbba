import { API_BASE, authFetch } from './client.ts';
import { refusalText, ServiceError } from './errors.ts';

export interface Ask {
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Sent as JSON; a form (uploads) is sent as it is. */
  body?: unknown;
  headers?: Record<string, string>;
  /** The page's own wish to give up, such as a panel that closes. */
  signal?: AbortSignal;
  timeoutMs?: number;
  /** What to say when the service refuses without a text of its own; the status follows in brackets. */
  refused?: string;
}

/** Until when a request may take, or until the caller gives it up. */
export const until = (timeoutMs: number, signal?: AbortSignal): AbortSignal => {
  const timeout = AbortSignal.timeout(timeoutMs);
  return signal ? AbortSignal.any([signal, timeout]) : timeout;
};

/** Asks the service as the signed-in user and reads its JSON answer; a refusal is thrown as `ServiceError`. */
export async function askService<Answer>(path: string, ask: Ask = {}): Promise<Answer> {
  const { body, method = body === undefined ? 'GET' : 'POST', timeoutMs = 15_000 } = ask;
  const response = await authFetch(`${API_BASE}${path}`, {
    method,
    signal: until(timeoutMs, ask.signal),
    ...(ask.headers && { headers: ask.headers }),
    ...(body !== undefined && { body: body instanceof FormData ? body : JSON.stringify(body) }),
  });
  const answer: unknown = await response.json().catch((error: unknown) => {
    // A body that isn't JSON tells nothing; a connection that breaks off does.
    if (error instanceof SyntaxError) return undefined;
    throw error;
  });
  if (!response.ok) {
    const words = refusalText(answer) ?? `${ask.refused ?? '请求失败'} (${response.status})`;
    throw new ServiceError(words, response.status);
  }
  return answer as Answer;
}
