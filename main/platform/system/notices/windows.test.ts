/*
 * Checks the notice's XML and the recognition of its click link, without showing anything.
 */
import { expect, test } from 'vitest';
import { isNoticeClick, toast } from './windows.ts';

test('any text fits into the notice', () => {
  const xml = toast({ title: 'A & <b>"B"</b>\0', body: '第一行\n第二行', urgency: 'low' }, '7');
  // The zero character is gone, and each special sign became its code: `&` is 38.
  expect(xml).toContain('<text>A &#38; &#60;b&#62;&#34;B&#34;&#60;/b&#62;</text>');
  expect(xml).toContain('<text>第一行\n第二行</text>');
  expect(xml).toContain('launch="kiv-desktop://notice/7"');
  expect(xml).toContain('silent');
});

test('a click is told apart from other starts', () => {
  // The slash at the end may be added on the way.
  expect(isNoticeClick(['kiv-desktop://notice/7/'])).toBe(true);
  expect(isNoticeClick(['kiv-desktop://auth?token=1'])).toBe(false);
  expect(isNoticeClick([])).toBe(false);
});
