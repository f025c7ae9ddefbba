/*
 * Runs the decision desk as a user would, by pressing and typing, against a stubbed service. The
 * cases cover what is sent for each decision, what survives a refusal, and where an answer goes
 * that arrives after its dialog was closed.
 */
import { expect, test } from 'vitest';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';

const open = () => openPanel('hitl', 'investment-research');
const cards = () => [...document.querySelectorAll('article')].map((card) => card.textContent);
const dialog = () => document.querySelector('[role=dialog]')?.textContent;

test('proposals are adjusted, rejected and approved; nothing incomplete is sent', async () => {
  await open();
  const sent = stubService();
  await press('审核');
  await press('✎ 调整');
  // The sample's stop-loss of -0.07, shown in percent and without its sign.
  expect(field('止损 % *').value).toBe('7');
  await type('止盈 % *', '');
  await pressAndSettle('确认调整');
  expect(dialog()).toContain('必须填写止损和止盈');
  // A negative take-profit is accepted: the sign is dropped, and 1.2 is sent.
  await type('止盈 % *', '-120');
  await pressAndSettle('确认调整');

  await press('审核');
  await press('✕ 否决');
  // Spaces alone are no reason, yet the space before a real one is sent as typed.
  await type('否决理由 *', '  ');
  await pressAndSettle('确认否决');
  expect(dialog()).toContain('否决时必须填写理由');
  await type('否决理由 *', ' 券源不足');
  await pressAndSettle('确认否决');

  await press('审核');
  await pressAndSettle('确认批准');
  // Three bodies for five confirmations: the two incomplete reviews made no request. The filter
  // leaves out the loads.
  expect(sent.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { stop_loss_pct: -0.07, take_profit_pct: 1.2, annotation: null },
    { reason: ' 券源不足' },
    { annotation: null },
  ]);
  expect(shown()).toContain('待审核0已批准2已调整2已否决1批准率 40%调整率 40%否决率 20%');
  await pressAndSettle('已调整2');
  expect(cards()).toHaveLength(2);
  expect(cards()[0]).toContain('AI 止盈16.0%最终止损7.0%最终止盈120.0%');
});

test('a refused decision keeps its note, and a failed load the list', async () => {
  await open();
  stubService({ '*': refusal(403, '仅基金经理可以审核') });
  await press('审核');
  await type('批注（可选）', '同意');
  await pressAndSettle('确认批准');
  expect(dialog()).toContain('仅基金经理可以审核');
  expect(field('批注（可选）').value).toBe('同意');
  await press('取消');

  // The load for this filter is refused too, so all five cards of the earlier list stay.
  await pressAndSettle('已否决');
  expect(shown()).toContain('仅基金经理可以审核');
  expect(cards()).toHaveLength(5);
});

test.each([
  [{}, '审核 AI 提案'],
  [refusal(409, '提案已过期'), '提案已过期'],
])(
  'decision %# ends after its dialog was closed, and leaves the next dialog alone',
  async (answer, text) => {
    await open();
    // Holds the answer back until a second dialog is open.
    const late = deferred();
    stubService({ 'POST *': () => late.promise });
    await press('审核');
    await press('确认批准');
    await press('取消');
    await press('审核');
    late.resolve(answer);
    await settled();
    expect(shown()).toContain(text);
    // This button text also shows that the second dialog is idle; while sending, it would read
    // 提交中….
    expect(dialog()).toContain('确认批准');
  },
);
