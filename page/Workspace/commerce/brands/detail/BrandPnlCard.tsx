/*
 * Shows what a brand has brought in: a row of totals, and below it up to six months with their GMV
 * and revenue. The totals come ready-made in the prop, and only percentages are worked out here.
 * Both the actual rate and the monthly bars go through percentOfGmv, so they share one base, the
 * total GMV.
 */
import { Fragment } from 'react';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toneText, type Tone } from '#page/ui/look/tone.ts';
import { wholeYuan } from '../../ledger/money.ts';
import type { BrandPnL } from '../../ledger/totals.ts';

const toned = (amount: number, tone: Tone) => (
  <span className={toneText[tone]}>{wholeYuan(amount)}</span>
);

export function BrandPnlCard({ pnl }: { pnl: BrandPnL }) {
  const { totalGmv, totalRevenue, totalDeductions, totalReceivable, months } = pnl;
  // Without GMV the share is 0, as dividing would give NaN or Infinity. Revenue of 25 on a GMV of
  // 1,000 gives 2.5.
  const percentOfGmv = (amount: number) => (totalGmv === 0 ? 0 : (amount / totalGmv) * 100);
  const rate = formatFixed(percentOfGmv(totalRevenue), totalGmv === 0 ? 0 : 2);
  // The months are taken in the order given, so whoever builds the list decides which six appear.
  // A month of 200 in a total of 1,000 fills 20% of its bar, and with more than six months the
  // bars need not add up to 100%.
  return (
    <Section title="品牌盈亏分析（P&L）">
      <Card>
        <dl className="grid grid-cols-5 gap-3">
          <LabelValueTile label="累计 GMV" value={wholeYuan(totalGmv)} />
          <LabelValueTile label="佣金收入" value={toned(totalRevenue, 'good')} />
          <LabelValueTile label="扣款/调整" value={toned(totalDeductions, 'bad')} />
          <LabelValueTile
            label="应收余额"
            value={toned(totalReceivable, totalReceivable > 0 ? 'warn' : 'good')}
          />
          <LabelValueTile label="实际费率" value={`${rate}%`} />
        </dl>
        <div className="mt-3 grid grid-cols-[auto_1fr_auto_auto] items-center gap-x-4 gap-y-2 border-t border-line pt-3 text-caption tabular-nums">
          {months.slice(0, 6).map(({ month, gmv, revenue }, place) => (
            <Fragment key={place}>
              <span className="text-muted">{month}</span>
              <Progress
                label={`${month} 占累计 GMV 的比例`}
                percent={percentOfGmv(gmv)}
                tone="info"
              />
              <span title="GMV" className="text-right text-muted">
                {wholeYuan(gmv)}
              </span>
              <span title="佣金收入" className="text-right">
                {wholeYuan(revenue)}
              </span>
            </Fragment>
          ))}
        </div>
      </Card>
    </Section>
  );
}
