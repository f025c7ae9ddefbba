/*
 * Lists roles from the highest ROI down, each with its amounts, user count and a bar. The figure
 * and the bar take their colour from the same thresholds, so they agree. The panel renders this
 * only for a non-empty list, since the section title would otherwise stand over nothing.
 */
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import type { EntrepreneurRoi } from '../../shared/savings-records.ts';
import { moneyText, RoiFigure, roiTone } from './figures.tsx';

export function RoleBreakdown({ roles }: Pick<EntrepreneurRoi, 'roles'>) {
  // `toSorted` copies, which leaves the array held in the query cache untouched. Rows are keyed by
  // index because role names may repeat, and 80 % fills 40 of the bar's 100.
  const ranked = roles.toSorted((a, b) => b.roi_percent - a.roi_percent);
  return (
    <Section title="按角色 ROI 分析">
      <Card flush>
        <ul className="divide-y divide-line">
          <GrowingList items={ranked}>
            {({ role, role_display, revenue, cost, user_count, roi_percent }, index) => (
              <li key={index} className="space-y-1.5 px-4 py-3">
                <div className="flex justify-between gap-4 font-strong">
                  <h3 className="truncate">{role_display || role || '—'}</h3>
                  <RoiFigure percent={roi_percent} />
                </div>
                <p className="flex gap-4 text-caption text-muted tabular-nums">
                  <span>营收 {moneyText(revenue)}</span>
                  <span>成本 {moneyText(cost)}</span>
                  <span>用户 {user_count}</span>
                </p>
                {/* The track ends at 200 %. */}
                <Progress
                  label={`${role_display || role} ROI`}
                  percent={roi_percent / 2}
                  tone={roiTone(roi_percent)}
                />
              </li>
            )}
          </GrowingList>
        </ul>
      </Card>
    </Section>
  );
}
