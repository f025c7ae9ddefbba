import { afterAll, beforeAll } from 'vitest';
import { startService, type RunningService } from '../server.ts';
import type { ServiceOptions } from './service.ts';

/** Starts the service for the tests of one file, at a pace that keeps nobody waiting. */
export function testService(options?: ServiceOptions) {
  let service: RunningService;
  let users = 0;
  beforeAll(async () => {
    service = await startService({ pace: { chunksPerSecond: 40_000 }, ...options });
  });
  afterAll(() => service.close());

  /** A signed-in client; without an address, of an account that nobody has used yet. */
  function signIn(email = `user-${++users}@firm.example`) {
    const token = service.accounts.signIn(email, 'secret').access_token;
    const call = (method: string, path: string, body?: object) =>
      fetch(service.origin + path, {
        method,
        headers: { Authorization: `Bearer ${token}` },
        ...(body && { body: body instanceof FormData ? body : JSON.stringify(body) }),
      });
    /** The JSON of an answer; a refusal throws with its status and text. */
    const json =
      (method: string) =>
      async <T = Record<string, unknown>>(path: string, body?: object) => {
        const answer = await call(method, path, body);
        if (!answer.ok) throw new Error(`${answer.status} ${await answer.text()}`);
        return (await answer.json()) as T;
      };
    return {
      service,
      token,
      call,
      get: json('GET'),
      post: json('POST'),
      put: json('PUT'),
      patch: json('PATCH'),
      delete: json('DELETE'),
    };
  }
  return signIn;
}

/** A form with one file. */
export function formWith(name: string, content: Uint8Array<ArrayBuffer> | string): FormData {
  const form = new FormData();
  form.append('file', new File([content], name));
  return form;
}
