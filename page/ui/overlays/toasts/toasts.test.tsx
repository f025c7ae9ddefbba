import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mount, press } from '#page/testing/mount.tsx';
import { ToastContainer } from './ToastContainer.tsx';
import { addToast } from './toasts.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const messages = () =>
  [...document.querySelectorAll('[role=alert]')].map(({ textContent }) => textContent);

test('each toast goes after four seconds of its own, or when it is closed', async () => {
  await mount(<ToastContainer />);
  act(() => addToast('已复制', 'success'));
  act(() => addToast('已保存', 'success'));
  act(() => void vi.advanceTimersByTime(3000));
  act(() => addToast('发送失败', 'error'));
  expect(messages()).toEqual(['已复制', '已保存', '发送失败']);

  await press('关闭通知');
  expect(messages()).toEqual(['已保存', '发送失败']);
  act(() => void vi.advanceTimersByTime(1000));
  expect(messages()).toEqual(['发送失败']);
  act(() => void vi.advanceTimersByTime(3000));
  expect(messages()).toEqual([]);
});

test('equal ones are one, four are shown at most, and what stays comes back when others have gone', async () => {
  await mount(<ToastContainer />);
  const seen = vi.fn();
  act(() =>
    ['申报', '开庭'].forEach((reminder) => addToast(reminder, 'info', () => seen(reminder))),
  );
  for (let time = 0; time < 200; time += 1) act(() => addToast('文件变化'));
  expect(messages()).toEqual(['申报', '开庭', '文件变化']);
  act(() => void vi.advanceTimersByTime(3000));
  act(() => ['文件变化', '甲', '乙', '丙'].forEach((text) => addToast(text)));
  expect(messages()).toEqual(['文件变化', '甲', '乙', '丙']);
  act(() => void vi.advanceTimersByTime(2000));
  expect(messages()).toHaveLength(4);
  act(() => void vi.advanceTimersByTime(3_600_000));
  expect(messages()).toEqual(['申报', '开庭']);
  await press('关闭通知');
  expect([messages(), seen.mock.calls]).toEqual([['开庭'], [['申报']]]);
});

test('after a weekend there are no hundreds to be closed, and the reminder is still among them', async () => {
  await mount(<ToastContainer />);
  act(() => {
    addToast('开庭：明早九点', 'info', () => {});
    for (let file = 0; file < 300; file += 1) addToast(`新扫描件：${file}.pdf`, 'info', () => {});
  });
  const seen = new Set<string>();
  let closed = 0;
  for (; messages().length > 0; closed += 1) {
    for (const message of messages()) seen.add(message);
    await press('关闭通知');
  }
  expect(closed).toBe(20);
  expect([...seen]).toContain('开庭：明早九点');
});
