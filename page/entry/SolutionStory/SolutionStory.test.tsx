/*
 * Tests the story from the arithmetic of scrolling up to the way out of the page. Progress is
 * checked on plain numbers and the figures on a chapter mounted alone. The other tests mount the
 * whole story in a memory router and press its buttons.
 */
import { MemoryRouter, Route, Routes } from 'react-router';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { RoiChapter } from './chapters/RoiChapter.tsx';
import { SolutionStory } from './SolutionStory.tsx';
import { chapterProgress } from './use-scroll-chapters.ts';

/**
 * The two destinations are bare texts, so a test can tell from the text shown where a press has
 * led.
 */
const open = (solutionId: string) =>
  mount(
    <MemoryRouter initialEntries={['/solution']}>
      <Routes>
        <Route path="/solution" element={<SolutionStory solutionId={solutionId} />} />
        <Route path="/pick" element="方案目录" />
        <Route path="/" element="工作台" />
      </Routes>
    </MemoryRouter>,
  );

// Only law-firm is allowed, which makes ip-agency the solution that can be read about but not
// started.
beforeEach(() =>
  useAuthStore.setState({
    user: { name: '', email: '', role: 'user', allowedSolutions: ['law-firm'] },
  }),
);
afterEach(() => useAuthStore.setState({ user: null }));

test.each([
  { where: 'still below the window', top: 900, height: 3600, is: 0 },
  { where: 'the first chapter on opening', top: 0, height: 3600, is: 0.2 },
  { where: 'the last chapter at the end', top: -900, height: 1800, is: 2 / 3 },
  { where: 'gone at the top', top: -4000, height: 3600, is: 1 },
  { where: 'not laid out', top: 0, height: 0, is: 0 },
])('progress of a chapter: $where', ({ top, height, is }) => {
  // In a window of 900, a chapter of 3600 with its top at 0 gives 900 / (900 + 3600) = 0.2. A
  // height of 0 must give 0, although the same sum would give 1.
  expect(chapterProgress(top, height, 900)).toBeCloseTo(is);
});

test('the figures have counted up at the end, and the shorter bar can still be seen', async () => {
  const valueEquivalent = { humanHours: 40, kivMinutes: 5, acceleration: '480x' };
  await mount(<RoiChapter progress={1} profitMetrics={[]} valueEquivalent={valueEquivalent} />);
  expect(shown()).toContain('40 小时');
  expect(shown()).toContain('5 分钟');
  const bar = document.querySelector<HTMLElement>('.bg-good')!;
  // 5 minutes of 40 hours are 5 / 2400, or about 0.21 %. parseFloat drops the percent sign.
  expect(Number.parseFloat(bar.style.width)).toBeCloseTo(0.21, 2);
  expect(bar.style.minWidth).toBe('24px');
});

test('the story leads into the work screen, but only for those who may have the solution', async () => {
  await open('law-firm');
  await press('开始使用 →');
  await eventually(() => expect(shown()).toContain('工作台'));
  expect(useSolutionStore.getState().solutionId).toBe('law-firm');
});

test('a solution that the account has no access to can be read about, not started', async () => {
  await open('ip-agency');
  expect(shown()).toContain('知识产权代理方案');
  await press('开始使用 →');
  expect(shown()).not.toContain('工作台');
});

test('an unknown solution leads back to the others', async () => {
  await open('nothing');
  expect(shown()).toContain('方案未找到');
  await press('返回方案选择');
  await eventually(() => expect(shown()).toContain('方案目录'));
});
