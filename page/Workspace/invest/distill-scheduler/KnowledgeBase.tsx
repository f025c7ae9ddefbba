/*
 * Shows how much has been distilled and looks up the records of one ticker. Two requests feed it:
 * a status query for the total and the tickers, and a lookup that runs on demand. Typed text and
 * chips both end in ask, which chooses between them. The open state and the typed text are kept
 * under their own keys.
 */
import { failureText } from '#page/service/errors.ts';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chip } from '#page/ui/actions/Chips.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { formatPercent, formatShortDateTime } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { TitleLine } from '#page/ui/layout/TitleLine.tsx';
import { InvestLoadError } from '../client/frame.tsx';
import { useLastLoaded } from '../client/loading.ts';
import { normalizeTicker } from '../client/tickers.ts';
import { fetchKbRecords, kbStatusQuery, type KbRecord } from './api.ts';

/**
 * A missing score is coloured like 0. The threshold belongs to the good side: 0.7 is good, 0.69 is
 * a warning.
 */
function RecordLine({ record }: { record: KbRecord }) {
  return (
    <li className="py-2 wrap-anywhere">
      <TitleLine title={record.title || '无标题'}>
        <span className={(record.quality_score ?? 0) >= 0.7 ? 'text-good' : 'text-warn'}>
          质量 {formatPercent(record.quality_score)}
        </span>
      </TitleLine>
      <p className="text-caption text-muted tabular-nums">
        {record.report_date || '—'} · {record.institution || '—'} ·{' '}
        {formatShortDateTime(record.created_at)}
      </p>
    </li>
  );
}

/** What has been distilled so far, by ticker. */
export function KnowledgeBase() {
  const [open, setOpen] = useKept('distilled/open', false);
  const [typed, setTyped] = useKept('distilled/ticker', '');
  const status = useQuery(kbStatusQuery);
  // A mutation although it just reads: it runs when asked for, not with each letter typed, and its
  // pending state keeps the button busy.
  const lookup = useKeptMutation('distilled/records', { mutationFn: fetchKbRecords });
  // Undefined until a lookup has answered, so the message about no records appears for an empty
  // answer and not before the first question.
  const [records] = useLastLoaded(lookup.data);
  const total = status.data?.total ?? '—';
  // Without a ticker there is nothing to look up, so the status is asked for again instead.
  const ask = (ticker: string) => (ticker ? lookup.mutate(ticker) : void status.refetch());
  // Normalizes first, so text that comes out empty refreshes the status rather than sending a
  // lookup for nothing.
  const askTyped = () => ask(normalizeTicker(typed));
  // Opening asks for a fresh status, whatever ticker is still in the field; closing asks for
  // nothing.
  const toggle = () => {
    if (!open) ask('');
    setOpen(!open);
  };

  return (
    <Card flush>
      <Disclosure
        title="研报知识库（KB）状态"
        aside={status.data && <span className="text-caption text-muted">共 {total} 条</span>}
        open={open}
        onToggle={toggle}
      >
        <div className="space-y-3">
          <div className="grid grid-cols-[1fr_auto] gap-2">
            <TextField
              label="查询代码"
              labelHidden
              placeholder="输入代码查询具体记录…"
              value={typed}
              onChange={setTyped}
              onEnter={askTyped}
            />
            <Button busy={lookup.isPending || status.isFetching} onClick={askTyped}>
              查询
            </Button>
          </div>
          <InvestLoadError
            message={status.error && failureText(status.error)}
            partial
            onRetry={() => void status.refetch()}
          />
          {!typed && status.data && (
            <div className="space-y-2">
              <TitleLine title="全库统计">共 {total} 条蒸馏记录</TitleLine>
              <div className="flex flex-wrap gap-1.5">
                {status.data.tickers.map((ticker, index) => (
                  <Chip
                    key={index}
                    pressed={false}
                    onClick={() => {
                      // The chips are shown while the field is empty, so filling it hides them and
                      // the overall statistics.
                      setTyped(ticker);
                      // Gets the ticker itself, because askTyped would still see the text from
                      // before setTyped; the new one arrives with the next render.
                      ask(ticker);
                    }}
                  >
                    {ticker}
                  </Chip>
                ))}
              </div>
            </div>
          )}
          {records?.length === 0 && <p className="text-muted">没有这只股票的蒸馏记录。</p>}
          <ul className="divide-y divide-line empty:hidden">
            {records?.map((record, index) => (
              <RecordLine key={index} record={record} />
            ))}
          </ul>
        </div>
      </Disclosure>
    </Card>
  );
}
