import { Redo2, Undo2 } from 'lucide-react';
import { useCallback, useEffect, useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  canRedo,
  canUndo,
  getUndoStack,
  redoLastAction,
  subscribeUndoChanges,
  undoLastAction,
} from './undo-manager.ts';

const UNDO_TOAST_MS = 5000;

const isTyping = (target: EventTarget | null): boolean =>
  target instanceof HTMLElement &&
  (target.isContentEditable || target.matches('input, textarea, select'));

const waysOpen = () => ({ undo: canUndo(), redo: canRedo() });

/** Goes one change back or forth and answers what to tell the user. */
function step(way: 'undo' | 'redo'): string | undefined {
  const said = way === 'undo' ? '撤销' : '重做';
  try {
    const action = way === 'undo' ? undoLastAction() : redoLastAction();
    return action ? `已${said}: ${action.label}` : undefined;
  } catch (error) {
    console.error('[UndoRedoBar]', error);
    addToast(`${said}失败`, 'error');
    return undefined;
  }
}

/** What can be taken back, at the foot of the screen but above the question's field: first in words, then as two small buttons. */
export function UndoRedoBar() {
  const [toast, setToast] = useState({ text: '', shown: false });
  // What was done before a visit to another screen can still be taken back.
  const [possible, setPossible] = useState(waysOpen);

  useEffect(
    () =>
      subscribeUndoChanges(() => {
        setPossible(waysOpen());
        const newest = getUndoStack()[0];
        if (newest) setToast({ text: newest.label, shown: true });
      }),
    [],
  );

  useEffect(() => {
    if (!toast.shown) return undefined;
    const timer = setTimeout(() => setToast({ ...toast, shown: false }), UNDO_TOAST_MS);
    return () => clearTimeout(timer);
  }, [toast]);

  const take = useCallback((way: 'undo' | 'redo') => {
    const text = step(way);
    // A change that can't be taken back leaves the stack without a word.
    setPossible(waysOpen());
    if (text) setToast(({ shown }) => ({ text, shown }));
  }, []);

  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      // In a text field these keys belong to the text.
      if (
        !(event.ctrlKey || event.metaKey) ||
        event.key.toLowerCase() !== 'z' ||
        isTyping(event.target)
      )
        return;
      event.preventDefault();
      take(event.shiftKey ? 'redo' : 'undo');
    };
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, [take]);

  if (!toast.shown && !possible.undo && !possible.redo) return null;
  return (
    <div
      data-undo-bar
      className="fixed bottom-(--foot) left-1/2 z-40 flex min-h-9 -translate-x-1/2 items-center gap-2 rounded-panel border border-line bg-raised p-1 shadow-float"
    >
      {toast.shown ? (
        <>
          <p role="status" className="px-2">
            {toast.text}
          </p>
          {possible.undo && (
            <Button look="quiet" size="small" icon={Undo2} onClick={() => take('undo')}>
              撤销
            </Button>
          )}
        </>
      ) : (
        <>
          <IconButton
            icon={Undo2}
            label="撤销"
            tip="撤销 (Ctrl+Z)"
            size="small"
            repeats
            disabled={!possible.undo}
            onClick={() => take('undo')}
          />
          <IconButton
            icon={Redo2}
            label="重做"
            tip="重做 (Ctrl+Shift+Z)"
            size="small"
            repeats
            disabled={!possible.redo}
            onClick={() => take('redo')}
          />
        </>
      )}
    </div>
  );
}
