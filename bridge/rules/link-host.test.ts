import { expect, test } from 'vitest';
import { hostBehind } from './link-host.ts';

test.each([
  ['www.x.com', 'https://www.x.com/path'],
  ['x.com', 'https://www.x.com/'],
  ['https://x.com/a.b/c.pdf?d=e.f', 'https://x.com/a.b/c.pdf?d=e.f'],
  ['http://localhost:8600/a', 'http://localhost:8600/b'],
  ['http://10.0.0.1/', 'http://10.0.0.1:8080/'],
  ['请看X.com的说明', 'https://help.x.com/'],
  ['银行.中国', 'https://xn--jn2a72x.xn--fiqs8s/'],
  ['民法典第 3.2 条、合同.docx 和官网。请看', 'https://evil.example/'],
  ['登录', 'https://evil.example/'],
  ['www.x.com', 'kiv://tab/tools'],
])('%s for %s stays quiet', (text, href) => {
  expect(hostBehind(text, href)).toBeUndefined();
});

test.each([
  ['www.icbc.com.cn', 'https://evil.example/icbc.com.cn', 'evil.example'],
  ['工商银行 icbc.com 官网', 'https://icbc.com.evil.example/', 'icbc.com.evil.example'],
  ['icbc.com', 'https://c.com/', 'c.com'],
  ['apple.com', 'https://аpple.com/', 'xn--pple-43d.com'],
  ['https://аpple.com/', 'https://аpple.com/', 'xn--pple-43d.com'],
  ['icbc.c\u200Bom', 'https://evil.example/', 'evil.example'],
  ['http://10.0.0.1/', 'https://evil.example/', 'evil.example'],
  ['www.icbc.сom', 'https://evil.example/', 'evil.example'],
  ['ｗｗｗ．icbc。com', 'https://evil.example/', 'evil.example'],
  ['https://icbc.com@evil.example/', 'https://icbc.com@evil.example/', 'evil.example'],
  ['工商银行.中国', 'https://evil.example:8080/', 'evil.example:8080'],
])('%s leads to %s, and says so', (text, href, host) => {
  expect(hostBehind(text, href)).toBe(host);
});

test.each(['中', 'a.', 'a。', '中.a'])('a long text of %s holds nothing up', (text) => {
  const began = Date.now();
  hostBehind(text.repeat(200_000), 'https://evil.example/');
  expect(Date.now() - began).toBeLessThan(16_000);
});
