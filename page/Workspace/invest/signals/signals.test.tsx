/*
 * Runs the risk and institution panels against a stubbed service and checks what is shown and what
 * is sent. The cases cover the older form of an assessment, a review from candidate to order, data
 * from outside, and a source that fails. Stubs are set before the step that makes the request,
 * since `sent` records the calls that follow.
 */
import { expect, test } from 'vitest';
import { press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle } from '#page/testing/open-panel.tsx';
import { refusal, stubService } from '#page/testing/stub-service.ts';

/**
 * Opens the risk panel in its first view, the assessment form; the candidate tests switch views
 * themselves.
 */
const open = () => openPanel('risk-signals', 'investment-research');

test('an assessment shows its items, and an older service its verdict', async () => {
  await open();
  await pressAndSettle('评估');
  expect(shown()).toMatch(/仓位约束8\.0%.*财务兑现风险警报.*公司定期报告 · 虚构 · 必需复核/);

  // This is the older form, without `risk_validation`: the verdict has to come from the top level,
  // and the missing score shows as '—/100'.
  const sent = stubService({ '*/assess': { verdict: '风险较低', reasoning: '依赖产能' } });
  await type('名称', ' 岚川 ');
  await type('股票代码', '');
  await pressAndSettle('评估');
  // The cleared ticker isn't in the body, and the name keeps the spaces that were typed.
  expect(sent[0]?.body).toEqual({ target_name: ' 岚川 ', target_type: 'company' });
  expect(shown()).toMatch(/风险较低依赖产能.*—\/100.*按风险验证结果控制仓位综合风险验证暂无结果/);
});

test('a deep review stands under its candidate and gives the order its price', async () => {
  const sent = stubService({
    '*/long-opportunities': [
      { ticker: 'qlsm', title: '启澜' },
      { ticker: '609101', title: '澄芯' },
    ],
    '*/trade-validation/*': {
      ticker: 'QLSM',
      scope: '复核',
      overall_status: '未通过',
      quote: { price: 41.5 },
    },
  });
  await open();
  await press('做多机会');
  expect(shown()).not.toContain('按买入计算');
  await pressAndSettle('深度复核');
  // The lowercase 'qlsm' reaches the address as 'QLSM'. The candidate names no direction, so
  // 'long' comes from the view.
  expect(sent.at(-1)).toMatchObject({
    path: '/api/invest/disruption/trade-validation/QLSM',
    query: { direction: 'long' },
  });
  const cards = [...document.querySelectorAll('article')];
  // The review belongs to the candidate with the same ticker and must not show under the other.
  expect(cards.map((card) => card.textContent.includes('复核：QLSM'))).toEqual([true, false]);
  // '未通过' contains '通过', so a plain search for the latter would colour it as passed.
  expect(cards[0]?.querySelector('.text-warn')?.textContent, 'is no pass').toBe('未通过');

  await pressAndSettle('加入 Paper Loop');
  // The price comes from the review's quote, as the candidate itself brought none.
  expect(sent.at(-1)?.body).toMatchObject({ ticker: 'QLSM', entry_price: 41.5 });
});

test('a candidate from outside: its change is in percent, only web addresses are links, a review needs its own ticker', async () => {
  const news_evidence = [
    { title: '公告', url: 'https://news.example/1' },
    { title: '传闻', url: 'javascript:alert(1)' },
  ];
  // Only the nested quote names a ticker. The candidate has none of its own, which the refused
  // review at the end depends on.
  const live_validation = {
    quote: { ticker: 'QLSM', price: 40, currency: 'USD', change_pct: 0.8 },
    news_evidence,
  };
  stubService({
    '*/short-candidates': [{ title: '做空QLSM', trade_validation: { live_validation } }],
    '*/shorts/signals': refusal(500, '信号源中断'),
  });
  await open();
  await press('风险/做空');
  expect(shown()).toMatch(/信号源中断.*Paper Loop 一律按买入计算.*QLSM 40 USD · 0\.8%.*传闻/);
  // The second news item still shows its title, but not as a link.
  expect([...document.querySelectorAll('a')].map(({ href }) => href)).toEqual([
    'https://news.example/1',
  ]);
  await press('深度复核');
  expect(document.querySelector('[role=alert]')?.textContent).toContain('该候选没有 ticker');
});

test('institutions count what did load', async () => {
  stubService({ '*/13f/consensus': refusal(500, '共识计算失败') });
  await openPanel('institution-signals', 'investment-research');
  expect(shown()).toMatch(/共识计算失败重试机构记录3.*共识信号—.*62\.5%16 已验证.*远汀资本/);
  // The failed consensus has neither a count nor a section. An empty note would wrongly say that
  // it had loaded.
  expect(shown()).not.toContain('暂无数据');
});
