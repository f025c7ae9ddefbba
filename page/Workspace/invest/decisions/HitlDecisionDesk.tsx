/*
 * Shows the service's trade proposals under their statistics and a status filter, and opens a
 * review dialog over the list for one of them. A tile or a chip sets the filter, the filter
 * becomes part of the query, and the answer feeds both the statistics and the cards. A failed load
 * shows an error above the cards that were there before. The dialog reports nothing back but its
 * closing: the list is brought up to date by the reload that follows a decision.
 */
import { RefreshCw, UserCheck } from 'lucide-react';
import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatPercent } from '#page/ui/format/index.ts';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { failureText } from '#page/service/errors.ts';
import { InvestLoadError, InvestLoadingCard, InvestPageFrame } from '../client/frame.tsx';
import { useLastLoaded } from '../client/loading.ts';
import { proposalsQuery, type ProposalStats, type TradeProposal } from './api.ts';
import { STATUSES } from './proposal-marks.tsx';
import { ProposalCard } from './ProposalCard.tsx';
import { ProposalReviewDialog } from './ProposalReviewDialog.tsx';

/**
 * Chips and tiles both draw on STATUSES, so a status added there turns up in both and has to be a
 * key of the statistics too. The chosen value goes to the service unchanged.
 */
const FILTERS = [{ value: '', label: '全部' }, ...STATUSES];

/**
 * A count that is missing reads as a dash, while a 0 stays a 0. The three rates stand or fall
 * together: the approval rate alone decides whether the line is shown.
 */
function Statistics({
  stats,
  onFilter,
}: {
  stats: ProposalStats;
  /**
   * Gets the same value a chip would give, so pressing a tile also moves the pressed chip below.
   */
  onFilter: (status: string) => void;
}) {
  return (
    <div className="space-y-2">
      <StatRow>
        {STATUSES.map(({ value, label, tone }) => (
          <StatTile
            key={value}
            label={label}
            tone={tone}
            value={stats[value] ?? '—'}
            arrow={false}
            onOpen={() => onFilter(value)}
          />
        ))}
      </StatRow>
      {stats.approval_rate !== undefined && (
        <p className="flex gap-4 text-caption tabular-nums">
          <span className="text-good">批准率 {formatPercent(stats.approval_rate)}</span>
          <span className="text-info">调整率 {formatPercent(stats.adjustment_rate)}</span>
          <span className="text-bad">否决率 {formatPercent(stats.rejection_rate)}</span>
        </p>
      )}
    </div>
  );
}

/** Where a fund manager approves, adjusts or rejects the service's trade proposals. */
export function HitlDecisionDesk() {
  const [filter, setFilter] = useState('');
  // Holds the proposal as it was when its dialog was opened; a reload of the list behind does not
  // swap it. Undefined means that no dialog is open.
  const [reviewing, setReviewing] = useState<TradeProposal>();
  const { data, error, isFetching, refetch } = useQuery(proposalsQuery(filter));
  // After a failed load this is still the former answer, so the cards can belong to the filter
  // chosen before.
  const [desk] = useLastLoaded(data);
  // Empty before the first answer as well, which is why the empty state below also waits for the
  // fetch to end without an error.
  const proposals = desk?.proposals ?? [];

  return (
    <InvestPageFrame
      title="基金经理决策台"
      subtitle="AI 提案 → 人工批准 / 调整 / 否决"
      icon={UserCheck}
      actions={
        <IconButton
          icon={RefreshCw}
          label="刷新"
          busy={isFetching}
          onClick={() => void refetch()}
        />
      }
    >
      {desk && <Statistics stats={desk.stats} onFilter={setFilter} />}
      <div className="space-y-3">
        <Chips label="提案状态" options={FILTERS} value={filter} onChange={setFilter} />
        <InvestLoadError
          message={error && !isFetching ? failureText(error) : null}
          partial={proposals.length > 0}
          onRetry={() => void refetch()}
        />
        {!desk && isFetching && <InvestLoadingCard />}
        {proposals.length === 0 && !isFetching && !error && (
          <EmptyState
            icon={UserCheck}
            title="暂无提案"
            text='执行"研报→交易计划"后，AI 提案会自动出现在此处等待审核'
          />
        )}
        <GrowingList items={proposals} of="div">
          {(proposal, index) => (
            <ProposalCard
              key={proposal.id || index}
              proposal={proposal}
              onReview={() => setReviewing(proposal)}
            />
          )}
        </GrowingList>
      </div>
      {reviewing && (
        <ProposalReviewDialog proposal={reviewing} onClose={() => setReviewing(undefined)} />
      )}
    </InvestPageFrame>
  );
}
