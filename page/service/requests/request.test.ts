/*
 * Checks the request helpers from the address they build to the words a user reads when they fail.
 * Most tests stub an answer for a path, make the request, and compare the result or the text that
 * `failureText` makes of the error. Reading and changing are held to different rules: a change may
 * be answered with almost anything, gets more time, and warns that it may have been made when no
 * clear answer came.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { signIn } from '#page/testing/open-panel.tsx';
import { noAnswer, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { useAuthStore } from '../sign-in/auth-store.ts';
import { failureText, isAbortError, isTimeout } from '../errors.ts';
import {
  formData,
  path,
  requestChange,
  requestFile,
  requestJson,
  requestOk,
  type RequestOptions,
} from './request.ts';
import { anything, list, record, text } from './schema.ts';

// Restored here and not at the end of the test, so that a failed assertion doesn't leave the next
// test with a clock that stands still.
afterEach(() => vi.useRealTimers());

/**
 * Turns a rejection into a plain value. Success gives undefined, so a request that wrongly
 * succeeds fails the comparison.
 */
const failureOf = (work: Promise<unknown>) =>
  work.then(
    () => undefined,
    (error: unknown) => error,
  );

test('no value can change the address it stands in', async () => {
  const sent = stubService({ '*': {} });
  // 0 and false are values and are sent as text; an empty string and undefined are left out.
  const query = { q: '甲 & 乙', page: 0, all: false, empty: '', none: undefined };
  await requestOk(path`/tasks/${'../a?b#c'}/done`, { query });
  // Encoding leaves dots as they are, and '/tasks/..' would resolve to the root. The request has
  // to reject without being sent, hence the single entry below.
  expect(await failureOf(requestOk(path`/tasks/${'..'}`, { method: 'DELETE' }))).toBeDefined();
  expect(sent.map((one) => [one.path, one.query])).toEqual([
    ['/tasks/..%2Fa%3Fb%23c/done', { q: '甲 & 乙', page: '0', all: 'false' }],
  ]);
});

// Each row holds the answer, the options and the expected words. A Chinese reason stands alone,
// one in another language gets a Chinese beginning, and without a reason the status is followed by
// advice. '该月已有订单 409' is the service's own text: it gets no advice although it ends with its
// status.
test.each<[object, RequestOptions, string]>([
  [refusal(409, '名称已存在'), { refused: '保存失败' }, '名称已存在'],
  [
    new Response('<h1>Bad Gateway</h1>', { status: 502 }),
    { refused: '保存失败' },
    '保存失败 (502)，服务暂时出错，请稍后再试',
  ],
  [
    refusal(400, 'Encrypted PDF files are not supported'),
    { refused: '上传失败' },
    '上传失败：Encrypted PDF files are not supported',
  ],
  [new Response('Already decided', { status: 409 }), {}, '请求失败：Already decided'],
  [
    new Response('Not Found', { status: 404, statusText: 'Not Found' }),
    {},
    '请求失败 (404)，内容不存在或已被删除，请刷新后查看',
  ],
  [refusal(409, '该月已有订单 409'), {}, '该月已有订单 409'],
  [
    refusal(401, 'Could not validate credentials'),
    { refused: '保存失败' },
    '请重新登录：Could not validate credentials',
  ],
  [refusal(401, '账号已停用'), {}, '账号已停用'],
  [
    refusal(404),
    { refused: (status) => `没有报告 ${status}` },
    '没有报告 404，内容不存在或已被删除，请刷新后查看',
  ],
  [{ success: false, error: { message: '额度不足' } }, {}, '额度不足'],
  [new Response('<h1>请先登录酒店网络</h1>'), {}, '服务返回的数据无法识别'],
  [new Response(''), {}, '服务返回的数据无法识别'],
  [noConnection, {}, '网络连接失败'],
])('failure %# has words for the user', async (answer, options, words) => {
  stubService({ '/a': answer });
  expect(failureText(await failureOf(requestJson('/a', anything, options)))).toBe(words);
});

test('a change that may have been made all the same says so', async () => {
  stubService({ '/a': refusal(504) });
  const fail = (work: Promise<unknown>) => failureOf(work).then((error) => failureText(error));
  // For a reading request a 504 would advise trying again later. Here that could create the thing
  // twice, so the advice is to check first.
  expect(await fail(requestOk('/a', { body: {}, refused: '创建失败' }))).toBe(
    '创建失败 (504)，可能已经完成，请核对后再重试',
  );
  stubService({ '/a': noAnswer });
  expect(await fail(requestOk('/a', { body: {}, timeoutMs: 1 }))).toMatch(/超时，可能已经完成/);
  expect(await fail(requestJson('/a', anything, { timeoutMs: 1 }))).toMatch(/超时，请稍后重试/);
});

