import { ArrowRight, Calculator, LayoutGrid, Workflow, type LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { LinkChip } from '#page/ui/actions/LinkChip.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { isTraditional } from '../../shared/traditional.ts';
import { openCalculator } from '../../tools/open-calculator.ts';
import { ConversationStore } from '../stores/conversation-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import {
  APP_LINK_LABELS,
  APP_LINK_LABELS_HANT,
  type AppLink,
  type AppLinkKind,
} from './app-link.ts';

const CONTEXT_AT_MOST = 300;

const icons: Record<AppLinkKind, LucideIcon> = {
  workflow: Workflow,
  tab: LayoutGrid,
  scenario: ArrowRight,
  calc: Calculator,
};

const lastQuestion = (): string =>
  ChatMessageStore.getState().messages.findLast(({ role }) => role === 'user')?.content ?? '';

/** Where the newest answer with this link stands: an equal link elsewhere may be about another client. */
function answerWith(id: string): string {
  const { messages } = ChatMessageStore.getState();
  const at = messages.findLastIndex(({ content }) => content.includes(`(kiv://calc/${id})`));
  return `${ConversationStore.getState().currentConversationId}/${at}`;
}

function follow({ protocol, id }: AppLink): void {
  const nav = WorkspaceNavStore.getState();
  if (protocol === 'workflow') nav.navigateToWorkflow(id, lastQuestion().slice(0, CONTEXT_AT_MOST));
  if (protocol === 'scenario') nav.navigateToScenario(id);
  // The router shows the chat for tabs that it doesn't know.
  if (protocol === 'tab') nav.setActiveTab(id as WorkspaceTabId);
  if (protocol === 'calc') openCalculator(id, answerWith(id));
}

/** A place in the program that an answer points to. */
export function AppLinkChip({ link, children }: { link: AppLink; children: ReactNode }) {
  const traditional = useSolutionStore(({ solutionId }) => isTraditional(solutionId));
  const labels = traditional ? APP_LINK_LABELS_HANT : APP_LINK_LABELS;
  return (
    <LinkChip
      icon={icons[link.protocol]}
      // What a form is filled in with stands in the answer.
      tip={`${labels[link.protocol]}：${link.protocol === 'calc' ? link.id.split('?')[0] : link.id}`}
      onClick={() => follow(link)}
    >
      {children}
    </LinkChip>
  );
}
