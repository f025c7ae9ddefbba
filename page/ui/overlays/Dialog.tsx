import { X } from 'lucide-react';
import { Dialog as Radix } from 'radix-ui';
import { useState, type KeyboardEvent, type ReactNode } from 'react';
import { pressedTwice } from '../actions/first-click.ts';
import { IconButton } from '../actions/IconButton.tsx';

const widths = { narrow: 'max-w-100', normal: 'max-w-136', wide: 'max-w-208' };

interface DialogProps {
  title: string;
  text?: string;
  /** Stands before the title, such as a `SignTile`. */
  badge?: ReactNode;
  /** Left out when the dialog must be answered: then nothing but its buttons closes it. */
  onClose?: () => void;
  /** A stray press beside the dialog must not throw away what was typed. */
  staysOnOutsidePress?: boolean;
  width?: keyof typeof widths;
  /** Buttons at the lower right; the primary one comes last. */
  actions?: ReactNode;
  children?: ReactNode;
}

/** Without an opener, the user goes on where the screen wants to be written to. */
function focusAgain(opener: HTMLElement | null): void {
  const nobody = !opener?.isConnected || opener === document.body;
  (nobody ? document.querySelector<HTMLElement>('[data-home]') : opener)?.focus();
}

/** The key that opened the dialog may still be held: what it repeats is no answer to it. */
function ignoreHeldEnter(event: KeyboardEvent): void {
  const writes = event.target instanceof HTMLTextAreaElement;
  if (event.key === 'Enter' && event.repeat && !writes) event.preventDefault();
}

/** Open as long as it is rendered. */
export function Dialog(props: DialogProps) {
  const { title, text, onClose, staysOnOutsidePress, width = 'normal', actions, children } = props;
  const [opener] = useState(() => document.activeElement as HTMLElement | null);
  return (
    <Radix.Root open onOpenChange={() => onClose?.()}>
      <Radix.Portal>
        <Radix.Overlay
          data-dialog
          className="fixed inset-0 z-40 grid place-items-center bg-window/60 p-6"
        >
          <Radix.Content
            {...(!text && { 'aria-describedby': undefined })}
            onKeyDown={ignoreHeldEnter}
            onInteractOutside={(event) => {
              // The second press of the double click that opened it is none beside it, nor is one on a toast.
              const onToast = (event.target as Element).closest('[role=alert]');
              if (staysOnOutsidePress || onToast || pressedTwice()) event.preventDefault();
            }}
            onCloseAutoFocus={(event) => {
              event.preventDefault();
              focusAgain(opener);
            }}
            className={`relative flex max-h-[calc(100dvh-3rem)] w-full animate-appear flex-col rounded-panel border border-line bg-raised shadow-float ${widths[width]}`}
          >
            <header className="flex items-center gap-3 px-5 py-4">
              {props.badge}
              <div className="min-w-0 flex-1">
                <Radix.Title className="pr-8 text-title font-strong">{title}</Radix.Title>
                {text && <Radix.Description className="text-muted">{text}</Radix.Description>}
              </div>
            </header>
            {children && <div className="min-h-0 flex-1 overflow-y-auto px-5 pb-5">{children}</div>}
            {actions && (
              <footer className="flex justify-end gap-2 border-t border-line px-5 py-3">
                {actions}
              </footer>
            )}
            {/* Last, so that the first field gets the focus. */}
            {onClose && (
              <div className="absolute top-3.5 right-3.5">
                <IconButton icon={X} label="关闭" size="small" onClick={onClose} />
              </div>
            )}
          </Radix.Content>
        </Radix.Overlay>
      </Radix.Portal>
    </Radix.Root>
  );
}