test('a change may be answered with anything but a web page, or a refusal in disguise', async () => {
  stubService({
    '/empty': () => new Response(null, { status: 204 }),
    '/terse': () => new Response('ok'),
    '/page': () => new Response('<h1>请先登录酒店网络</h1>'),
    '/no': { success: false },
  });
  await requestOk('/empty', { method: 'DELETE' });
  await requestOk('/terse', { body: {} });
  // 'ok' holds no record, but the change went through, so the missing text field becomes ''
  // instead of an error.
  expect(await requestChange('/terse', record({ id: text }), { body: {} })).toEqual({ id: '' });
  expect(failureText(await failureOf(requestOk('/page', { body: {} })))).toContain('无法识别');
  // The HTTP status is 200, yet `success: false` in the body makes it a refusal; the error keeps
  // the 200.
  await expect(requestOk('/no', { method: 'DELETE' })).rejects.toMatchObject({ status: 200 });
  await expect(requestFile('/no')).rejects.toMatchObject({ status: 200 });
  expect(await requestJson('/no', anything, { allowUnsuccessful: true })).toEqual({
    success: false,
  });
});

test('a request ends at its time limit, or when it is cancelled', async () => {
  // Comes before the requests, so that their time limits run on the clock that the test moves.
  vi.useFakeTimers();
  stubService({ '*': noAnswer });
  const cancel = new AbortController();
  const ended: string[] = [];
  const follow = (name: string, options: RequestOptions) =>
    void failureOf(requestOk('/a', options)).then((error) => {
      expect(isTimeout(error) || isAbortError(error)).toBe(true);
      ended.push(name);
    });
  follow('reading', {});
  follow('changing', { method: 'DELETE' });
  follow('cancelled', { body: {}, signal: cancel.signal });
  follow('limited', { body: {}, timeoutMs: 5000 });
  // By 59 seconds only the limit of 5 seconds has run out; the default for reading is longer.
  await vi.advanceTimersByTimeAsync(59_000);
  expect(ended).toEqual(['limited']);
  cancel.abort();
  // Now at 299 seconds: reading has ended, deleting has not. Two more seconds end that too, so its
  // limit lies between 299 and 301 seconds.
  await vi.advanceTimersByTimeAsync(240_000);
  expect(ended).toEqual(['limited', 'cancelled', 'reading']);
  await vi.advanceTimersByTimeAsync(2000);
  expect(ended.at(-1)).toBe('changing');
  // A cancelled request must clear its timer as well, not just those that ran out.
  expect(vi.getTimerCount()).toBe(0);
});

test('against the service: an expired token, an upload, a file, and a request without sign-in', async () => {
  await signIn();
  // Replaces the token alone and leaves the rest of the sign-in in place, so the first request has
  // to renew it.
  useAuthStore.setState({ token: 'expired' });
  const sent = stubService();
  const invoices = list(record({ pdf_url: text }), 'invoices');
  const [invoice] = await requestJson('/api/v1/account/invoices', invoices);

  const { blob, name } = await requestFile(invoice!.pdf_url, { anonymous: true });
  expect([name, (await blob.text()).slice(0, 4)]).toEqual(['FP-DEMO-0003.pdf', '%PDF']);
  // Neither token nor device id is sent, although a user is signed in.
  expect(sent.at(-1)?.headers).toEqual({});

  const body = formData({ file: new File(['合同正文'], '合同.txt') });
  expect(
    JSON.stringify(await requestJson('/api/legal/documents/upload', anything, { body })),
  ).toContain('合同正文');
});

// The encoded `filename*` wins over the plain `filename`. A plain name is taken literally:
// decoding '100%.pdf' would fail, as '%.p' is no valid escape.
test.each([
  [`attachment; filename="_.docx"; filename*=UTF-8''%E6%8A%A5%E5%91%8A.docx`, '报告.docx'],
  ['attachment; filename=100%.pdf', '100%.pdf'],
  ['inline', undefined],
])('the name of a file in %s', async (disposition, name) => {
  stubService({ '*': new Response('x', { headers: { 'Content-Disposition': disposition } }) });
  expect((await requestFile('/a')).name).toBe(name);
});
