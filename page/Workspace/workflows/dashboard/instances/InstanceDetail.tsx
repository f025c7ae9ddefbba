/*
 * Loads one instance by agent and id and shows its progress, results and outcome. The query goes
 * through QueryView, which receives the loading and error texts and a function that draws the
 * loaded detail. Engine steps are turned into the form the step list takes, while the identifying
 * props are passed on unchanged to the export buttons.
 */
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Steps, type Step } from '#page/ui/data/Steps.tsx';
import { formatSeconds, lookUp } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { instanceStatusStyle, stepStatusStyle } from '../../engine/display.ts';
import type { WorkflowInstanceDetail } from '../../engine/records.ts';
import { instanceQuery } from '../api.ts';
import { DeliverableRow } from './DeliverableRow.tsx';
import { ExportButtons, type NamedInstance } from './ExportButtons.tsx';

const STEP_STATES: Record<string, Step['state']> = {
  completed: 'done',
  failed: 'failed',
  running: 'now',
};

/**
 * Serves steps and whole instances alike, as both style lookups supply a label and a tone.
 */
function StatusText({ label, tone }: ReturnType<typeof instanceStatusStyle>) {
  return <span className={toneText[tone]}>{label}</span>;
}

/**
 * The mark and the text come from separate lookups on the same status, so a new status has to be
 * considered in both. Elapsed time is left out at 0.
 */
const stepOf = ({
  step_id,
  step_name,
  status,
  elapsed_ms,
}: WorkflowInstanceDetail['steps'][number]): Step => ({
  id: step_id,
  name: step_name,
  state: lookUp(STEP_STATES, status) ?? 'todo',
  aside: (
    <>
      {elapsed_ms > 0 && <span className="mr-3 tabular-nums">{formatSeconds(elapsed_ms)}</span>}
      <StatusText {...stepStatusStyle(status)} />
    </>
  ),
});

export function InstanceDetail(instance: NamedInstance) {
  const query = useQuery(instanceQuery(instance.agentName, instance.instanceId));
  // Export is offered for a completed instance, and also for one that has deliverables in another
  // state, such as a failed run with one finished document. The closing line holds both total time
  // and status, so at 0 ms neither is shown there.
  return (
    <QueryView
      query={query}
      errorTitle="详情加载失败"
      loading={<p className="text-muted">加载详情...</p>}
    >
      {({ status, steps, deliverables, error, total_elapsed_ms }) => (
        <div className="space-y-3">
          {(status === 'completed' || deliverables.length > 0) && <ExportButtons {...instance} />}
          <div className="max-w-form">
            <h3 className="mb-2 text-caption text-muted">步骤进度</h3>
            <Steps label="步骤进度" steps={steps.map(stepOf)} />
          </div>
          {deliverables.length > 0 && (
            <div className="max-w-form">
              <h3 className="text-caption text-muted">交付物</h3>
              <ul className="-mx-3">
                {deliverables.map((deliverable) => (
                  <DeliverableRow key={deliverable.deliverable_id} deliverable={deliverable} />
                ))}
              </ul>
            </div>
          )}
          {error && <Notice tone="bad">{error}</Notice>}
          {total_elapsed_ms > 0 && (
            <p className="text-caption text-muted">
              总耗时 {formatSeconds(total_elapsed_ms)} · 状态{' '}
              <StatusText {...instanceStatusStyle(status)} />
            </p>
          )}
        </div>
      )}
    </QueryView>
  );
}
