/*
 * Puts what waits for the user above the state of the workflows. Pending approvals are drawn
 * whether or not there is a dashboard; with one, the active instances, the latest finished ones,
 * the deliverables and a line of totals follow. The agent name and the selection travel together
 * as rest props down to both instance lists, so a single selection governs which row is unfolded
 * in either of them.
 */
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatSeconds } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import type { PendingStepApproval, WorkflowDashboard } from '../../engine/records.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { SideBySide } from '../layout.tsx';
import { DeliverableRow } from './DeliverableRow.tsx';
import { InstanceList } from './InstanceList.tsx';
import { StepApprovals } from './StepApprovals.tsx';
import type { InstanceSelection } from './use-instance-selection.ts';

const COMPLETED_SHOWN = 5;

function DataFlywheel({ figures }: { figures: WorkflowDashboard['data_flywheel'] }) {
  // The average joins the line only above zero, so with nothing to average the line ends after the
  // step count.
  const line = [
    `${figures.total_instances} 个工作流`,
    `${figures.total_deliverables} 个交付物`,
    `${figures.total_steps_executed} 步操作`,
    ...(figures.avg_completion_ms > 0
      ? [`平均 ${formatSeconds(figures.avg_completion_ms)}/流程`]
      : []),
  ];
  return (
    <Section title="数据飞轮">
      <p className="tabular-nums">{line.join(' · ')}</p>
      <p className="text-caption text-muted">每个工作流的数据沉淀让 AI 越来越懂你的业务。</p>
    </Section>
  );
}

interface InstancesProps {
  agentName: string;
  dashboard: WorkflowDashboard;
  selection: InstanceSelection;
}

function Instances({ dashboard, ...rest }: InstancesProps) {
  const { active_instances, recent_completed, recent_deliverables, data_flywheel } = dashboard;
  const { selectedId } = rest.selection;
  // The selected instance stays in the list even past the limit. With eight finished ones and the
  // one at index 6 selected, indexes 0 to 4 and 6 are shown. Without this exception a selected
  // older instance would have no row to unfold or scroll to.
  const completed = recent_completed.filter(
    ({ instance_id }, index) => index < COMPLETED_SHOWN || instance_id === selectedId,
  );
  // Each section is left out when its list is empty. If both inner ones are missing, the grid has
  // no children and hides itself by its empty:hidden class.
  return (
    <>
      {active_instances.length > 0 && (
        <Section
          title="活跃工作流"
          note={<span className="block size-1.5 animate-live rounded-full bg-info" />}
        >
          <InstanceList instances={active_instances} {...rest} />
        </Section>
      )}
      <SideBySide>
        {completed.length > 0 && (
          <Section title="最近完成">
            <InstanceList instances={completed} {...rest} />
          </Section>
        )}
        {recent_deliverables.length > 0 && (
          <Section title="最近交付物">
            <Rows>
              <GrowingList items={recent_deliverables}>
                {(deliverable) => (
                  <DeliverableRow key={deliverable.deliverable_id} deliverable={deliverable} />
                )}
              </GrowingList>
            </Rows>
          </Section>
        )}
      </SideBySide>
      <DataFlywheel figures={data_flywheel} />
    </>
  );
}

interface ApprovalsAndInstancesProps extends Omit<InstancesProps, 'dashboard'> {
  approvals: PendingStepApproval[] | undefined;
  /** None while the engine counts no instance; what waits for the user shows all the same. */
  dashboard: WorkflowDashboard | undefined;
}

export function ApprovalsAndInstances({
  approvals,
  dashboard,
  ...rest
}: ApprovalsAndInstancesProps) {
  return (
    <>
      <StepApprovals agentName={rest.agentName} approvals={approvals} />
      {dashboard && <Instances dashboard={dashboard} {...rest} />}
    </>
  );
}
