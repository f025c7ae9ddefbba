import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { Button } from '../actions/Button.tsx';
import { askToConfirm } from './ask-to-confirm.tsx';
import { Menu } from './Menu.tsx';

const focused = () => document.activeElement?.textContent;
const key = (name: string) =>
  act(async () => {
    const options = { key: name, bubbles: true, cancelable: true };
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', options));
  });

async function open(): Promise<void> {
  document.querySelector('button')!.focus();
  await press('删除项目');
  // What can't be undone isn't under the Enter key.
  await eventually(() => expect(focused()).toBe('取消'));
}

test('a question is answered by its buttons or Escape, and the focus goes back', async () => {
  const answers: boolean[] = [];
  const ask = async () => {
    const question = { title: '确定删除该项目？', action: '删除', danger: true };
    answers.push(await askToConfirm(question));
  };
  await mount(<Button onClick={() => void ask()}>删除项目</Button>);

  await open();
  await press('删除');
  await eventually(() => expect(focused()).toBe('删除项目'));
  await open();
  await key('Escape');
  await eventually(() => expect(focused()).toBe('删除项目'));
  expect(answers).toEqual([true, false]);
  expect(shown()).not.toContain('确定');
});

test('a menu works by keyboard alone', async () => {
  const edit = vi.fn();
  const remove = vi.fn();
  await mount(
    <Menu
      items={[
        { label: '编辑', onSelect: edit },
        { label: '导出', disabled: true, onSelect: edit },
        'line',
        { label: '删除', onSelect: remove },
      ]}
    >
      <Button>更多</Button>
    </Menu>,
  );
  document.querySelector('button')!.focus();
  await key('ArrowDown');
  await eventually(() => expect(focused()).toBe('编辑'));
  await key('ArrowDown');
  await eventually(() => expect(focused()).toBe('删除'));
  await key('Enter');
  await eventually(() => expect(focused()).toBe('更多'));
  expect(remove).toHaveBeenCalledOnce();
  expect(edit).not.toHaveBeenCalled();
});
