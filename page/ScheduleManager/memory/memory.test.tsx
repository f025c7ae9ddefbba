import { afterEach, expect, test, vi } from 'vitest';
import { mount, shown } from '#page/testing/mount.tsx';
import { businessMemoryState } from '../client/records.ts';
import { BusinessMemoryView } from './BusinessMemoryView.tsx';
import { inferCardType } from './cards.ts';

const show = (accumulated_context: object, rest = {}) =>
  mount(<BusinessMemoryView state={businessMemoryState({ accumulated_context, ...rest })} />);

afterEach(() => void vi.useRealTimers());

test.each([
  ['Contract_DUE_date', '2025-06-30', 'countdown'],
  ['deadline', 'June 30, 2025', 'countdown'],
  ['截止', '批次 3', 'text'],
  ['note', '2025-06-30', 'text'],
  ['完成率', 85, 'progress'],
  ['revenue', 120_000, 'kpi'],
  ['a', [1, 2], 'trend'],
  ['a', ['a', 1], 'list'],
])('%s = %j is a %s card', (key, value, type) => {
  expect(inferCardType(key, value)).toBe(type);
});

test.each([
  ['2025-06-29', '已过期6月29日'],
  ['2025-06-30', '今天6月30日'],
  ['2025-07-02 前', '2天7月2日'],
])('late on 30 June the deadline %s reads %s', async (due, text) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 5, 30, 23) });
  await show({ due });
  expect(shown()).toContain(text);
});

test('a figure is its own value, with the change of its last two snapshots', async () => {
  const snapshots = [
    { m: { net_sales: 100, cost: 100 } },
    { m: { once: 1 } },
    { m: { net_sales: 103, cost: 100.4 } },
  ];
  await show({ net_sales: 7.5, once: 2, 进度: 120 }, { snapshots });
  expect(shown()).toContain('Net Sales3.0%7.50Once2100%进度120%');
  expect(shown()).toContain('指标趋势Net Sales103+3.0%——Cost100.40——');
});

test('internal entries alone are an empty memory', async () => {
  await show({ _cursor: 3 });
  expect(shown()).toBe('业务记忆为空');
});
