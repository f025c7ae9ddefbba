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
  act(() => addToast('已保存', 'success'));
  act(() => addToast('已保存', 'success'));
  act(() => void vi.advanceTimersByTime(3000));
  act(() => addToast('发送失败', 'error'));
  expect(messages()).toEqual(['已保存', '已保存', '发送失败']);

  await press('关闭通知');
  expect(messages()).toEqual(['已保存', '发送失败']);
  act(() => void vi.advanceTimersByTime(1000));
  expect(messages()).toEqual(['发送失败']);
  act(() => void vi.advanceTimersByTime(3000));
  expect(messages()).toEqual([]);
});
