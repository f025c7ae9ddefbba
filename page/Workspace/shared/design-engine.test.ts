/*
 * Checks the design engine's client against stubbed answers: which text a refusal turns into, what
 * is sent and returned on success, and how the health check hides failures.
 */
import { expect, test } from 'vitest';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { checkDesignEngineHealth, generateDesignDocument } from './design-engine.ts';

/**
 * The empty agent stands for "none chosen" and must vanish from the body that is sent.
 */
const request = { markdown: '# 标题', format: 'png', agent: '' } as const;

// Plain text is passed on as the message, but an empty body or one that starts with "<" falls back
// to the status. The advice after the status is added by the request layer, not by the design
// client.
test.each([
  [new Response('页码超出范围', { status: 422 }), '页码超出范围'],
  [refusal(422, '只有 3 页'), '只有 3 页'],
  [new Response('', { status: 422 }), '生成失败 (HTTP 422)，提交的内容不符合要求，请检查后再提交'],
  [
    new Response('<html>Bad gateway</html>', { status: 502 }),
    '生成失败 (HTTP 502)，服务暂时出错，请稍后再试',
  ],
])(
  'a refused document fails with the engine’s text or the status (%#)',
  async (answer, message) => {
    stubService({ '*': answer });
    await expect(generateDesignDocument(request)).rejects.toMatchObject({ message });
  },
);

test('the document is the answer’s bytes; an empty agent is not sent', async () => {
  const sent = stubService({ 'POST /api/design/generate': new Response('%PNG') });
  expect(await (await generateDesignDocument(request)).text()).toBe('%PNG');
  expect(sent[0]?.body).toEqual({ markdown: '# 标题', format: 'png' });
});

test.each([
  [noConnection, null],
  [new Response('<html>'), null],
  [{ status: 'ok' }, { status: 'ok' }],
])('an engine that can’t be reached or speaks no JSON is offline (%#)', async (answer, health) => {
  stubService({ 'GET /api/design/health': answer });
  expect(await checkDesignEngineHealth()).toEqual(health);
});
