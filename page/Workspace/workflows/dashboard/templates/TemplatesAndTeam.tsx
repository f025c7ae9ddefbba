/*
 * Lays out the template cards, an invitation to chat when there is nothing to show, a loading
 * skeleton and the solution's own section. What appears depends on flags the parent hands in; no
 * state is kept here. The solution section is drawn in every case, since it needs none of the
 * loaded data.
 */
import { MessageCircle, Rocket } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import type { WorkflowTemplate } from '../../engine/records.ts';
import type { OnStarted } from '../instances/use-instance-selection.ts';
import { SolutionTeam } from './SolutionTeam.tsx';
import { TemplateCard } from './TemplateCard.tsx';

/**
 * The button leads to the chat tab. It reads the store at the click, so this component doesn't
 * subscribe to it.
 */
function NoWorkflowsState() {
  return (
    <EmptyState
      icon={Rocket}
      title="还没有工作流"
      text="在对话中告诉 AI 你要做什么，它会自动创建工作流并交付结果。"
    >
      <Button
        look="primary"
        icon={MessageCircle}
        onClick={() => WorkspaceNavStore.getState().setActiveTab('chat')}
      >
        开始对话
      </Button>
    </EmptyState>
  );
}

interface TemplatesAndTeamProps {
  solution: SolutionDefinition;
  agentName: string;
  /**
   * Undefined counts as an empty list below, so the section is left out until there are templates.
   */
  templates: WorkflowTemplate[] | undefined;
  /**
   * Changes the heading over the templates, and keeps the empty state away once there are
   * workflows.
   */
  hasWorkflows: boolean;
  /**
   * Without this flag the empty state would claim that there are no workflows before the dashboard
   * has answered.
   */
  dashboardLoaded: boolean;
  /**
   * Independent of the other conditions: the skeleton can stand below templates that are already
   * shown.
   */
  loading: boolean;
  onStarted: OnStarted;
}

export function TemplatesAndTeam(props: TemplatesAndTeamProps) {
  const {
    solution,
    agentName,
    templates = [],
    hasWorkflows,
    dashboardLoaded,
    loading,
    onStarted,
  } = props;
  return (
    <>
      {templates.length > 0 && (
        <Section title={hasWorkflows ? 'AI 可以帮你做' : '选择一个工作流，AI 自动完成并交付结果'}>
          <div className="grid grid-cols-[repeat(auto-fill,minmax(20rem,1fr))] gap-4">
            <GrowingList items={templates} of="div">
              {(template) => (
                <TemplateCard
                  key={template.id}
                  agentName={agentName}
                  template={template}
                  onStarted={onStarted}
                />
              )}
            </GrowingList>
          </div>
        </Section>
      )}
      {dashboardLoaded && !hasWorkflows && templates.length === 0 && <NoWorkflowsState />}
      {loading && <Skeleton />}
      <SolutionTeam solution={solution} />
    </>
  );
}
