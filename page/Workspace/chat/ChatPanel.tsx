/*
 * Draws the conversation with its history, message area and composer inside one area for dropped
 * files, and starts sending questions. They come from the composer, from a scenario of the welcome
 * screen, or from another panel that left a prompt in the navigation store. Conversation and
 * prompt live in shared stores; only the open history and the failure notice belong to this one
 * place.
 */
import { History, MessageSquarePlus } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { Button } from '#page/ui/actions/Button.tsx';
import { FileDropArea } from '#page/ui/fields/FileDropArea.tsx';
import { preloadMarkdown } from '#page/ui/markdown/index.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { usePassing } from '#page/ui/states/use-passing.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import type { TabPanelProps } from '../shared/panel-props.ts';
import { ask, askScenario } from './composer/asking.ts';
import { attach } from './composer/attach/attachments.ts';
import { Composer } from './composer/Composer.tsx';
import { ConversationHistoryPanel } from './history/ConversationHistoryPanel.tsx';
import { ChatMessageArea } from './messages/ChatMessageArea.tsx';
import { ConversationStore } from './stores/conversation-store.ts';

const ERROR_MS = 4000;

// By the time the first answer comes, it can be drawn.
preloadMarkdown();

/** The conversation with a solution's experts. Every place that shows it shows the same one. */
export function ChatPanel({ solution }: TabPanelProps) {
  // Reduced to a boolean, so switching from one conversation to another doesn't redraw the panel
  // on this account.
  const hasConversation = useStore(ConversationStore, (store) =>
    Boolean(store.currentConversationId),
  );
  const pendingPrompt = useStore(WorkspaceNavStore, (nav) => nav.pendingPrompt);
  const [historyOpen, setHistoryOpen] = useState(false);
  // Without a current value the hook gives undefined, which the default turns into false.
  const [failed = false, showFailure] = usePassing<boolean>(ERROR_MS);
  const field = useRef<HTMLTextAreaElement>(null);

  // Takes a promise that resolves to whether the question was sent; false brings up the notice.
  // The focus moves first, so the user can write on while the sending runs.
  const report = (sending: Promise<boolean>) => {
    field.current?.focus();
    void sending.then((sent) => sent || showFailure(true));
  };
  // The focus may be inside the history, which is about to vanish, so it is handed to the field.
  const closeHistory = () => {
    setHistoryOpen(false);
    field.current?.focus();
  };

  // Whoever opens the program can write at once; a tab or button that was pressed keeps the focus.
  useEffect(() => {
    if (document.activeElement === document.body) field.current?.focus();
  }, []);

  useEffect(() => {
    // The new-matter mark is read before consuming, so nothing that consuming does to the store
    // can alter it here. What consuming returns decides, not the rendered prompt: with several
    // chats mounted, the second effect gets nothing and stops.
    const { isNewMatter, consumePendingPrompt } = WorkspaceNavStore.getState();
    const prompt = pendingPrompt && consumePendingPrompt();
    if (!prompt) return;
    // Has to come before asking, because the question goes into whichever conversation is current.
    if (isNewMatter) ConversationStore.getState().startNewConversation(true);
    field.current?.focus();
    void ask(prompt, solution);
  }, [pendingPrompt, solution]);

  return (
    <FileDropArea
      text="松开鼠标，把文件添加到对话"
      onFiles={(files) => {
        attach(files);
        field.current?.focus();
      }}
    >
      <div className="flex shrink-0 gap-1 px-3 py-1.5">
        <Button
          size="small"
          look="quiet"
          icon={History}
          aria-pressed={historyOpen}
          onClick={() => setHistoryOpen(!historyOpen)}
        >
          对话记录
        </Button>
        {hasConversation && (
          <Button
            size="small"
            look="quiet"
            icon={MessageSquarePlus}
            onClick={() => {
              ConversationStore.getState().startNewConversation();
              closeHistory();
            }}
          >
            新对话
          </Button>
        )}
      </div>
      <div className="flex min-h-0 flex-1">
        {historyOpen && (
          <ConversationHistoryPanel solutionId={solution.id} onClose={closeHistory} />
        )}
        <div className="flex min-w-0 flex-1 flex-col">
          <ChatMessageArea
            solution={solution}
            onScenarioClick={(prompt) => report(askScenario(prompt, solution))}
          />
          <div className="mx-auto w-full max-w-[calc(var(--container-reading)+3rem)] shrink-0 space-y-2 px-6 pt-2 pb-4">
            {failed && <Notice tone="bad">发送失败，请重试</Notice>}
            <Composer solution={solution} field={field} report={report} />
          </div>
        </div>
      </div>
    </FileDropArea>
  );
}
