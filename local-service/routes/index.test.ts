/*
 * Calls the HTTP addresses of the route table with placeholder values and checks that none fails
 * with a server error and that those open without signing in match a fixed list. A second test
 * checks that the router refuses duplicates.
 */
import { expect, test } from 'vitest';
import { testService } from '../core/testing.ts';
import { makeRouter } from '../http/router.ts';
import { routes } from '../http/routes.ts';
import { allRoutes } from './index.ts';

const signIn = testService();

test('no address fails by itself, and only a few are open to everybody', async () => {
  const { call, service } = signIn();
  const open: string[] = [];
  for (const { address } of allRoutes.filter(({ kind }) => kind === 'http')) {
    const [method = '', pattern = ''] = address.split(' ');
    // `{kind}` is filled first, as the general pattern after it would match it too.
    const path = pattern.replaceAll('{kind}', 'legal').replace(/\{\w+\}/g, 'law-firm');
    const body = method === 'GET' ? undefined : {};
    const answer = await call(method, path, body);
    await answer.body?.cancel();
    expect(answer.status, address).toBeLessThan(500);
    const stranger = await fetch(service.origin + path, { method });
    // Whatever is not 401 counts as open, even a 404. The list below is compared in table order.
    if (stranger.status !== 401) open.push(address);
  }
  expect(
    open.filter(
      (address) => !/\/~|\/users\/|\/user\/|deepmind|\/portal\/|client-portal\/files/.test(address),
    ),
  ).toEqual([
    'GET /api/health',
    'GET /contracts/{id}/sign',
    'GET /invoices/{id}/pdf',
    'GET /api/v1/auth/oauth/google',
    'GET /terms',
    'GET /privacy',
    'GET /admin/solutions',
    'GET /developer/kb-studio/{id}/edit',
  ]);
});

test('an address declared twice is an error, however its values are named', () => {
  const twice = [...routes({ 'GET /a/{id}': () => 1 }), ...routes({ 'GET /a/{key}': () => 2 })];
  expect(() => makeRouter(twice)).toThrow('GET /a/{key}');
});
