import { act } from 'react';
import { expect, test } from 'vitest';
import { mount } from '#page/testing/mount.tsx';
import { Button } from './Button.tsx';
import { Chip } from './Chips.tsx';

interface Click {
  on: string;
  at: number;
  x?: number;
  /** 0 for keys and scripts. */
  detail?: number;
  /** The key is still down. */
  held?: boolean;
}

/** Timed as the pointer was, however late the page gets to it. */
async function click({ on, at, x = 0, detail = 1, held = false }: Click): Promise<void> {
  const button = [...document.querySelectorAll('button')].find((one) => one.textContent === on)!;
  const press = new PointerEvent('pointerdown', { bubbles: true, clientX: x });
  Object.defineProperty(press, 'timeStamp', { value: at });
  await act(async () => {
    if (detail > 0) button.dispatchEvent(press);
    else button.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true, repeat: held }));
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: x, detail }));
  });
}

let clock = 0;

test.each<
  [what: string, first: Omit<Click, 'at'>, second: Omit<Click, 'at'>, ms: number, n: number]
>([
  ['a double click', { on: '删除' }, { on: '删除', detail: 2 }, 200, 1],
  ['a click on what has appeared there', { on: '删除' }, { on: '发布' }, 200, 1],
  ['a click there later', { on: '删除' }, { on: '发布' }, 600, 2],
  ['a quick click elsewhere', { on: '删除' }, { on: '发布', x: 80 }, 200, 2],
  ['keys', { on: '删除' }, { on: '发布', detail: 0 }, 10, 2],
  ['a held key', { on: '删除', detail: 0 }, { on: '发布', detail: 0, held: true }, 600, 1],
  ['a key held on a step', { on: '加一行' }, { on: '加一行', detail: 0, held: true }, 600, 2],
  ['a double click on a step', { on: '加一行' }, { on: '加一行', detail: 2 }, 200, 2],
  ['a double click on a chip', { on: '仅同事可见' }, { on: '仅同事可见', detail: 2 }, 200, 1],
  ['a step that has appeared there', { on: '删除' }, { on: '加一行', detail: 2 }, 200, 1],
])('%s', async (_what, first, second, ms, n) => {
  const pressed: string[] = [];
  await mount(
    <>
      {['删除', '发布', '加一行'].map((name) => (
        <Button key={name} repeats={name === '加一行'} onClick={() => pressed.push(name)}>
          {name}
        </Button>
      ))}
      <Chip pressed={false} onClick={() => pressed.push('仅同事可见')}>
        仅同事可见
      </Chip>
    </>,
  );
  clock += 10_000;
  await click({ ...first, at: clock });
  await click({ ...second, at: clock + ms });
  expect(pressed).toHaveLength(n);
});
