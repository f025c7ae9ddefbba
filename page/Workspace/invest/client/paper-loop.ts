import { failureText } from '#page/service/errors.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { path } from '#page/service/requests/request.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { investGet, investPost } from './client.ts';
import { displayField } from './display.ts';
import { benchmarkForTicker, orderTicker } from './tickers.ts';
import {
  asRecord,
  firstPositiveNumber,
  normalizeScore100,
  pick,
  type InvestRecord,
} from './values.ts';

/** Opens a simulated position. Unlike those of backtests and proposals, its levels are in percent. */
interface PaperLoopOrder extends ReturnType<typeof fourPillarScores> {
  ticker: string;
  entry_price: number;
  quantity: number;
  position_pct: number;
  stop_loss_pct: number;
  take_profit_pct: number;
  benchmark_ticker: string;
  thesis: string;
}

/** Without a quote, the candidate's own prices have to do. */
const fetchMarketQuote = (ticker: string): Promise<InvestRecord | null> =>
  investGet(path`/market/quote/${ticker}`).then(asRecord, () => null);

const PRICE_KEYS = ['price', 'current_price', 'last_price', 'regularMarketPrice'];

const resolveEntryPrice = (candidate: InvestRecord, quote: InvestRecord | null): number | null =>
  firstPositiveNumber(
    pick(candidate, 'trade_validation.live_validation.quote.price'),
    pick(candidate, 'trade_validation.live_validation.quote.current_price'),
    ...PRICE_KEYS.map((key) => pick(candidate, `paper_loop_quote.${key}`)),
    ...PRICE_KEYS.map((key) => pick(quote, key)),
    pick(quote, 'quote.price'),
  );

function fourPillarScores(candidate: InvestRecord) {
  const scores = { ...candidate, torva: pick(candidate, 'torva_detail.scores', 'torva_scores') };
  const score = (...keys: string[]) => normalizeScore100(pick(scores, ...keys) ?? undefined);
  return {
    macro_score: score('dimensions.macro.score', 'macro_score', 'torva.macro'),
    hotspot_score: score('dimensions.hotspot.score', 'hotspot_score', 'torva.hotspot'),
    stock_score: score(
      'stock_score',
      'composite_score',
      'torva.market',
      'torva.innovation',
      'torva.moat',
      'disruption_score',
    ),
    operation_score: score(
      'dimensions.timing.score',
      'operation_score',
      'trade_validation.live_validation.score',
      'torva.timing',
    ),
  };
}

const THESIS_KEYS = [
  'investment_strategy',
  'strategy.summary',
  'thesis',
  'hypothesis',
  'reason',
  'summary',
  'description',
];

export async function buildPaperLoopOrder(candidate: InvestRecord): Promise<PaperLoopOrder> {
  const ticker = orderTicker(candidate);
  if (!ticker) throw new Error('该候选没有 ticker，无法加入 Paper Loop。');
  const price = resolveEntryPrice(candidate, await fetchMarketQuote(ticker));
  if (price === null) throw new Error('当前行情不可用，无法自动确定模拟入场价。');
  return {
    ticker,
    entry_price: price,
    quantity: 1,
    position_pct: 5,
    stop_loss_pct: 10,
    take_profit_pct: 20,
    ...fourPillarScores(candidate),
    benchmark_ticker: benchmarkForTicker(ticker),
    thesis: displayField(
      candidate,
      THESIS_KEYS,
      `由 Zidever 候选股卡片创建的 ${ticker} Paper Loop`,
    ),
  };
}

/** Places a candidate's order and goes on to the results, unless the user has gone elsewhere meanwhile. */
export function useAddToPaperLoop() {
  const order = useMutation({
    mutationFn: async (candidate: InvestRecord) =>
      investPost('/four-pillar/paper-loop', await buildPaperLoopOrder(candidate)),
    onSuccess: (_, candidate) =>
      addToast(`${orderTicker(candidate)} 已加入 Paper Loop。`, 'success'),
    onError: (error) => addToast(failureText(error, '加入 Paper Loop 失败'), 'error'),
  });
  return {
    addingTicker: order.isPending ? orderTicker(order.variables) : undefined,
    add: (candidate: InvestRecord) =>
      order.mutate(candidate, {
        onSuccess: () => WorkspaceNavStore.getState().setActiveTab('invest-dashboard'),
      }),
  };
}
