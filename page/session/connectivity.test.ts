/*
 * Runs one connectivity check for each mix of browser network, service address and answer, and
 * compares the resulting mode. Each case loads the store afresh.
 */
import { expect, test, vi } from 'vitest';
import { stubService } from '#page/testing/stub-service.ts';

const here = 'http://127.0.0.1:8600';
const away = 'https://service.example.com';
const up = () => new Response('');
const down = () => new Response('', { status: 503 });
/**
 * Stands for a service that can't be reached: fetch rejects with a TypeError then.
 */
const gone = () => Promise.reject(new TypeError());

test.each([
  { network: true, service: away, answer: up, mode: 'online' },
  { network: true, service: away, answer: down, mode: 'degraded' },
  { network: true, service: away, answer: gone, mode: 'degraded' },
  { network: false, service: away, answer: up, mode: 'offline' },
  // What runs on this machine needs no network: only its own answer counts.
  { network: false, service: here, answer: up, mode: 'online' },
  { network: false, service: here, answer: gone, mode: 'degraded' },
])(
  'with network $network and $service answering $answer the page is $mode',
  async ({ network, service, answer, mode }) => {
    vi.stubGlobal('zideverService', service);
    // The store module takes the address from an imported constant, so the global must be stubbed
    // and the module cache emptied before the import.
    vi.resetModules();
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(network);
    const sent = stubService({ 'GET /api/health': answer });
    const { useConnectivityStore } = await import('./connectivity.ts');
    await useConnectivityStore.getState().checkConnectivity();
    expect(useConnectivityStore.getState()).toMatchObject({
      mode,
      backendReachable: mode === 'online',
    });
    // Without a network the service isn't even asked.
    expect(sent).toHaveLength(mode === 'offline' ? 0 : 1);
  },
);
