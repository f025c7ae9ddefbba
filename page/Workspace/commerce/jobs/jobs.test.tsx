/*
 * Drives the scheduler panel through the mounted page, then checks both the text shown and the
 * list in local storage. The cases cover a simulated run with an edit in the middle, a run left
 * over from an earlier session, and roles with fewer rights.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel } from '#page/testing/open-panel.tsx';
import { defaultScheduledJobs, type PeriodicJob } from './defaults.ts';

const KEY = 'kiv-scheduler-jobs';
const stored = () => {
  // Saved lists lie under the key plus a slash and a suffix, so the bare key seeded below can't be
  // mistaken for a result.
  const own = Object.keys(localStorage).find((key) => key.startsWith(`${KEY}/`));
  return JSON.parse(localStorage.getItem(own!)!) as PeriodicJob[];
};
const open = () => openPanel('scheduler', 'ecommerce-brand-service');

test('the core jobs are switched on at once; a run ends without undoing what was changed meanwhile', async () => {
  await open();
  await press('一键开启');
  // Of the three core jobs one is a settlement and two are data syncs, hence 1/2 and 2/2.
  expect(shown()).toMatch(/3\/6 个任务已启用.*结算1\/2数据同步2\/2报表0\/1维护0\/1/);
  expect(shown()).not.toContain('建议开启核心任务');

  // Faked before the press, so that the run's two-second timer is under the test's control.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await press('立即执行');
  expect(shown()).toContain('运行中');
  // Edited while the run is pending: an ending that wrote back the list from its start would lose
  // this text.
  await press('每月 5 日 09:00');
  await type('执行时间', '每月 6 日');
  await act(async () => field('执行时间').blur());
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(shown()).not.toContain('运行中');
  expect(stored()[0]).toMatchObject({
    lastStatus: 'success',
    cronHuman: '每月 6 日',
    cron: '0 9 5 * *',
    enabled: true,
  });
});

// The start lies years back, so the run is ended on opening without a timer. `owner` is no member
// of a job and must survive the rewrite.
test('a run that was cut off by quitting is over at the next start, and the job is kept whole', async () => {
  localStorage.setItem(
    KEY,
    JSON.stringify([
      {
        ...defaultScheduledJobs[0],
        lastStatus: 'running',
        lastRun: '2020-01-01T00:00:00Z',
        owner: { name: '林' },
      },
    ]),
  );
  await open();
  expect(shown()).not.toContain('运行中');
  expect(stored()).toMatchObject([{ lastStatus: 'success', owner: { name: '林' } }]);
});

test.each([
  ['manager', true],
  ['viewer', false],
])('a %s changes nothing, and may start a job: %s', async (currentRole, starts) => {
  localStorage.setItem('kiv-rbac-config', JSON.stringify({ currentRole }));
  await open();
  expect(shown()).not.toContain('一键开启');
  expect(field('月度品牌服务结算').disabled).toBe(true);
  // Without the right to manage, the schedule is plain text, which leaves the start buttons: one
  // for each of the six jobs, or none.
  expect([...document.querySelectorAll('li button')].length).toBe(starts ? 6 : 0);
});
