/*
 * Puts the chat tab into a side column with its own heading and close button. The error boundary
 * wraps only the chat, so if that fails to render, the header stays and the pane can still be
 * closed. Whether the pane is open is up to the caller.
 */
import { X } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { PanelErrorBoundary } from './tabs/PanelErrorBoundary.tsx';
import { WorkspaceTabRouter } from './tabs/WorkspaceTabRouter.tsx';

/** The chat beside another panel. Both places show the same conversation. */
export function AssistantPane({ onClose }: { onClose: () => void }) {
  return (
    <aside
      aria-label="AI 助手面板"
      className="flex w-96 shrink-0 flex-col border-l border-line max-xl:w-80"
    >
      <header className="box-content flex h-8 shrink-0 items-center justify-between border-b border-line pr-1 pl-5">
        <h2 className="font-strong">AI 助手</h2>
        <IconButton icon={X} label="关闭 AI 助手面板" size="small" onClick={onClose} />
      </header>
      <div className="flex min-h-0 flex-1 flex-col">
        <PanelErrorBoundary name="AI 助手">
          <WorkspaceTabRouter tab="chat" />
        </PanelErrorBoundary>
      </div>
    </aside>
  );
}
