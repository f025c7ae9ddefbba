/*
 * Splits the unpaid revenue by age and shows each part as a share of a bar and as an amount.
 * Settlements are gathered by month first, because age depends on the month alone.
 */
import { ShareBar } from '#page/ui/data/ShareBar.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { sumOf, wholeYuan } from '../../ledger/money.ts';
import type { BrandSettlement } from '../../ledger/records.ts';
import { indexBy, revenueOf, unpaid } from '../../ledger/totals.ts';

const OLDEST = { name: '>90天', upTo: Infinity, tone: 'bad' } as const;
/**
 * Must run from youngest to oldest, as the first limit that fits wins: 45 days misses 30 and lands
 * under 60.
 */
const BUCKETS = [
  { name: '≤30天', upTo: 30, tone: 'good' },
  { name: '31-60天', upTo: 60, tone: 'info' },
  { name: '61-90天', upTo: 90, tone: 'warn' },
  OLDEST,
] as const;

/** A settlement ages from the first day of its month. */
function bucketOf(month: string) {
  // A month still to come gives negative days and so the first bucket. An unreadable month gives
  // NaN, which fits no limit, not even Infinity, hence the fallback to OLDEST.
  const days = Math.floor((Date.now() - Date.parse(`${month}-01T00:00:00Z`)) / 86_400_000);
  return BUCKETS.find(({ upTo }) => days <= upTo) ?? OLDEST;
}

export function ReceivableAgingCard({ settlements }: { settlements: BrandSettlement[] }) {
  const owed = unpaid(settlements);
  const ofMonth = indexBy(owed, 'month');
  const months = [...new Set(owed.map(({ month }) => month))];
  // Compares by identity, which works because bucketOf returns the very objects of BUCKETS, not
  // copies.
  const parts = BUCKETS.map((bucket) => ({
    ...bucket,
    value: sumOf(months, (month) => (bucketOf(month) === bucket ? revenueOf(ofMonth(month)) : 0)),
  }));
  if (parts.every(({ value }) => value === 0)) return null;
  return (
    <Section title="应收账龄分析">
      <ShareBar label="各账龄的应收金额占比" parts={parts} />
      <dl className="mt-2 grid grid-cols-4 gap-4 tabular-nums">
        {parts.map(({ name, value, tone }) => (
          <div key={name}>
            <dt className="text-caption text-muted">{name}</dt>
            <dd className={toneText[value > 0 ? tone : 'neutral']}>{wholeYuan(value)}</dd>
          </div>
        ))}
      </dl>
    </Section>
  );
}
