import type { LucideIcon } from 'lucide-react';

interface TaskQuickAction {
  label: string;
  /** Sent to the chat as the user's question. */
  prompt: string;
  /** It has nothing to do with the conversation that is open. */
  isNewMatter?: boolean;
  icon: LucideIcon;
}

/** What a task page offers. Of the items named by id, each solution shows those it has. */
export interface TaskPageDefinition {
  title: string;
  description: string;
  icon: LucideIcon;
  workflowIds: string[];
  scenarioIds: string[];
  toolIds: string[];
  quickActions: TaskQuickAction[];
}

/** By the id of the task's tab. */
export type TaskPageDefinitions = Record<string, TaskPageDefinition>;
