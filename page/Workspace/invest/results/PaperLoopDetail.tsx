import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import {
  displayField,
  displayList,
  displayPrice,
  formatPercentPoints,
  toPercentText,
} from '../client/display.ts';
import { ownTicker } from '../client/tickers.ts';
import { toNumberOrNull } from '../client/values.ts';
import { loopId, sortedMarks, type PaperLoop, type PaperLoopMark } from './marks.ts';
import { PaperLoopChart } from './PaperLoopChart.tsx';

export function MarkReturn({ mark }: { mark: PaperLoopMark | null }) {
  const gain = toNumberOrNull(mark?.['return_pct']);
  return (
    <span className={gain === null ? undefined : gain >= 0 ? 'text-good' : 'text-bad'}>
      {formatPercentPoints(mark?.['return_pct'])}
    </span>
  );
}

const COLUMNS: Column<PaperLoopMark>[] = [
  { head: '日期', cell: (mark) => displayField(mark, 'price_date') },
  { head: '真实价', figure: true, cell: (mark) => displayPrice(mark, 'price') },
  { head: '收益', figure: true, cell: (mark) => <MarkReturn mark={mark} /> },
  { head: '超额', figure: true, cell: (mark) => formatPercentPoints(mark['excess_return_pct']) },
  { head: '触发', cell: (mark) => displayList(mark['triggered']).join('、') || '—' },
];

interface PaperLoopDetailProps {
  loop: PaperLoop;
  actionLoading: string;
  onBackfillLoop: (id: string, ticker: string) => void;
}

export function PaperLoopDetail({ loop, actionLoading, onBackfillLoop }: PaperLoopDetailProps) {
  const id = loopId(loop);
  const replaying = id !== '' && actionLoading === id;
  const marks = sortedMarks(loop).slice(-10).toReversed();
  const level = (key: string) => toPercentText(loop[key]);
  return (
    <div className="@container min-w-0">
      <div className="flex items-start justify-between gap-3 border-b border-line p-4">
        <div className="min-w-0 space-y-1 wrap-anywhere">
          <div className="flex flex-wrap items-center gap-2">
            <h3 className="font-strong">{displayField(loop, 'ticker')}</h3>
            <Badge>{displayField(loop, 'market')}</Badge>
            <Badge>综合分 {displayField(loop, 'signal.composite_score')}</Badge>
          </div>
          <p className="text-caption text-muted tabular-nums">
            {`入场价 ${displayPrice(loop, 'entry_price')} · 仓位 ${level('position_pct')} · 止损 ${level('stop_loss_pct')} · 止盈 ${level('take_profit_pct')}`}
          </p>
        </div>
        <Button
          busy={replaying}
          disabled={actionLoading !== '' || !id}
          onClick={() => onBackfillLoop(id, ownTicker(loop))}
        >
          {replaying ? '回放中...' : '回放该标的'}
        </Button>
      </div>
      <div className="grid grid-cols-1 @4xl:grid-cols-2">
        <div className="p-4">
          <PaperLoopChart loop={loop} />
        </div>
        <div className="min-w-0">
          <Table
            label="每日 Mark"
            columns={COLUMNS}
            rows={marks}
            rowKey={(mark) => `${marks.indexOf(mark)}`}
          />
          {marks.length === 0 && <p className="p-6 text-center text-muted">暂无每日 Mark。</p>}
        </div>
      </div>
    </div>
  );
}
