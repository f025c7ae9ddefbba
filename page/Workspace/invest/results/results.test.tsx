/*
 * Runs the results page against a stubbed service and checks what a user would see, mostly through
 * the text of the page. A stub has to be in place before the panel opens, and calling it again in
 * the middle of a test changes the answers to later requests. The final table calls the score
 * helpers directly and needs no page.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { shown } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { scoreBarColour, scoreBarFill } from './four-pillars.ts';

/**
 * Stub answers are keyed by method and address; this one replaces the list of positions.
 */
const LOOPS = 'GET /api/invest/four-pillar/paper-loop';
const open = () => openPanel('invest-dashboard', 'investment-research');
const selected = () => document.querySelector('[aria-current]')?.textContent;
const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

test('marks show on the board; a replay is shown beside its position, with its own benchmark, and changes nothing', async () => {
  const sent = stubService();
  await open();
  expect(selected()).toMatch(/^609202.*Mark 20收益/);
  await pressAndSettle('A股每日 Mark');
  // The count can rise from 20 to 21 only if the page loads the positions again after the mark.
  expect(selected()).toMatch(/^609202.*Mark 21收益/);

  // The last position on the board is chosen because its ticker calls for SPY, so the request
  // shows that the benchmark follows the ticker.
  await act(async () => all('[aria-label=模拟单] button').at(-1)?.click());
  expect(selected()).toMatch(/^QLSM.*Mark 20收益/);
  await pressAndSettle('回放该标的');
  // Searching from the end for a POST passes over any GET that was sent after the replay.
  expect(sent.findLast(({ method }) => method === 'POST')?.body).toEqual({
    days: 60,
    benchmark_ticker: 'SPY',
  });
  expect(selected()).toMatch(/^QLSM.*Mark 20收益/);
  // Ten rows, because the table cuts a course to its last ten marks however long the replay is.
  expect(all('section[aria-label=历史回放] tbody tr')).toHaveLength(10);
  await act(async () => all('[aria-label=模拟单] button')[0]?.click());
  // Choosing another position takes the replay away, so it can't appear beside the wrong one.
  expect(all('section[aria-label=历史回放]')).toEqual([]);
});

// In each case holdsMore finds no new day: the receipt has no marks, the second answer has no
// price_date, and the third repeats a day that the position already has.
test.each([
  ['a receipt', [{ id: 1, status: 'done' }]],
  ['marks that tell no day', [{ id: 1, marks: [{ date: '2026-01-05', close: 1 }] }]],
  [
    'the position with the marks that it now has',
    [{ id: 1, marks: [{ price_date: '2026-01-05' }] }],
  ],
])('a replay that is answered with %s shows nothing beside the position', async (_what, answer) => {
  const marks = [{ price_date: '2026-01-05', price: null }, { price_date: '2026-01-06' }];
  stubService({ [LOOPS]: [{ id: 1, ticker: 'QLSM', marks }], '*/history-backfill': answer });
  await open();
  await pressAndSettle('回放该标的');
  expect(shown()).toContain('该标的历史回放已完成');
  expect(shown()).toMatch(/入场价 —.*2026-01-05——/);
  expect(all('section[aria-label=历史回放]')).toEqual([]);
});

test('small returns stay small, and the chart joins the points that have a value', async () => {
  // Sent out of order on purpose: the rows below must come newest first and the chart oldest
  // first.
  const marks = [
    { price_date: '2026-01-07', price: 10.06, return_pct: 0.6, triggered: ['止盈', '复核'] },
    { price_date: '2026-01-05', return_pct: null, excess_return_pct: -0.4 },
    { price_date: '2026-01-06' },
  ];
  stubService({
    [LOOPS]: [{ id: 1, ticker: 'QLSM', marks }],
    [`${LOOPS}/metrics`]: { performance: { win_rate_pct: 0.6, avg_excess_return_pct: 0.6 } },
  });
  await open();
  expect(shown()).toMatch(/Paper Loop 胜率60\.0%.*超额收益0\.6%.*平均超额收益0\.6%/);
  expect(all('tbody tr').map((row) => row.textContent)).toEqual([
    '2026-01-0710.060.6%—止盈、复核',
    '2026-01-06————',
    '2026-01-05—0.0%-0.4%—',
  ]);
  // One entry for each line. The return skips the middle day, which has no value, the excess
  // return has a single point, and the drawdown has none and so an empty list.
  expect(all('figure polyline').map((line) => line.getAttribute('points'))).toEqual([
    '12,101.6 288,32',
    '12,148',
    '',
  ]);
});

test('when nothing came, only the failure is shown, and a retry loads the page', async () => {
  stubService({ 'GET *': refusal(503, '维护中') });
  await open();
  expect(shown()).toMatch(/加载失败维护中重试$/);
  // A fresh stub puts working answers back before the retry is pressed.
  stubService();
  await pressAndSettle('重试');
  expect(shown()).toMatch(/Paper Loop 胜率\d.*QLSM/);
});

test('a source that fails leaves the others, and its own last figures', async () => {
  stubService({
    [LOOPS]: [{ id: 1, ticker: 'QLSM', status: 'active' }],
    [`${LOOPS}/metrics`]: refusal(500, '指标计算失败'),
    '*/hot-topics': refusal(500, '热点不可用'),
    '*/four-pillar/dashboard': {
      accuracy: 0.55,
      pillar_scores: { 宏观: 8 },
      pillar_directions: { 宏观: 'Bullish' },
    },
    '*/scheduler/status': { running: false },
  });
  await open();
  // Only the refused metrics raise an alert here, although the hot topics were refused too.
  expect(all('[role=alert]').map((alert) => alert.textContent)).toEqual(['指标计算失败重试']);
  expect(shown()).toMatch(
    /胜率55\.0%.*调度器已停止.*模拟单1持仓中 1.*没有足够 Mark 样本.*暂无每日 Mark。.*宏观8偏多/,
  );
  // A source that failed must not read as one that answered with an empty list.
  expect(shown()).not.toContain('暂无热点主题');

  // From here each load is refused, so the figures expected below must be those of the first load.
  stubService({ 'GET *': refusal(503, '维护中') });
  await pressAndSettle('立即 Mark');
  expect(shown()).toMatch(/维护中.*胜率55\.0%.*QLSM/);

  const sent = stubService({ '*': refusal(409, '回放正在进行') });
  await pressAndSettle('全部历史回放');
  expect(shown()).toContain('回放正在进行');
  // The refused POST is the only request, since a failed action changes nothing worth loading.
  expect(sent, 'no reload').toHaveLength(1);
});

// Each row holds a score, the expected fill and the expected tone. A score of 8 is out of ten and
// fills 80, while 65 is already out of a hundred and stays as it is.
test.each([
  [8, 80, 'good'],
  [5, 50, 'warn'],
  [0.8, 8, 'bad'],
  [65, 65, 'warn'],
  [45, 45, 'bad'],
])('the bar of the score %d', (score, ...bar) =>
  expect([scoreBarFill(score), scoreBarColour(score)]).toEqual(bar),
);
