/*
 * Draws the copilot's exchange as a log: replies on the left with a copy button, the user's texts
 * on the right, and a waiting line while an answer is due. It holds no messages itself but gets
 * them from its parent and scrolls to the end when they change. Without messages it shows the
 * keyboard shortcuts instead.
 */
import { Copy, LoaderCircle, Sparkles } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { askBackEnd } from '#page/service/bridge.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { usePassing } from '#page/ui/states/use-passing.ts';
import type { CopilotChatMessage } from './use-copilot.ts';

const bubble = 'w-fit max-w-9/10 rounded-panel px-3 py-2 wrap-anywhere whitespace-pre-wrap';

function Reply({ text }: { text: string }) {
  const [failed, showFailed] = usePassing<boolean>(3000);
  // The back end confirms with a notification.
  const copy = async (): Promise<void> => {
    const copied = await askBackEnd(({ copilot }) => copilot.clipboard.write(text));
    // Only an explicit refusal counts as failure. No answer at all gives undefined here and leaves
    // the label as it is, and a later success takes the failure text away.
    showFailed(copied?.success === false);
  };
  return (
    <div className="space-y-1">
      <p className={`${bubble} bg-surface`}>{text}</p>
      <Button look="quiet" size="small" icon={Copy} onClick={() => void copy()}>
        {failed ? '复制失败，请重试' : '复制到剪贴板'}
      </Button>
    </div>
  );
}

export function Conversation({
  messages,
  busy,
}: {
  messages: CopilotChatMessage[];
  busy: boolean;
}) {
  const list = useRef<HTMLDivElement>(null);
  // Runs after the new message is in the page, so scrollHeight includes it. It depends on the
  // array's identity: a message pushed into the same array would not scroll. With no messages the
  // list isn't rendered and there is nothing to scroll.
  useEffect(() => {
    if (messages.length === 0) return;
    list.current?.scrollTo({ top: list.current.scrollHeight, behavior: 'smooth' });
  }, [messages]);

  if (messages.length === 0) {
    return (
      <div className="grid min-h-0 flex-1 place-items-center overflow-y-auto">
        <EmptyState icon={Sparkles} title="AI 副驾驶就绪">
          <ul className="space-y-1 text-caption text-muted">
            <li>Ctrl+Shift+M 读取剪贴板</li>
            <li>Ctrl+Shift+S 截图</li>
            <li>Ctrl+Shift+Space 开关本窗口</li>
          </ul>
        </EmptyState>
      </div>
    );
  }
  // The position serves as key, which fits as long as messages are added at the end. Removing one
  // from the middle would hand a reply's failure label to its neighbour.
  return (
    <div ref={list} role="log" className="min-h-0 flex-1 space-y-3 overflow-y-auto p-3">
      {messages.map(({ role, text }, at) =>
        role === 'ai' ? (
          <Reply key={at} text={text} />
        ) : (
          <p key={at} className={`${bubble} ml-auto bg-selected`}>
            {text}
          </p>
        ),
      )}
      {busy && (
        <p className={`${bubble} flex items-center gap-1.5 bg-surface text-muted`}>
          <LoaderCircle aria-hidden className="animate-spin" />
          思考中...
        </p>
      )}
    </div>
  );
}
