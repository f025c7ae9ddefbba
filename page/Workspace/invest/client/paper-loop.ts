import { useKeptMutation } from '#page/session/kept.ts';
import { failureText, isUncertain } from '#page/service/errors.ts';
import { path } from '#page/service/requests/request.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { orderTicker, quote, type Candidate, type Quote } from './candidates.ts';
import { investGet, investPost } from './client.ts';
import { benchmarkForTicker } from './tickers.ts';

/** Opens a simulated position. Unlike those of backtests and proposals, its levels are in percent. */
type PaperLoopOrder = Candidate['scores'] & {
  ticker: string;
  entry_price: number;
  quantity: number;
  position_pct: number;
  stop_loss_pct: number;
  take_profit_pct: number;
  benchmark_ticker: string;
  thesis: string;
};

/** Without a quote, the candidate's own prices have to do. */
const fetchMarketQuote = (ticker: string) =>
  investGet(path`/market/quote/${ticker}`).then(quote, () => null);

const resolveEntryPrice = (candidate: Candidate, latest: Quote | null) =>
  candidate.last_price ?? latest?.last_price;

export async function buildPaperLoopOrder(candidate: Candidate): Promise<PaperLoopOrder> {
  const ticker = orderTicker(candidate);
  if (!ticker) throw new Error('该候选没有 ticker，无法加入 Paper Loop。');
  const price = resolveEntryPrice(candidate, await fetchMarketQuote(ticker));
  if (!price) throw new Error('当前行情不可用，无法自动确定模拟入场价。');
  return {
    ticker,
    entry_price: price,
    quantity: 1,
    position_pct: 5,
    stop_loss_pct: 10,
    take_profit_pct: 20,
    ...candidate.scores,
    benchmark_ticker: benchmarkForTicker(ticker),
    thesis: candidate.thesis || `由 Zidever 候选股卡片创建的 ${ticker} Paper Loop`,
  };
}

/** Places a candidate's order and goes on to the results, unless the user has gone elsewhere meanwhile. */
export function useAddToPaperLoop() {
  const order = useKeptMutation('paper-loop', {
    mutationFn: async (candidate: Candidate) =>
      investPost('/four-pillar/paper-loop', await buildPaperLoopOrder(candidate), {
        isChange: true,
      }),
    onSuccess: (_, candidate) =>
      addToast(`${orderTicker(candidate)} 已加入 Paper Loop。`, 'success'),
    onError: (error) => addToast(failureText(error, '加入 Paper Loop 失败'), 'error'),
  });
  return {
    addingTicker: order.isPending && order.variables ? orderTicker(order.variables) : undefined,
    add: (candidate: Candidate) =>
      order.mutate(candidate, {
        // Without an answer, too: there the user sees whether it was placed.
        onSettled: (_, error) => {
          if (!error || isUncertain(error))
            WorkspaceNavStore.getState().setActiveTab('invest-dashboard');
        },
      }),
  };
}
