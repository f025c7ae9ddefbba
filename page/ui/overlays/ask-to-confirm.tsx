import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Button } from '../actions/Button.tsx';
import { Dialog } from './Dialog.tsx';

export interface Question {
  title: string;
  text?: string;
  /** What exactly the user agrees to, one thing a line. */
  points?: (string | { what: string; of: string })[];
  /** What happens on yes, as a verb and its object: 删除项目. */
  action: string;
  /** It can't be undone. */
  danger?: boolean;
}

/** So long nobody has read a question: a press that comes sooner was meant for what stood there before. */
const UNREAD_MS = 500;

/** When the question began to take answers; nothing until then. */
function useReadSince(): number | undefined {
  const [since, setSince] = useState<number>();
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Counted from the moment when it is on the screen.
    const frame = requestAnimationFrame(() => {
      timer = setTimeout(() => setSince(performance.now()), UNREAD_MS);
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, []);
  return since;
}

function ConfirmDialog({
  title,
  text,
  points,
  action,
  danger = false,
  onAnswer,
}: Question & { onAnswer: (yes: boolean) => void }) {
  const since = useReadSince();
  const answer = (yes: boolean, pressedAt: number): void => {
    // A press may have waited while the page was busy.
    if (since !== undefined && pressedAt >= since) onAnswer(yes);
  };
  const unread = since === undefined;
  return (
    <Dialog
      title={title}
      {...(text && { text })}
      width="narrow"
      onClose={() => answer(false, performance.now())}
      actions={
        <>
          <Button
            autoFocus
            aria-disabled={unread}
            onClick={({ timeStamp }) => answer(false, timeStamp)}
          >
            取消
          </Button>
          <Button
            look={danger ? 'danger' : 'primary'}
            aria-disabled={unread}
            onClick={({ timeStamp }) => answer(true, timeStamp)}
          >
            {action}
          </Button>
        </>
      }
    >
      {points && (
        <ul className="list-disc space-y-1.5 pl-5 wrap-anywhere">
          {points.map((point, at) => (
            <li key={at}>
              {typeof point === 'string' ? (
                point
              ) : (
                <>
                  <strong className="font-strong">{point.what}</strong>
                  {point.of && `：${point.of}`}
                </>
              )}
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  );
}

/** Asks before something happens: `if (await askToConfirm({ … })) …`. Escape means no, and so does a hasty Enter. */
export function askToConfirm(question: Question): Promise<boolean> {
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  return new Promise((resolve) => {
    const answer = (yes: boolean) => {
      root.unmount();
      place.remove();
      resolve(yes);
    };
    root.render(<ConfirmDialog {...question} onAnswer={answer} />);
  });
}
