import { useCallback, useEffect, useState, type RefCallback } from 'react';
import { createRoot } from 'react-dom/client';
import { Button } from '../actions/Button.tsx';
import { Dialog } from './Dialog.tsx';

type Point = string | { what: string; of: string | string[] };

export interface Question {
  title: string;
  text?: string;
  /** What exactly the user agrees to. A yes counts only once all of it was on the screen. */
  points?: Point[];
  /** What happens on yes, as a verb and its object: 删除项目. */
  action: string;
  /** What no is called; 取消 where nothing is given. */
  refusal?: string;
  /** It can't be undone. */
  danger?: boolean;
}

/** So long nobody has read a question: a press that comes sooner was meant for what stood there before. */
const UNREAD_MS = 500;
/** A list counts as shown when so little of it is left. */
const END_PX = 8;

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

/** Whether a list was shown to its end. Most need no scrolling for that. */
function useShownToEnd() {
  const [shown, setShown] = useState(false);
  const watch = useCallback((list: HTMLElement) => {
    const look = (): void => {
      if (list.scrollTop + list.clientHeight >= list.scrollHeight - END_PX) setShown(true);
    };
    look();
    list.addEventListener('scroll', look);
    const resized = new ResizeObserver(look);
    resized.observe(list);
    return () => resized.disconnect();
  }, []);
  return { shown, watch };
}

const isList = (point: Point): boolean =>
  typeof point === 'object' && Array.isArray(point.of) && point.of.length > 1;

interface PointListProps {
  points: Point[];
  ref: RefCallback<HTMLElement>;
}

function PointList({ points, ref }: PointListProps) {
  return (
    <ul
      ref={ref}
      className="max-h-[calc(100dvh-15rem)] list-disc space-y-1.5 overflow-y-auto pl-5 wrap-anywhere"
    >
      {points.map((point, at) => {
        if (typeof point === 'string') return <li key={at}>{point}</li>;
        const objects = [point.of].flat().filter(Boolean);
        const what = <strong className="font-strong">{point.what}</strong>;
        if (objects.length < 2) {
          return (
            <li key={at}>
              {what}
              {objects.length > 0 && `：${objects[0]}`}
            </li>
          );
        }
        return (
          <li key={at}>
            {what}（{objects.length} 项）
            <ul className="mt-1 space-y-1 text-muted">
              {objects.map((object) => (
                <li key={object}>{object}</li>
              ))}
            </ul>
          </li>
        );
      })}
    </ul>
  );
}

/** For a question that belongs to a screen; others ask with `askToConfirm`. */
export function ConfirmDialog({
  title,
  text,
  points,
  action,
  refusal = '取消',
  danger = false,
  onAnswer,
}: Question & { onAnswer: (yes: boolean) => void }) {
  const since = useReadSince();
  const { shown, watch } = useShownToEnd();
  const answer = (yes: boolean, pressedAt: number): void => {
    // A press may have waited while the page was busy.
    if (since !== undefined && pressedAt >= since) onAnswer(yes);
  };
  const unread = since === undefined;
  const hasMore = points !== undefined && !shown;
  return (
    <Dialog
      title={title}
      {...(text && { text })}
      width={points?.some(isList) ? 'normal' : 'narrow'}
      onClose={() => answer(false, performance.now())}
      actions={
        <>
          <Button
            autoFocus
            aria-disabled={unread}
            onClick={({ timeStamp }) => answer(false, timeStamp)}
          >
            {refusal}
          </Button>
          <Button
            look={danger ? 'danger' : 'primary'}
            aria-disabled={unread || hasMore}
            onClick={({ timeStamp }) => !hasMore && answer(true, timeStamp)}
          >
            {hasMore ? '请先看完全部内容' : action}
          </Button>
        </>
      }
    >
      {points && <PointList points={points} ref={watch} />}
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
