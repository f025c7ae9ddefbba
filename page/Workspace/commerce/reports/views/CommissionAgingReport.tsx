/*
 * Splits the ledger's commission by settlement status and shows the amount, count and share of
 * each. The settlements are sorted into one bucket per status, and both the figures and the bar
 * below are drawn from those buckets. It covers the whole ledger, including settlements whose
 * brand is gone.
 */
import { ShareBar } from '#page/ui/data/ShareBar.tsx';
import { roundTo } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { sumOf, wholeYuan } from '../../ledger/money.ts';
import { SETTLEMENT_STATUS, SETTLEMENT_STATUSES } from '../../ledger/statuses.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { revenueOf, withStatus } from '../../ledger/totals.ts';
import { NoBrandDataState } from './NoBrandDataState.tsx';

/**
 * The texts must differ from each other, as they also serve as React keys.
 */
const LABELS = {
  draft: '草稿（未确认）',
  confirmed: '已确认（待开票）',
  invoiced: '已开票（待收款）',
  paid: '已收款',
};

export function CommissionAgingReport() {
  const { settlements } = useBrandLedger();
  if (settlements.length === 0) return <NoBrandDataState />;
  const buckets = SETTLEMENT_STATUSES.map((status) => {
    const own = withStatus(settlements, status);
    const { tone } = SETTLEMENT_STATUS[status];
    return { name: LABELS[status], tone, count: own.length, value: revenueOf(own) };
  });
  // As in the bar, credits take no share: else the others would come to more than the whole.
  const aboveZero = (value: number) => Math.max(0, value);
  // With buckets of -40 and 200 the total is 200, not 160, which would give the second one 125%.
  const total = sumOf(buckets, ({ value }) => aboveZero(value));
  // Each share is rounded by itself, so they may not add up to 100: 13, 13, 25 and 50 make 101.
  const shareOf = (value: number) => (total === 0 ? 0 : roundTo((aboveZero(value) / total) * 100));
  return (
    <Card>
      <div className="space-y-3">
        <dl className="grid grid-cols-4 gap-4 tabular-nums">
          {buckets.map(({ name, tone, count, value }) => (
            <div key={name}>
              <dt className={`text-caption ${toneText[tone]}`}>{name}</dt>
              <dd className="text-figure font-strong">{wholeYuan(value)}</dd>
              <dd className="text-caption text-muted">
                {count} 笔 · {shareOf(value)}%
              </dd>
            </div>
          ))}
        </dl>
        {total > 0 && <ShareBar label="各结算状态的金额占比" parts={buckets} />}
      </div>
    </Card>
  );
}
