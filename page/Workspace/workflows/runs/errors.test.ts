/*
 * Checks which words describeRunError gives for an error: title and detail in the first table, the
 * suggestion in the second.
 */
import { expect, test } from 'vitest';
import { describeRunError } from './errors.ts';

// The first cell of a row is the input and also names the test.
test.each([
  ['API 500', '服务内部错误', '后端处理异常'],
  ['Request failed with status code 404', '服务暂不可用', '后端接口未部署或路径变更'],
  ['401 Authorization Required', '认证未通过', '当前会话可能已过期'],
  ['TypeError: Failed to fetch', '网络连接失败', '无法连接到后端服务'],
  ['网络连接失败', '网络连接失败', '无法连接到后端服务'],
  // The service's own words say more than ours.
  ['模型排队已满 (500)', '服务内部错误', '模型排队已满 (500)'],
  ['本月 5000 次额度已用完', '执行失败', '本月 5000 次额度已用完'],
  ['500 次额度已用完', '执行失败', '500 次额度已用完'],
  ['单次最多 401 元', '执行失败', '单次最多 401 元'],
])('%s', (error, title, detail) => {
  // toMatchObject compares just the two fields given, so a changed suggestion doesn't fail these
  // rows.
  expect(describeRunError(error)).toMatchObject({ title, detail });
});

test.each([
  ['本月额度已用完', '请按上述原因处理后再执行'],
  ['文件过大，最多 20 MB', '请按上述原因处理后再执行'],
  ['API 403', '请联系管理员开通权限'],
  ['API 413', '请减少内容后再执行'],
  ['连接超时或已取消', '请重试或换一种方式提问'],
  ['所有端点均不可用', '请重试或换一种方式提问'],
])('%s: trying again is advised only where it can help', (error, suggestion) => {
  // Title and detail are left unchecked here.
  expect(describeRunError(error).suggestion).toBe(suggestion);
});
