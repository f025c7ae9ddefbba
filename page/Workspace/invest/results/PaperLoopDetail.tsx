/*
 * Lays out one paper position: its entry terms with a replay button, the replayed version if the
 * caller passes one, then its own course. The same course layout serves both, so a replay and the
 * real position can be compared line by line. Nothing here holds state: the button reports a click
 * to the caller, and the busy state comes back as a prop.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { formatPercentPoints, toPercentText } from '../client/display.ts';
import { normalizeTicker } from '../client/tickers.ts';
import { PaperLoopChart } from './PaperLoopChart.tsx';
import type { PaperLoop, PaperLoopMark } from './records.ts';

/**
 * A missing mark and a mark without a return both end as undefined and get no colour. A return of
 * exactly 0 counts as good.
 */
export function MarkReturn({ mark }: { mark: PaperLoopMark | undefined }) {
  const gain = mark?.return_pct;
  return (
    <span className={gain === undefined ? undefined : gain >= 0 ? 'text-good' : 'text-bad'}>
      {formatPercentPoints(gain)}
    </span>
  );
}

/**
 * The columns are built for each position because the price heading has to say whether the prices
 * are demo or real ones.
 */
const columnsOf = ({ is_demo }: PaperLoop): Column<PaperLoopMark>[] => [
  { head: '日期', cell: (mark) => mark.price_date || '—' },
  { head: is_demo ? '演示价' : '真实价', figure: true, cell: (mark) => mark.price || '—' },
  { head: '收益', figure: true, cell: (mark) => <MarkReturn mark={mark} /> },
  { head: '超额', figure: true, cell: (mark) => formatPercentPoints(mark.excess_return_pct) },
  { head: '触发', cell: (mark) => mark.triggered.join('、') || '—' },
];

/** The curve of a position beside its last ten days. */
function Course({ loop }: { loop: PaperLoop }) {
  // Marks arrive oldest first, so the slice takes the latest ten and the reversal puts the newest
  // on top. Both calls copy, which leaves loop.marks in the order that the chart needs; the chart
  // still draws all marks, not only these ten.
  const marks = loop.marks.slice(-10).toReversed();
  return (
    <div className="grid grid-cols-1 @4xl:grid-cols-2">
      <div className="p-4">
        <PaperLoopChart loop={loop} />
      </div>
      <div className="min-w-0">
        <Table
          label="每日 Mark"
          columns={columnsOf(loop)}
          rows={marks}
          rowKey={(mark) => `${marks.indexOf(mark)}`}
        />
        {marks.length === 0 && <p className="p-6 text-center text-muted">暂无每日 Mark。</p>}
      </div>
    </div>
  );
}

function Replay({ loop }: { loop: PaperLoop }) {
  // The first mark is the earliest one, so its day stands in when the entry date is empty. An
  // empty text falls through as well, because || is used and not ??.
  const entryDay = loop.entry_date || loop.marks[0]?.price_date || '—';
  return (
    <section aria-label="历史回放" className="border-b border-line">
      <div className="px-4 pt-4">
        <h3 className="font-strong">历史回放</h3>
        <p className="text-caption text-muted tabular-nums">
          假设 {entryDay} 以 {loop.entry_price || '—'} 入场；模拟单本身不变。
        </p>
      </div>
      <Course loop={loop} />
    </section>
  );
}

interface PaperLoopDetailProps {
  loop: PaperLoop;
  /** The same position, as if it had been opened earlier. */
  replay: PaperLoop | undefined;
  /**
   * The key of the action at work, or an empty text when none is. A replay of one position uses
   * the position's id as its key.
   */
  actionLoading: string;
  onBackfillLoop: (id: string, ticker: string) => void;
}

export function PaperLoopDetail(props: PaperLoopDetailProps) {
  const { loop, replay, actionLoading, onBackfillLoop } = props;
  const { id } = loop;
  // Without the first test, a position with no id would match the empty actionLoading and look
  // busy while nothing runs. Any other action still disables the button, but only this position's
  // own replay changes its label.
  const replaying = id !== '' && actionLoading === id;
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
      {replay && (
        <Revealed>
          <Replay loop={replay} />
        </Revealed>
      )}
      <Course loop={loop} />
    </div>
  );
}
