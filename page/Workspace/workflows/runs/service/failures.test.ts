/*
 * Checks how a failure becomes an error for the user. The first table takes thrown failures
 * through errorOf to the words shown; the second takes bare words through errorToldIn to their
 * kind.
 */
import { expect, test } from 'vitest';
import { ServiceError } from '#page/service/errors.ts';
import { describeRunError } from '../errors.ts';
import { errorOf, errorToldIn } from './failures.ts';

const timeout = new DOMException('', 'TimeoutError');
const refused = (status: number, detail?: string) => new ServiceError('x', status, { detail });

// A Chinese reason with 403 turns the kind into 'refused', while "Read only" keeps 'forbidden' and
// is put behind its standing detail. From 500 up, even a Chinese reason leaves the kind at
// 'service'.
test.each([
  [timeout, '请求超时', '后端处理时间过长', /稍后重试/],
  [new TypeError('Failed to fetch'), '网络连接失败', '无法连接到后端服务', /检查网络/],
  [refused(401), '认证未通过', '当前会话可能已过期', /登录状态/],
  [refused(403), '没有权限', '当前账号不能执行此操作', /开通权限/],
  [refused(500), '服务内部错误', '后端处理异常', /稍后重试/],
  [refused(400, 'PDF is encrypted'), '执行失败', 'PDF is encrypted', /^请按上述原因处理/],
  [refused(403, 'Read only'), '没有权限', '当前账号不能执行此操作：Read only', /开通权限/],
  // The service's own words say more than ours, and what they are about changes nothing.
  [refused(503, '模型排队已满'), '服务内部错误', '模型排队已满', /稍后重试/],
  [refused(403, '网络货运资质未备案'), '执行失败', '网络货运资质未备案', /^请按上述原因处理/],
  [refused(200, '超时工时未登记'), '执行失败', '超时工时未登记', /^请按上述原因处理/],
])('%#: a failed request', (failure, title, detail, suggestion) => {
  expect(describeRunError(errorOf(failure))).toEqual({
    title,
    detail,
    suggestion: expect.stringMatching(suggestion),
  });
});

// Chinese words are 'refused' before a number is looked for, so "500 次" is no status. "4000" isn't
// one either: the pattern wants exactly three digits standing alone.
test.each([
  ['网络货运资质未备案，不能开票', 'refused'],
  ['需人工确认收款账号', 'refused'],
  ['本月 500 次额度已用完', 'refused'],
  ['Request failed with status code 404', 'missing'],
  ['API 429', 'quota'],
  ['upstream failed (500)', 'service'],
  ['401 Authorization Required', 'signIn'],
  ['Authorization header is missing', 'signIn'],
  ['Expert not found', 'missing'],
  ['upstream timeout', 'timeout'],
  ['Internal Server Error', 'service'],
  ['fetch failed', 'network'],
  ['only 4000 tokens left', 'failed'],
  [undefined, 'failed'],
])('%s, told in a stream, is %s', (words, kind) => {
  // The second argument is used only where there are no words, as in the last row.
  expect(errorToldIn(words, '步骤执行失败').kind).toBe(kind);
});
