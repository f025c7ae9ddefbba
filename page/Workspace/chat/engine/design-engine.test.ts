/*
 * Checks how the design engine's replies, good or bad, reach the caller, with the global `fetch`
 * replaced in each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { checkDesignEngineHealth, generateDesignDocument } from './design-engine.ts';

afterEach(() => vi.unstubAllGlobals());

/**
 * `reply` is called anew for each request, since a response's body can be read only once. A
 * promise it rejects fails the request as a broken connection would.
 */
const answering = (reply: () => Response | Promise<Response>) => {
  const fetch = vi.fn<typeof globalThis.fetch>(async () => reply());
  vi.stubGlobal('fetch', fetch);
  return fetch;
};

test('a refused document fails with the engine’s own words, or with the status', async () => {
  const request = { markdown: '# 标题', format: 'png', agent: '' } as const;
  answering(() => new Response('页码超出范围', { status: 422 }));
  await expect(generateDesignDocument(request)).rejects.toThrow(/^页码超出范围$/);
  // With an empty body there are no words to pass on, so the message is made from the status.
  answering(() => new Response('', { status: 422 }));
  await expect(generateDesignDocument(request)).rejects.toThrow(/^生成失败 \(HTTP 422\)$/);
  const fetch = answering(() => new Response('%PNG'));
  expect(await (await generateDesignDocument(request)).text()).toBe('%PNG');
  // The empty `agent` isn't sent at all.
  expect(fetch.mock.calls[0]![1]!.body).toBe('{"markdown":"# 标题","format":"png"}');
});

test('an engine that can’t be reached or speaks no JSON is away', async () => {
  answering(() => Promise.reject(new TypeError('Failed to fetch')));
  expect(await checkDesignEngineHealth()).toBeNull();
  // The status is 200 here, so it is the failed JSON parsing that leads to null.
  answering(() => new Response('<html>'));
  expect(await checkDesignEngineHealth()).toBeNull();
  answering(() => Response.json({ status: 'ok' }));
  expect(await checkDesignEngineHealth()).toEqual({ status: 'ok' });
});
