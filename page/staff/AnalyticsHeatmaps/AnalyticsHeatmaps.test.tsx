/*
 * Follows the heatmap screen through loading, refreshing and failing against a stubbed service,
 * then checks the colour arithmetic and the grid on their own. The clause count tells the sources
 * apart: 24 in the sample, 22 in the stub's answer.
 */
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { deferred, noConnection, stubService } from '#page/testing/stub-service.ts';
import { AnalyticsHeatmaps } from './AnalyticsHeatmaps.tsx';
import { interpolateHsl, parseHslTriplet } from './heat-color.ts';
import { HeatGrid } from './HeatGrid.tsx';

test('each analysis comes by itself; a sample stands in for one that fails, and is marked', async () => {
  await signIn();
  await settled();
  // Held open so that the bottleneck's result has to appear while the chain's is still awaited.
  const chain = deferred();
  const sent = stubService({
    '/api/invest/chain/heatmap': () => chain.promise,
    '/api/legal/*': {},
  });
  await mount(
    <MemoryRouter>
      <AnalyticsHeatmaps />
    </MemoryRouter>,
  );
  await eventually(() => expect(shown()).toContain('当前瓶颈：基础设施'));
  expect(sent.map(({ method }) => method)).toEqual(['GET', 'GET']);

  // 1.25 is shown with one decimal, as 1.3.
  chain.resolve({ heatmap: { 航运: { avg_impact: 1.25 } }, industries_count: 1 });
  await settled();
  expect(shown()).toMatch(
    /示例数据 — 后端未连接.*1 个行业.*航运1\.3.*共 24 条款.*#5 违约金条款85分/,
  );

  stubService();
  await press('刷新');
  await settled();
  expect(shown()).toMatch(/6 个行业.*共 22 条款/);
  expect(shown()).not.toContain('示例数据');

  // One analysis fails: the notice returns, yet the clauses keep the service's 22.
  stubService({ '/api/invest/bottleneck/heatmap': noConnection });
  await press('刷新');
  await settled();
  expect(shown()).toMatch(/示例数据.*当前瓶颈：芯片\/算力.*共 22 条款/);
});

test('colours run straight from low to high, and no further', () => {
  // Triplets are read with or without commas.
  const [low, high] = [parseHslTriplet('210 70% 90%'), parseHslTriplet('0, 85%, 50%')];
  // Shares are clamped to 0 and 1, so -1 gives the low colour and 2.4 the high one. Halfway, hue
  // 210 to 0 gives 105, and 77.5% saturation is rounded to 78%.
  expect([-1, 0.5, 2.4].map((share) => interpolateHsl(low, high, share))).toEqual([
    'hsl(210, 70%, 90%)',
    'hsl(105, 78%, 70%)',
    'hsl(0, 85%, 50%)',
  ]);
});

test('a missing cell is empty to the eye and 0 to a screen reader; only hot cells have white text', async () => {
  // Column c has no entry for this row, which makes it the missing cell.
  const data = [
    { row: '甲', col: 'a', value: 2.75 },
    { row: '甲', col: 'b', value: 12 },
  ];
  await mount(<HeatGrid data={data} rows={['甲']} cols={['a', 'b', 'c']} />);
  const cells = [...document.querySelectorAll('[title] span')];
  expect(cells.map((cell) => [cell.textContent, cell.className.includes('white')])).toEqual([
    ['2.8', false],
    ['12.0', true],
    ['', false],
  ]);
  // The table carries the unrounded values: 2.75 here, 2.8 in the visible grid.
  expect([...document.querySelectorAll('tbody td')].map((cell) => cell.textContent)).toEqual([
    '2.75',
    '12',
    '0',
  ]);
});
