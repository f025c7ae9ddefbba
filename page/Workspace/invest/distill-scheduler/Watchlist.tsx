/*
 * Shows the watched stocks with the outcome of their last run, and lets the user add, run or
 * remove one. The items come in as a prop and nothing here edits that list: each of the three
 * mutations sends its command and has SCHEDULER_KEY reloaded, so a change shows once fresh items
 * are passed in. Typed text goes through normalizeTicker before it is sent, while a row sends the
 * ticker just as its item holds it.
 */
import { CircleCheck, CircleX, Clock, Play, Plus, Trash2, TriangleAlert } from 'lucide-react';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
import { reload, useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { formatShortDateTime, lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { InvestEmptyNote } from '../client/frame.tsx';
import { normalizeTicker } from '../client/tickers.ts';
import {
  addToWatchlist,
  removeFromWatchlist,
  runTicker,
  SCHEDULER_KEY,
  type DistillWatchItem,
} from './api.ts';

/**
 * Keyed by the status text of a run. Other statuses are allowed for: the icon falls back to a
 * faint clock, and the row prints the status text itself.
 */
const MARKS = {
  success: { icon: CircleCheck, colour: 'text-good', label: '成功' },
  failed: { icon: CircleX, colour: 'text-bad', label: '失败' },
  skipped: { icon: TriangleAlert, colour: 'text-warn', label: '跳过' },
};

function DistillRunStatusIcon({ status }: { status: string }) {
  const { icon: Icon, colour } = lookUp(MARKS, status) ?? { icon: Clock, colour: 'text-faint' };
  return <Icon aria-hidden className={colour} />;
}

/**
 * The key of the kept mutation holds the ticker, so a run of one stock does not make the button of
 * another row busy.
 */
function WatchRow({ item: { ticker, last_run, last_status } }: { item: DistillWatchItem }) {
  // A run that failed has changed the row too.
  const run = useKeptMutation(`distill/run/${ticker}`, {
    mutationFn: runTicker,
    onSettled: () => reload(SCHEDULER_KEY),
  });
  const remove = useMutation({ mutationFn: removeFromWatchlist, reloads: [SCHEDULER_KEY] });
  // An empty last_run means that the stock has not run yet, and then this outcome is not printed.
  const outcome = lookUp(MARKS, last_status)?.label ?? last_status;
  return (
    <li className="flex items-center gap-3">
      <DistillRunStatusIcon status={last_status} />
      <span className="min-w-20 font-strong">{ticker}</span>
      <span className="flex-1 text-caption text-muted tabular-nums">
        {last_run ? `上次：${formatShortDateTime(last_run)} · ${outcome}` : '尚未运行'}
      </span>
      <div className="-my-1 -mr-2 flex">
        <IconButton
          size="small"
          icon={Play}
          label="立即蒸馏"
          busy={run.isPending}
          onClick={() => run.mutate(ticker)}
        />
        <IconButton
          size="small"
          icon={Trash2}
          label="从 Watchlist 移除"
          busy={remove.isPending}
          onClick={() => remove.mutate(ticker)}
        />
      </div>
    </li>
  );
}

export function Watchlist({ items }: { items: DistillWatchItem[] }) {
  const [typed, setTyped] = useKept('watchlist/ticker', '');
  // Success compares the field as it is now with the ticker that was sent. If 600519 was sent and
  // 000001 has been typed since, 000001 stays. A refused ticker stays too, as onSuccess does not
  // run.
  const add = useMutation({
    mutationFn: addToWatchlist,
    // The next ticker may have been typed already.
    onSuccess: (_, added) => setTyped((now) => (normalizeTicker(now) === added ? '' : now)),
    reloads: [SCHEDULER_KEY],
  });
  const ticker = normalizeTicker(typed);
  // Enter calls this directly, past the disabled state of the button, so an empty ticker and a
  // pending add are checked here as well.
  const submit = () => ticker && !add.isPending && add.mutate(ticker);

  return (
    <Section
      title={`Watchlist（${items.length} 个）`}
      aside={
        <div className="grid grid-cols-[15rem_auto] gap-2">
          <TextField
            label="股票代码"
            labelHidden
            placeholder="添加股票代码，如 600519"
            value={typed}
            onChange={setTyped}
            onEnter={submit}
          />
          <Button icon={Plus} busy={add.isPending} disabled={!ticker} onClick={submit}>
            添加
          </Button>
        </div>
      }
    >
      {items.length === 0 ? (
        <InvestEmptyNote message="暂无股票，添加后每日自动蒸馏" />
      ) : (
        <Rows padded>
          <GrowingList items={items}>
            {(item) => <WatchRow key={item.ticker} item={item} />}
          </GrowingList>
        </Rows>
      )}
    </Section>
  );
}
