/*
 * Pins the order of the rules: a shop tool's title outranks the browser's process name, a mail
 * title doesn't, and a window with neither field is 'other'.
 */
import { expect, test } from 'vitest';
import { classifyApp } from './classify-app.ts';

test.each([
  ['WeChat', '企业微信的通知', 'wechat'],
  ['chrome', '微信网页版', 'wechat'],
  ['chrome', '微信登录 - 企业微信', 'wecom'],
  ['WXWork', '', 'wecom'],
  ['AliWorkbench', '接待中心', 'qianniu'],
  ['msedge', '抖店 - 订单管理', 'feige'],
  ['msedge', 'JuShuiTan 订单', 'jushuitan'],
  ['msedge', '网易邮箱', 'browser'],
  ['wps', '合同.docx', 'spreadsheet'],
  ['WINWORD', '合同', 'document'],
  [undefined, undefined, 'other'],
])('%s with the title %s is %s', (app, title, category) => {
  expect(classifyApp({ app, title })).toBe(category);
});
