import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { formatPercentPoints, toPercentText } from '../client/display.ts';
import { normalizeTicker } from '../client/tickers.ts';
import { PaperLoopChart } from './PaperLoopChart.tsx';
import type { PaperLoop, PaperLoopMark } from './records.ts';

export function MarkReturn({ mark }: { mark: PaperLoopMark | undefined }) {
  const gain = mark?.return_pct;
  return (
    <span className={gain === undefined ? undefined : gain >= 0 ? 'text-good' : 'text-bad'}>
      {formatPercentPoints(gain)}
    </span>
  );
}

const COLUMNS: Column<PaperLoopMark>[] = [
  { head: '日期', cell: (mark) => mark.price_date || '—' },
  { head: '真实价', figure: true, cell: (mark) => mark.price || '—' },
  { head: '收益', figure: true, cell: (mark) => <MarkReturn mark={mark} /> },
  { head: '超额', figure: true, cell: (mark) => formatPercentPoints(mark.excess_return_pct) },
  { head: '触发', cell: (mark) => mark.triggered.join('、') || '—' },
];

interface PaperLoopDetailProps {
  loop: PaperLoop;
  actionLoading: string;
  onBackfillLoop: (id: string, ticker: string) => void;
}

export function PaperLoopDetail({ loop, actionLoading, onBackfillLoop }: PaperLoopDetailProps) {
  const { id } = loop;
  const replaying = id !== '' && actionLoading === id;
  const marks = loop.marks.slice(-10).toReversed();
  return (
    <div className="@container min-w-0">
      <div className="flex items-start justify-between gap-3 border-b border-line p-4">
        <div className="min-w-0 space-y-1 wrap-anywhere">
          <div className="flex flex-wrap items-center gap-2">
            <h3 className="font-strong">{loop.ticker || '—'}</h3>
            <Badge>{loop.market || '—'}</Badge>
            <Badge>综合分 {loop.signal.composite_score || '—'}</Badge>
          </div>
          <p className="text-caption text-muted tabular-nums">
            {`入场价 ${loop.entry_price || '—'} · 仓位 ${toPercentText(loop.position_pct)} · 止损 ${toPercentText(loop.stop_loss_pct)} · 止盈 ${toPercentText(loop.take_profit_pct)}`}
          </p>
        </div>
        <Button
          busy={replaying}
          disabled={actionLoading !== '' || !id}
          onClick={() => onBackfillLoop(id, normalizeTicker(loop.ticker))}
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
