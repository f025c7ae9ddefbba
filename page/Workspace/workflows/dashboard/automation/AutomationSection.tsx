/*
 * Shows schedules, workflows across agents, savings and webhooks next to each other, each as a
 * section that appears only if it has entries. Nothing is loaded here: the lists come from the
 * tab, and one that is undefined because it is loading or has failed looks like an empty one.
 * Starting and deleting are left to the row components, and a started workflow is passed up
 * through onStarted.
 */
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { formatRunTime, formatYuan } from '#page/ui/format/index.ts';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { workflowTemplateIcon } from '#page/Workspace/workflows/engine/template-icons.ts';
import type {
  CrossAgentWorkflow,
  TemplateSchedule,
  Webhook,
  WorkflowRoi,
  WorkflowTemplate,
} from '../../engine/records.ts';
import type { OnStarted } from '../instances/use-instance-selection.ts';
import { Rows } from '#page/ui/layout/Rows.tsx';
import { Row, SideBySide } from '../layout.tsx';
import { CrossAgentRow } from './CrossAgentRow.tsx';
import { WebhookRow } from './WebhookRow.tsx';

/**
 * Takes the fields of a schedule as props, since the caller spreads the record. The description is
 * preferred to the raw schedule, and without a next run the right side stays empty.
 */
function ScheduleRow({
  template_id,
  name,
  schedule,
  schedule_description,
  next_run,
}: TemplateSchedule) {
  return (
    <Row
      mark={<NamedIcon name={workflowTemplateIcon(template_id)} />}
      title={name}
      note={schedule_description || schedule}
    >
      {next_run && `下次 ${formatRunTime(next_run)}`}
    </Row>
  );
}

/**
 * Undefined stands for a list without an answer, either because it is still on its way or because
 * its request failed.
 */
interface AutomationSectionProps {
  agentName: string;
  schedules: TemplateSchedule[] | undefined;
  crossWorkflows: CrossAgentWorkflow[] | undefined;
  roi: WorkflowRoi | undefined;
  webhooks: Webhook[] | undefined;
  templates: WorkflowTemplate[] | undefined;
  onStarted: OnStarted;
}

/** What starts by the clock, across agents or from outside, and what it has saved. */
export function AutomationSection(props: AutomationSectionProps) {
  // The defaults apply to undefined only, which lets the length checks below do without a guard.
  // The savings have none, as they are read with ?. further down.
  const {
    agentName,
    schedules = [],
    crossWorkflows = [],
    roi,
    webhooks = [],
    templates = [],
    onStarted,
  } = props;
  // Each entry is a name with its figures. Without savings, or without a breakdown in them, this
  // is an empty list and the section is left out.
  const gains = Object.entries(roi?.solution_breakdown ?? {});
  // The key of a workflow across agents joins both ids, so that the same workflow id in two
  // solutions, a/x and b/x, still gives two keys. A webhook knows only the id of its template, so
  // the name is looked up in the templates; if they are not loaded or lack that id, the name is
  // undefined and WebhookRow shows the id instead.
  return (
    <SideBySide>
      {schedules.length > 0 && (
        <Section title="定时工作流" note="— AI 主动替你干活">
          <Rows>
            <GrowingList items={schedules}>
              {(schedule) => <ScheduleRow key={schedule.template_id} {...schedule} />}
            </GrowingList>
          </Rows>
        </Section>
      )}
      {crossWorkflows.length > 0 && (
        <Section title="跨 Agent 编排" note="— 多 Agent 协作完成复杂任务">
          <Rows>
            <GrowingList items={crossWorkflows}>
              {(workflow) => (
                <CrossAgentRow
                  key={`${workflow.solution_id}/${workflow.id}`}
                  agentName={agentName}
                  workflow={workflow}
                  onStarted={onStarted}
                />
              )}
            </GrowingList>
          </Rows>
        </Section>
      )}
      {gains.length > 0 && (
        <Section title="效率飞轮 · 方案 ROI 分布">
          <Rows>
            {gains.map(([name, { workflows, hours_saved, cost_saved }]) => (
              <Row key={name} title={name} note={`${workflows} 个工作流 · 省 ${hours_saved}h`}>
                <span className="text-body text-fg">{formatYuan(cost_saved)}</span>
              </Row>
            ))}
          </Rows>
        </Section>
      )}
      {webhooks.length > 0 && (
        <Section title="Webhook 触发器" note="— 外部系统自动启动工作流">
          <Rows>
            <GrowingList items={webhooks}>
              {(webhook) => (
                <WebhookRow
                  key={webhook.hook_id}
                  agentName={agentName}
                  webhook={webhook}
                  workflowName={templates.find(({ id }) => id === webhook.template_id)?.name}
                />
              )}
            </GrowingList>
          </Rows>
        </Section>
      )}
    </SideBySide>
  );
}
