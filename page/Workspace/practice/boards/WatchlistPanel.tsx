/*
 * Draws the sample watchlist as a board and lets a click on a stock start research on it. The
 * choice lives in WorkspaceNavStore, not here: a card writes it through the store's action, and
 * the panel reads it back to show the notice and to mark the matching card.
 */
import { Minus, Search, TrendingDown, TrendingUp } from 'lucide-react';
import { useStore } from 'zustand';
import { Badge } from '#page/ui/data/Badge.tsx';
import { formatFixed, formatLocaleNumber, formatSignedPercent } from '#page/ui/format/index.ts';
import { Board, BoardCard, BoardColumn } from '#page/ui/layout/Board.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { WorkspaceNavStore } from '../../shared/navigation/nav-store.ts';
import { WATCHLIST_SAMPLE, type WatchlistStock } from './watchlist-sample.ts';

/**
 * Needs a sign for every market a stock can name, as StockCard looks it up without a fallback.
 */
const CURRENCY_SIGNS = { A: '¥', HK: 'HK$', US: '$' };

export default function WatchlistPanel() {
  // Subscribes to the selected stock alone, so other changes in the store don't draw the board
  // again.
  const selected = useStore(WorkspaceNavStore, (nav) => nav.selectedStock);
  return (
    <div className="space-y-2">
      {selected && (
        <Notice tone="info">
          当前研究标的：
          <span className="font-strong">
            {selected.name}（{selected.ticker}）
          </span>
          <span className="text-muted">· 点击任意股票卡片切换</span>
        </Notice>
      )}
      <Board narrow>
        {WATCHLIST_SAMPLE.map(({ id, title, icon, color, cards }) => (
          <BoardColumn
            key={id}
            title={title}
            icon={icon}
            tone={color}
            count={cards.length}
            unit=" 只"
          >
            {cards.map((stock) => (
              <StockCard key={stock.code} stock={stock} current={stock.code === selected?.ticker} />
            ))}
          </BoardColumn>
        ))}
      </Board>
    </div>
  );
}

/**
 * Both limits are inclusive: 4 is good, 3.9 orange, 3 still orange and 2.9 bad.
 */
function scoreColour(score: number): string {
  if (score >= 4) return 'text-good';
  return score >= 3 ? 'text-orange' : 'text-bad';
}

/**
 * A stock without a market counts as "A" and is priced in ¥. A ratio of -1 reads 亏损 instead of a
 * number. The score uses a ternary with null because React would print a bare 0 left over from
 * "&&".
 */
function StockCard({ stock, current }: { stock: WatchlistStock; current: boolean }) {
  const { code, name, price, change, pe, torvaScore, note, market = 'A' } = stock;
  // Reads the store at the click, so the card needs no subscription. The code is stored as the
  // ticker, which is what the panel compares to find the current card.
  const research = () =>
    WorkspaceNavStore.getState().selectStockAndResearch(
      { ticker: code, name, market },
      'stock_screening',
    );
  return (
    <BoardCard
      title={name}
      current={current}
      aside={<PriceChangeBadge change={change} />}
      hint={
        !current && (
          <>
            <Search aria-hidden className="size-3.5" />
            点击开始研究
          </>
        )
      }
      onOpen={research}
    >
      <div className="space-y-1 tabular-nums">
        <p className="flex h-5 items-center gap-2">
          {code}
          {current && <Badge tone="info">研究中</Badge>}
        </p>
        <p className="flex flex-wrap gap-x-2">
          <span className="text-fg">
            {CURRENCY_SIGNS[market]}
            {formatLocaleNumber(price)}
          </span>
          <span>PE {pe > 0 ? formatFixed(pe, 1) : '亏损'}</span>
          {torvaScore ? (
            <span className={scoreColour(torvaScore)}>T {formatFixed(torvaScore, 1)}</span>
          ) : null}
        </p>
        <p className="truncate text-faint">{note}</p>
      </div>
    </BoardCard>
  );
}

/** As on the mainland's exchanges, a rise is red and a fall green. */
const TRENDS = {
  up: { icon: TrendingUp, colour: 'text-bad' },
  down: { icon: TrendingDown, colour: 'text-good' },
  flat: { icon: Minus, colour: 'text-muted' },
};

/**
 * Zero is tested first, so an unchanged price gets the flat icon and not the falling one.
 */
function PriceChangeBadge({ change }: { change: number }) {
  const { icon: Icon, colour } = TRENDS[change === 0 ? 'flat' : change > 0 ? 'up' : 'down'];
  return (
    <span className={`flex h-5 shrink-0 items-center gap-1 text-caption tabular-nums ${colour}`}>
      <Icon aria-hidden className="size-3.5" />
      {formatSignedPercent(change)}
    </span>
  );
}
