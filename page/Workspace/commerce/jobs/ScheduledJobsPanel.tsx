/*
 * Shows the stored jobs grouped by category, with counts of the enabled ones on top and an offer
 * to switch on the core jobs. On mount it has the store read the list, and from then on it draws
 * what the store publishes. Changes go from the rows and the offer to the store and come back
 * through `useScheduledJobs`. Permissions are looked up here at render and handed down as flags.
 */
import { X } from 'lucide-react';
import { useLayoutEffect, useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { hasBrandPermission } from '../ledger/permissions.ts';
import { CORE_JOB_IDS, JOB_CATEGORIES, type PeriodicJob } from './defaults.ts';
import { JobRow } from './JobRow.tsx';
import { changeJobs, openJobs, useScheduledJobs } from './store.ts';

/**
 * Enabled over total, as in "3/6"; without jobs it gives "0/0".
 */
const enabledOf = (jobs: PeriodicJob[]) =>
  `${jobs.filter(({ enabled }) => enabled).length}/${jobs.length}`;

/**
 * After a failed save `changeJobs` returns false, so `onHide` isn't called and the card stays.
 * Without the right to manage, the card can merely be closed.
 */
function Suggestion({ canManage, onHide }: { canManage: boolean; onHide: () => void }) {
  return (
    <Card>
      <div className="flex items-center gap-2">
        <div className="flex-1">
          <h2 className="font-strong">建议开启核心任务</h2>
          <p className="text-muted">
            一键启用「月度结算 + ERP 同步 + 客服绩效」，覆盖 80% 日常运营自动化
          </p>
        </div>
        {canManage && (
          <Button
            look="primary"
            onClick={() => changeJobs(CORE_JOB_IDS, { enabled: true }) && onHide()}
          >
            一键开启
          </Button>
        )}
        <IconButton icon={X} label="关闭" onClick={onHide} />
      </div>
    </Card>
  );
}

/** The recurring jobs of a brand agency, as a list on this computer. */
export function ScheduledJobsPanel() {
  // A layout effect runs before the browser paints, so the empty list that the store starts with
  // is never seen.
  useLayoutEffect(openJobs, []);
  const { jobs } = useScheduledJobs();
  // Lives as long as the mounted panel: the offer is back at the next opening if still no job is
  // enabled.
  const [hidden, setHidden] = useState(false);
  const canManage = hasBrandPermission('scheduler:manage');
  const canStart = hasBrandPermission('scheduler:execute');
  const jobsOf = (key: string) => jobs.filter(({ category }) => category === key);

  // The tiles follow the fixed categories, the sections follow the jobs in order of first
  // appearance. A stored category that the table doesn't know therefore gets a section under its
  // own key, or under 其他 when it is empty, but no tile.
  return (
    <Panel>
      <PageHeader
        title="定期任务调度"
        note={`设置一次，自动执行。${enabledOf(jobs)} 个任务已启用。`}
      />
      <Notice tone="warn">
        目前仅保存设置：任务不会按时运行，「立即执行」也只是模拟，不处理任何数据。
      </Notice>
      <StatRow>
        {Object.entries(JOB_CATEGORIES).map(([key, label]) => (
          <StatTile key={key} label={label} value={enabledOf(jobsOf(key))} />
        ))}
      </StatRow>
      {!hidden && !jobs.some(({ enabled }) => enabled) && (
        <Suggestion canManage={canManage} onHide={() => setHidden(true)} />
      )}
      {[...new Set(jobs.map(({ category }) => category))].map((key) => (
        <Section key={key} title={lookUp(JOB_CATEGORIES, key) ?? (key || '其他')}>
          <Card flush>
            <ul className="divide-y divide-line">
              {jobsOf(key).map((job) => (
                <JobRow key={job.id} job={job} canManage={canManage} canStart={canStart} />
              ))}
            </ul>
          </Card>
        </Section>
      ))}
    </Panel>
  );
}
