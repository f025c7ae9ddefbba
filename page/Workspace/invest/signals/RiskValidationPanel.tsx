/*
 * Offers three views: a form that assesses one company, and lists of short and long candidates
 * that can be reviewed in depth. One query feeds both lists, while the assessment and the review
 * are separate mutations that share one error banner. A review started from a candidate goes out
 * with its normalized ticker and a direction, and its result is handed back to the list. Inputs
 * and mutation results live under 'risk/' keys of the session.
 */
import { ShieldAlert } from 'lucide-react';
import { useState } from 'react';
import { useKept, useKeptMutation } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import {
  InvestEmptyNote,
  InvestErrorBanner,
  InvestLoadError,
  InvestLoadingCard,
  InvestPageFrame,
} from '../client/frame.tsx';
import { useLastLoaded } from '../client/loading.ts';
import { normalizeTicker } from '../client/tickers.ts';
import { assessDisruption, candidatesQuery, reviewInDepth } from './api.ts';
import { Assessment } from './Assessment.tsx';
import { CandidateList } from './CandidateList.tsx';
import type { TradeCandidate } from './records.ts';

/**
 * The values double as the type of the view state, thanks to `as const`. The code below compares
 * against 'assess' and 'shorts' and treats the remaining one as long.
 */
const VIEWS = [
  { value: 'assess', label: '综合验证' },
  { value: 'shorts', label: '风险/做空' },
  { value: 'longs', label: '做多机会' },
] as const;

/** Assesses one company, and reviews the short and long candidates. */
export function RiskValidationPanel() {
  // Also the key of CandidateList, so switching between shorts and longs mounts a new list and no
  // row state carries over.
  const [view, setView] = useState<(typeof VIEWS)[number]['value']>('assess');
  const [name, setName] = useKept('risk/name', '澄芯科技');
  const [ticker, setTicker] = useKept('risk/ticker', '609101');
  const [actionError, setActionError] = useState('');
  // Gives both mutations the same handling: a start clears the banner, a failure fills it. As
  // there is one text for both, the latest failure replaces an earlier one.
  const inBanner = (failed: string) => ({
    onMutate: () => setActionError(''),
    onError: (error: Error) => setActionError(failureText(error, failed)),
  });

  const lists = useQuery(candidatesQuery);
  const assess = useKeptMutation('risk/assessment', {
    mutationFn: assessDisruption,
    ...inBanner('颠覆评估失败'),
  });
  // While a review runs, its variables tell the list which ticker is being reviewed; once it has
  // settled, none is marked.
  const review = useKeptMutation('risk/review', {
    mutationFn: reviewInDepth,
    ...inBanner('深度复核失败'),
  });
  const [lastReview] = useLastLoaded(review.data);
  const { shortCandidates, shortSignals, longOpportunities } = lists.data?.payloads ?? {};
  // Sources that didn't load stay in as undefined on purpose. The list, and with it the empty
  // text, appears only if there are candidates or every source of the view has loaded. If
  // shortSignals failed and shortCandidates is [], nothing claims that there are no signals.
  const sources = view === 'shorts' ? [shortCandidates, shortSignals] : [longOpportunities];
  // Skips the missing sources, so one failed list still leaves the rows of the other.
  const candidates = sources.flatMap((source) => source ?? []);
  // Loading the lists counts as well: until both are done the form can't be sent, and the loading
  // card takes the place of an earlier assessment.
  const busy = lists.isFetching || assess.isPending;

  const startReview = (candidate: TradeCandidate) => {
    // Only the candidate's own ticker counts, not one named in its nested quote. Without it no
    // request goes out, since the address is built from it.
    const own = normalizeTicker(candidate.ticker);
    if (!own) return setActionError('该候选没有 ticker，无法进入单标的深度复核。');
    // A candidate that names no direction takes that of the view it stands in, so one under '做多机会'
    // is sent as 'long'.
    const side = view === 'shorts' ? 'short' : 'long';
    return review.mutate({ ticker: own, direction: candidate.direction || side });
  };

  return (
    <InvestPageFrame
      title="风险验证"
      subtitle="综合验证 AI 颠覆、估值、产业链、政策和财务兑现风险，不把单一分数当成买卖依据。"
      icon={ShieldAlert}
    >
      <InvestErrorBanner message={actionError} />
      <Chips label="视图" options={VIEWS} value={view} onChange={setView} />
      {view === 'assess' ? (
        <>
          <form
            className="grid max-w-form grid-cols-[2fr_1fr_auto] items-end gap-3"
            onSubmit={(event) => {
              event.preventDefault();
              // The name is sent as typed; trimming serves only the button's check for a blank
              // one.
              assess.mutate({ name, ticker });
            }}
          >
            <TextField label="名称" placeholder="公司/业务名称" value={name} onChange={setName} />
            <TextField
              label="股票代码"
              placeholder="Ticker"
              value={ticker}
              onChange={(text) => setTicker(text.toUpperCase())}
            />
            <Button look="primary" type="submit" disabled={busy || !name.trim()}>
              评估
            </Button>
          </form>
          {busy ? (
            <InvestLoadingCard label="评估中..." />
          ) : assess.data ? (
            <Assessment assessment={assess.data} />
          ) : (
            <InvestEmptyNote message="输入标的后评估 AI 颠覆风险。" />
          )}
        </>
      ) : lists.isFetching ? (
        <InvestLoadingCard />
      ) : (
        <>
          <InvestLoadError
            message={lists.data?.error}
            partial={candidates.length > 0}
            onRetry={() => void lists.refetch()}
          />
          {view === 'shorts' && candidates.length > 0 && (
            <Notice>
              Paper Loop 一律按买入计算：股价上涨显示盈利，下跌显示亏损，做空的盈亏正好相反。
            </Notice>
          )}
          {(candidates.length > 0 || !sources.includes(undefined)) && (
            <CandidateList
              key={view}
              items={candidates}
              emptyText={view === 'shorts' ? '暂无做空/风险信号。' : '暂无做多机会。'}
              review={lastReview}
              reviewingTicker={review.isPending ? review.variables?.ticker : undefined}
              onReview={startReview}
            />
          )}
        </>
      )}
    </InvestPageFrame>
  );
}
