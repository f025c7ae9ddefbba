import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { Button } from '../actions/Button.tsx';
import { askToConfirm } from './ask-to-confirm.tsx';
import { Dialog } from './Dialog.tsx';
import { ToastContainer } from './toasts/ToastContainer.tsx';
import { addToast } from './toasts/toasts.ts';

const focused = () => document.activeElement?.textContent;
const key = (name: string) =>
  act(async () => {
    const options = { key: name, bubbles: true, cancelable: true };
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', options));
  });

const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!;
const read = () =>
  eventually(() => expect(button('取消').getAttribute('aria-disabled')).toBe('false'));

async function mountQuestion(): Promise<boolean[]> {
  const answers: boolean[] = [];
  const ask = async () => {
    const question = { title: '确定删除该项目？', action: '删除', danger: true };
    answers.push(await askToConfirm(question));
  };
  await mount(<Button onClick={() => void ask()}>删除项目</Button>);
  return answers;
}

async function open(): Promise<void> {
  document.querySelector('button')!.focus();
  await press('删除项目');
  // What can't be undone isn't under the Enter key.
  await eventually(() => expect(focused()).toBe('取消'));
}

test('a question is answered by its buttons or Escape, and the focus goes back', async () => {
  const answers = await mountQuestion();
  await open();
  await press('删除');
  await eventually(() => expect(focused()).toBe('删除项目'));
  await open();
  await read();
  await key('Escape');
  await eventually(() => expect(focused()).toBe('删除项目'));
  expect(answers).toEqual([true, false]);
  expect(shown()).not.toContain('确定');
});

test('a question takes no answer before it can be read, from a held key, or from a press that had to wait', async () => {
  const answers = await mountQuestion();
  await open();
  const yes = button('删除');
  const earlier = new MouseEvent('click', { bubbles: true });
  await act(async () => {
    yes.click();
    button('取消').click();
  });
  await key('Escape');
  await read();
  await act(async () => void yes.dispatchEvent(earlier));
  const held = { key: 'Enter', repeat: true, bubbles: true, cancelable: true };
  let counts = true;
  await act(async () => (counts = yes.dispatchEvent(new KeyboardEvent('keydown', held))));
  yes.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }));
  expect([counts, answers]).toEqual([false, []]);
  await press('取消');
  expect(answers).toEqual([false]);
});

test('a press beside a dialog closes it, unless it ends the double click that opened it or is on a toast', async () => {
  const close = vi.fn();
  const pressAt = (timeStamp: number, on: HTMLElement = document.body) => {
    const event = new PointerEvent('pointerdown', { bubbles: true });
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    return act(async () => {
      on.dispatchEvent(event);
      on.click();
      await new Promise((next) => setTimeout(next));
    });
  };
  await pressAt(10_000);
  await mount(
    <>
      <Dialog title="审核" onClose={close} />
      <ToastContainer />
    </>,
  );
  act(() => addToast('提醒'));
  // From then on it listens.
  await act(() => new Promise((next) => setTimeout(next)));
  await pressAt(10_200);
  await pressAt(11_000, document.querySelector<HTMLElement>('[aria-label=关闭通知]')!);
  expect(close).not.toHaveBeenCalled();
  await pressAt(12_000);
  expect(close).toHaveBeenCalledOnce();
});
