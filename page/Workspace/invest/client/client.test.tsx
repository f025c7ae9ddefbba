import { expect, test } from 'vitest';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { candidate } from './candidates.ts';
import { investGet, investPost } from './client.ts';
import { buildPaperLoopOrder } from './paper-loop.ts';

test.each([
  [refusal(404, '没有这只股票'), '没有这只股票'],
  [Response.json({ detail: { hint: '稍后再试', error: 'E1' } }, { status: 429 }), '稍后再试'],
  [Response.json({ error: { message: '额度用完' } }, { status: 402 }), '额度用完'],
  [new Response('<html>', { status: 502 }), '请求失败 (502)'],
  [refusal(503, 'Market data is down'), 'Market data is down'],
  [{ success: false, error: '已有持仓' }, '已有持仓'],
])('refusal %# has a message to show', async (answer, message) => {
  stubService({ '*': answer });
  await expect(investGet('/x')).rejects.toThrow(message);
});

test('an envelope is taken off, and an empty answer is no failure', async () => {
  const sent = stubService({ 'GET *': { data: null }, 'POST *': new Response('') });
  expect(await investGet('/x')).toBeNull();
  await investPost('/y');
  expect(sent[1]).toMatchObject({ method: 'POST', path: '/api/invest/y', body: undefined });
});

test('an order takes the best price and the scores that the candidate has', async () => {
  stubService({ '*': { data: { price: 0, quote: { price: '31.5' } } } });
  const sent = {
    ticker: '07901.hk',
    dimensions: { macro: { score: 0.75 } },
    torva_scores: { macro: 1, moat: 7.3 },
    disruption_score: 20,
    operation_score: 64,
  };
  expect(await buildPaperLoopOrder(candidate(sent))).toEqual({
    ticker: '07901.HK',
    entry_price: 31.5,
    quantity: 1,
    position_pct: 5,
    stop_loss_pct: 10,
    take_profit_pct: 20,
    macro_score: 75,
    hotspot_score: 50,
    stock_score: 73,
    operation_score: 64,
    benchmark_ticker: '^HSI',
    thesis: '由 Zidever 候选股卡片创建的 07901.HK Paper Loop',
  });
  const reviewed = { ...sent, paper_loop_quote: { last_price: 30 }, reason: '供不应求' };
  expect(await buildPaperLoopOrder(candidate(reviewed))).toMatchObject({
    entry_price: 30,
    thesis: '供不应求',
  });
});

test('there is no order without a ticker or a price', async () => {
  const sent = stubService({ '*': refusal(503) });
  await expect(buildPaperLoopOrder(candidate({ title: '算力' }))).rejects.toThrow(
    '该候选没有 ticker',
  );
  expect(sent).toEqual([]);
  await expect(buildPaperLoopOrder(candidate({ ticker: 'a/b' }))).rejects.toThrow('当前行情不可用');
  expect(sent[0]?.path).toBe('/api/invest/market/quote/A%2FB');
});
