/*
 * Takes a stock code and a market, makes them the selected stock and opens the chat with a
 * research question about it. The selection lives in the navigation store; the page passes it back
 * in as `stock`, which brings up the notice with its clear button. The unfinished entry is kept
 * separately as a form, until it is confirmed.
 */
import { Search, X } from 'lucide-react';
import { useKeptForm } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import {
  stockName,
  WorkspaceNavStore,
  type SelectedStock,
} from '../../shared/navigation/nav-store.ts';
import { deepResearchQuestion, MARKET_NAMES } from './prompts.ts';

/**
 * Keyed by market, so the placeholder changes with the chosen chip.
 */
const EXAMPLES = { A: '如 600519、贵州茅台', HK: '如 00700、9988.HK', US: '如 NVDA、AAPL' };
const MARKETS = (['A', 'HK', 'US'] as const).map((value) => ({
  value,
  label: MARKET_NAMES[value],
}));

/**
 * The stock is stored before the move to the chat, so whatever renders there already finds it
 * selected.
 */
function research(stock: SelectedStock): void {
  const nav = WorkspaceNavStore.getState();
  nav.setSelectedStock(stock);
  nav.navigateToChat(deepResearchQuestion(stock.ticker));
}

/** Chooses the stock that the investment panels work on, and shows the chosen one. */
export function ResearchTarget({ stock }: { stock: SelectedStock | null }) {
  // Null is the store's value for no stock; setting it makes the notice disappear.
  const clear = () => WorkspaceNavStore.getState().setSelectedStock(null);
  return (
    <div className="space-y-2">
      <TickerEntry onConfirm={research} />
      {stock && (
        <Notice
          tone="info"
          action={<IconButton size="small" icon={X} label="清除标的" onClick={clear} />}
        >
          <div className="flex flex-wrap items-center gap-x-2">
            <span className="text-muted">当前研究标的</span>
            <span className="font-strong">{stockName(stock)}</span>
            <Badge>{MARKET_NAMES[stock.market]}</Badge>
          </div>
        </Notice>
      )}
    </div>
  );
}

function TickerEntry({ onConfirm }: { onConfirm: (stock: SelectedStock) => void }) {
  const { values, field, forget } = useKeptForm('research/stock', {
    code: '',
    market: 'A' as SelectedStock['market'],
  });
  const { market } = values;
  // Typing " nvda " gives "NVDA"; blanks alone give an empty string, which disables the button.
  const ticker = values.code.trim().toUpperCase();
  function confirm() {
    // Enter in the field calls this directly and is not held back by the disabled button.
    if (!ticker) return;
    // Clearing the form here is harmless to the next line: `ticker` and `market` are constants of
    // this render.
    forget();
    // Only a code was entered, so it serves as the name as well.
    onConfirm({ ticker, name: ticker, market });
  }
  return (
    <Card>
      <h2 className="flex items-center gap-2 font-strong">
        <Search aria-hidden className="text-muted" />
        输入股票代码，开始深度研究
      </h2>
      <div className="mt-3 mb-2 flex flex-wrap items-center gap-2">
        <Chips label="市场" options={MARKETS} {...field('market')} />
        <div className="max-w-form flex-1 basis-40">
          <TextField
            label="股票代码"
            labelHidden
            placeholder={EXAMPLES[market]}
            {...field('code')}
            onEnter={confirm}
          />
        </div>
        <Button look="primary" icon={Search} disabled={!ticker} onClick={confirm}>
          开始研究
        </Button>
      </div>
      <p className="text-caption text-faint">
        输入后 AI 会先确认公司实际业务领域，再选用匹配的分析框架。
      </p>
    </Card>
  );
}
