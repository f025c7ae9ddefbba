import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { mount } from '#page/testing/mount.tsx';
import { GrowingList } from './GrowingList.tsx';

test('a long list grows each time its end comes into view, until no entry is missing', async () => {
  let report: ((entries: { isIntersecting: boolean }[]) => void) | undefined;
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(listener: typeof report) {
        report = listener;
      }
      observe = () => {};
      disconnect = () => (report = undefined);
    },
  );
  const items = Array.from({ length: 160 }, (_, at) => `第 ${at + 1} 行`);
  await mount(
    <ul>
      <GrowingList items={items}>{(item) => <li key={item}>{item}</li>}</GrowingList>
    </ul>,
  );
  const drawn = () => [...document.querySelectorAll('li')].map((row) => row.textContent);
  const comes = (isIntersecting: boolean) => act(async () => report?.([{ isIntersecting }]));

  await comes(false);
  expect(drawn()).toEqual([...items.slice(0, 100), '']);
  for (let turn = 0; turn < 3; turn += 1) await comes(true);
  expect(drawn()).toEqual(items);
  expect(report).toBeUndefined();
});
