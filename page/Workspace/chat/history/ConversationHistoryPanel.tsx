import { MessageSquarePlus, X } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { RecordRow } from '#page/ui/actions/RecordRow.tsx';
import { ConversationStore } from '../stores/conversation-store.ts';
import { conversationTime } from './conversation-time.ts';

interface ConversationHistoryPanelProps {
  solutionId: string;
  onClose?: () => void;
}

/** The solution's saved conversations. */
export function ConversationHistoryPanel({ solutionId, onClose }: ConversationHistoryPanelProps) {
  const { conversations, currentConversationId, ...store } = useStore(ConversationStore);
  const { loadConversations, resumeConversation, deleteConversation, startNewConversation } = store;
  const [deleting, setDeleting] = useState<string>();
  useEffect(() => void loadConversations(solutionId), [loadConversations, solutionId]);

  const open = async (id: string) => {
    await resumeConversation(id);
    onClose?.();
  };
  const remove = async (id: string) => {
    setDeleting(id);
    await deleteConversation(id);
    setDeleting(undefined);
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
          wide
          icon={MessageSquarePlus}
          onClick={() => {
            startNewConversation();
            onClose?.();
          }}
        >
          新对话
        </Button>
      </div>
      {conversations.length === 0 && (
        <p className="py-6 text-center text-caption text-muted">暂无对话记录</p>
      )}
      <ul className="min-h-0 space-y-0.5 overflow-y-auto">
        {conversations.map(({ id, title, created_at }) => (
          <RecordRow
            key={id}
            title={title || '新对话'}
            aside={conversationTime(created_at)}
            current={id === currentConversationId}
            busy={id === deleting}
            onOpen={() => void open(id)}
            removeLabel="删除对话"
            onRemove={() => void remove(id)}
          />
        ))}
      </ul>
    </aside>
  );
}
