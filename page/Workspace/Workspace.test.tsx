import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/app/solution-store.ts';
import '#page/solutions/index.ts';
import { TAB_PANELS } from './tabs.ts';
import { executeUndoable } from './undo/undo-manager.ts';
import { Workspace } from './Workspace.tsx';

let root: Root;
const text = () => document.body.textContent ?? '';
const button = (name: string) => {
  const found = [...document.querySelectorAll('button')].find(
    (one) => (one.getAttribute('aria-label') ?? one.textContent) === name,
  );
  if (!found) throw new Error(`no button ${name}`);
  return found;
};
const press = (name: string) => act(async () => button(name).click());

beforeEach(async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }));
  vi.spyOn(console, 'error').mockReturnValue();
  localStorage.clear();
  useSolutionStore.setState({ solutionId: 'law-firm', sidebarExpanded: true });
  root = createRoot(document.body.appendChild(document.createElement('div')));
  await act(async () =>
    root.render(
      <MemoryRouter>
        <Workspace />
      </MemoryRouter>,
    ),
  );
});
afterEach(async () => {
  await act(async () => root.unmount());
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

test('the questions of a first visit are asked once', async () => {
  expect(text()).toContain('（1/3）');
  await press('5-20人');
  expect(text()).toContain('（2/3）');
  await press('跳过');
  expect(text()).not.toContain('快速了解你的业务');
  expect(localStorage.getItem('kiv-onboarding-done-law-firm')).toBe('1');
  expect(sessionStorage.getItem('kiv-onboarding-answers-law-firm')).toBeNull();
});

test('a panel that breaks leaves the screen alone and can be tried again', async () => {
  let broken = true;
  const { cases } = TAB_PANELS;
  TAB_PANELS.cases = () => {
    if (broken) throw new Error('案'.repeat(121));
    return <p>三个案件</p>;
  };
  await press('跳过');
  await press('案件');
  expect(text()).toContain(`cases加载失败${'案'.repeat(120)}…`);

  await press('合同');
  expect(text()).toContain('合同尚未开放');
  expect(text()).not.toContain('加载失败');

  await press('案件');
  broken = false;
  await press('重新加载cases');
  expect(text()).toContain('三个案件');
  TAB_PANELS.cases = cases;
});

test('a change can be taken back where it is named, and by keyboard', async () => {
  const names = new Set(['甲', '乙']);
  const remove = (name: string) =>
    act(async () =>
      executeUndoable({
        id: name,
        label: `删除品牌「${name}」`,
        timestamp: Date.now(),
        doFn: () => void names.delete(name),
        undoFn: () => void names.add(name),
      }),
    );
  await remove('甲');
  await remove('乙');
  expect(text()).toContain('删除品牌「乙」');
  await press('撤销');
  expect(text()).toContain('已撤销: 删除品牌「乙」');
  expect(names).toEqual(new Set(['乙']));

  const key = new KeyboardEvent('keydown', { key: 'z', ctrlKey: true, cancelable: true });
  await act(async () => window.dispatchEvent(key));
  expect(names).toEqual(new Set(['甲', '乙']));
});
