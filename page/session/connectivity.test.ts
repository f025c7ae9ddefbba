import { expect, test, vi } from 'vitest';
import { stubService } from '#page/testing/stub-service.ts';
import { useConnectivityStore } from './connectivity.ts';

test.each([
  { network: true, answer: () => new Response(''), mode: 'online' },
  { network: true, answer: () => new Response('', { status: 503 }), mode: 'degraded' },
  { network: true, answer: () => Promise.reject(new TypeError()), mode: 'degraded' },
  { network: false, answer: () => new Response(''), mode: 'offline' },
])('with network $network and $answer the page is $mode', async ({ network, answer, mode }) => {
  const sent = stubService({ 'GET /api/health': answer });
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(network);
  await useConnectivityStore.getState().checkConnectivity();
  expect(useConnectivityStore.getState()).toMatchObject({
    mode,
    backendReachable: mode === 'online',
  });
  expect(sent).toHaveLength(network ? 1 : 0);
});
