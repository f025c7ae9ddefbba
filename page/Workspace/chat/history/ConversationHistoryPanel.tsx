/*
 * Lists a solution's saved conversations and lets the user open, delete or begin one. The
 * conversations live in `ConversationStore`; the panel itself only remembers which one is being
 * deleted. Choosing another solution loads its list, and reaching the end of the list loads older
 * entries. Opening or beginning a conversation also closes the panel where the parent allows it.
 */
import { MessageSquarePlus, X } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useStore } from 'zustand';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { RecordRow } from '#page/ui/actions/RecordRow.tsx';
import { whenSeen } from '#page/ui/data/when-seen.ts';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { ConversationStore } from '../stores/conversation-store.ts';
import { conversationTime } from './conversation-time.ts';

interface ConversationHistoryPanelProps {
  solutionId: string;
  /**
   * Without it there is no close button, and the panel stays after a choice.
   */
  onClose?: () => void;
}

/** The solution's saved conversations. */
export function ConversationHistoryPanel({ solutionId, onClose }: ConversationHistoryPanelProps) {
  const { conversations, currentConversationId, hasOlder, ...store } = useStore(ConversationStore);
  const { loadConversations, loadOlder, resumeConversation, deleteConversation } = store;
  const [deleting, setDeleting] = useState<string>();
  useEffect(() => void loadConversations(solutionId), [loadConversations, solutionId]);
  const entries = useRef<HTMLUListElement>(null);
  const startNew = useRef<HTMLButtonElement>(null);

  // Closes only once the conversation has been resumed; if that rejects, the panel stays.
  const open = async (id: string) => {
    await resumeConversation(id);
    onClose?.();
  };
  // `place` is the row's index when it was drawn; it decides where the focus goes afterwards.
  const remove = async (id: string, title: string, place: number) => {
    const text = `「${title}」和其中的全部消息将无法恢复。`;
    if (!(await askToConfirm({ title: '删除这个对话？', text, action: '删除对话', danger: true })))
      return;
    setDeleting(id);
    await deleteConversation(id);
    // Renders at once, so that the rows read next are those left after the deletion.
    flushSync(() => setDeleting(undefined));
    const rows = entries.current?.querySelectorAll<HTMLElement>('li > button') ?? [];
    // The deleted row took the focus with it. Of three rows, deleting the middle one focuses the
    // row that moved up to place 1, deleting the last one focuses the row before it; with none
    // left, the button for a new conversation gets it.
    (rows[place] ?? rows[place - 1] ?? startNew.current)?.focus();
  };
  return (
    <aside
      aria-label="对话记录"
      className="flex w-64 shrink-0 flex-col border-r border-line px-2 pb-2"
    >
      <header className="flex h-8 items-center justify-between pl-2">
        <h2 className="font-strong">对话记录</h2>
        {onClose && <IconButton size="small" icon={X} label="关闭" onClick={onClose} />}
      </header>
      <div className="my-2">
        <Button
          ref={startNew}
          wide
          icon={MessageSquarePlus}
          onClick={() => {
            // Called on `store`, the rest of the state after the fields taken out above.
            store.startNewConversation();
            onClose?.();
          }}
        >
          新对话
        </Button>
      </div>
      {conversations.length === 0 && (
        <p className="py-6 text-center text-caption text-muted">暂无对话记录</p>
      )}
      <ul ref={entries} className="min-h-0 space-y-0.5 overflow-y-auto">
        {conversations.map(({ id, title, created_at }, place) => (
          <RecordRow
            key={id}
            title={title || '新对话'}
            aside={conversationTime(created_at)}
            current={id === currentConversationId}
            busy={id === deleting}
            onOpen={() => void open(id)}
            removeLabel="删除对话"
            onRemove={() => void remove(id, title || '新对话', place)}
          />
        ))}
        {hasOlder && (
          <li ref={whenSeen(() => void loadOlder(solutionId))} aria-hidden className="h-px" />
        )}
      </ul>
    </aside>
  );
}
