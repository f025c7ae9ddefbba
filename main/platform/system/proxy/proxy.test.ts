/*
 * Checks how a proxy is chosen from environment variables and from the lists that Windows keeps.
 * All functions under test get their input as arguments, so neither the real environment nor
 * Windows is needed.
 */
import { expect, test } from 'vitest';
import { fromVariables } from './variables.ts';
import { chosenProxy, isExcepted } from './windows.ts';

// The port in `no_proxy` counts even when the address has none: `a.example.com:443` doesn't cover
// an `http` address, whose port is 80. A SOCKS proxy gives undefined, not an error.
test.each([
  ['https://a.example.com/', { HTTPS_PROXY: 'proxy:8080' }, 'http://proxy:8080/'],
  [
    'https://a.example.com/',
    { https_proxy: 'https://li:1@a', HTTPS_PROXY: 'b' },
    'https://li:1@a/',
  ],
  ['http://a.example.com/', { HTTPS_PROXY: 'b', all_proxy: 'http://c:1' }, 'http://c:1/'],
  ['http://a.example.com/', { http_proxy: 'socks5://c:1' }, undefined],
  ['http://a.example.com/', { http_proxy: 'b', no_proxy: 'x, .example.com' }, undefined],
  ['http://a.example.com/', { http_proxy: 'b', NO_PROXY: 'a.example.com:443' }, 'http://b/'],
  ['http://anexample.com/', { http_proxy: 'b', no_proxy: 'example.com' }, 'http://b/'],
  ['http://a.example.com/', { http_proxy: 'b', no_proxy: '*' }, undefined],
  ['http://a.example.com/', {}, undefined],
])('%s with %j', (url, env, proxy) => {
  expect(fromVariables(new URL(url), env)?.href).toBe(proxy);
});

// The address is `https`, so `https=` wins wherever it stands, and an entry for `http` alone is
// passed over.
test.each([
  ['proxy:8080', 'http://proxy:8080/'],
  ['http://proxy:8080;other:80', 'http://proxy:8080/'],
  ['ftp=f:1;http=h:80;https=s:443', 'http://s:443/'],
  ['http=h:80;any:1', 'http://any:1/'],
  ['socks=s:1080', undefined],
  ['', undefined],
])('of "%s" on Windows', (list, proxy) => {
  expect(chosenProxy(list, new URL('https://a.example.com'))?.href).toBe(proxy);
});

// Unlike in `no_proxy`, `example.com` doesn't cover the hosts below it; that takes a star.
test.each([
  ['*.Example.com', true],
  ['example.com;a.example.com:8443', true],
  ['example.com; <local>;10.*', false],
  ['axexample.com', false],
  ['', false],
])('the exceptions "%s"', (list, excepted) => {
  expect(isExcepted(list, new URL('https://a.example.com:8443/'))).toBe(excepted);
});
