import { Pin, PinOff, Sparkles, X } from 'lucide-react';
import { useState, type PointerEvent } from 'react';
import { COPILOT_TITLE, type AppCategory } from '#bridge/automation/copilot.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { inCopilotWindow } from './own-window.ts';
import { APP_CATEGORY_LABELS } from './replies.ts';

// The window has no frame of the system's: it is moved, sized and closed from here.

const MIN_WIDTH = 320;
const MIN_HEIGHT = 320;

/** Tells how far the pointer has come on the screen, until it is let go. */
function drag(start: PointerEvent<HTMLElement>, moved: (dx: number, dy: number) => void): void {
  if (!inCopilotWindow || start.button !== 0) return;
  const handle = start.currentTarget;
  const move = ({ screenX, screenY }: MouseEvent) =>
    moved(screenX - start.screenX, screenY - start.screenY);
  handle.setPointerCapture(start.pointerId);
  handle.addEventListener('pointermove', move);
  handle.addEventListener(
    'lostpointercapture',
    () => handle.removeEventListener('pointermove', move),
    { once: true },
  );
}

function moveWindow(start: PointerEvent<HTMLElement>): void {
  const { screenX, screenY } = window;
  drag(start, (dx, dy) => globalThis.zideverBridge?.copilot.moveWindow(screenX + dx, screenY + dy));
}

function resizeWindow(start: PointerEvent<HTMLElement>): void {
  const { outerWidth, outerHeight } = window;
  drag(start, (dx, dy) =>
    globalThis.zideverBridge?.copilot.resizeWindow(
      Math.max(MIN_WIDTH, outerWidth + dx),
      Math.max(MIN_HEIGHT, outerHeight + dy),
    ),
  );
}

function close(): void {
  globalThis.zideverBridge?.copilot.close();
  // A notification can lead the main window here, which needs a way back.
  if (!inCopilotWindow) location.hash = '#/';
}

interface TitleBarProps {
  category: AppCategory | undefined;
  /** The window comes back as it was: the focus must not stay on the button that hid it. */
  onClose: () => void;
}

export function TitleBar({ category, onClose }: TitleBarProps) {
  const [pinned, setPinned] = useState(true);
  const flipPin = (): void => {
    setPinned(!pinned);
    globalThis.zideverBridge?.copilot.pin(!pinned);
  };
  return (
    <header className="flex items-center gap-1 border-b border-line bg-surface pr-1.5">
      <div
        onPointerDown={moveWindow}
        className="flex h-10 min-w-0 flex-1 cursor-move touch-none items-center gap-1.5 pl-3 select-none"
      >
        <Sparkles aria-hidden className="text-accent" />
        <h1 className="shrink-0 font-strong">{COPILOT_TITLE}</h1>
        {category && (
          <span className="truncate text-caption text-muted">
            · {APP_CATEGORY_LABELS[category]}
          </span>
        )}
      </div>
      <IconButton
        size="small"
        icon={pinned ? Pin : PinOff}
        label={pinned ? '取消置顶' : '置顶'}
        onClick={flipPin}
      />
      <IconButton
        size="small"
        icon={X}
        label="关闭"
        onClick={() => {
          onClose();
          close();
        }}
      />
    </header>
  );
}

export const ResizeGrip = () => (
  <div
    aria-hidden
    onPointerDown={resizeWindow}
    className="absolute right-0.5 bottom-0.5 size-2.5 cursor-nwse-resize touch-none border-r-2 border-b-2 border-edge"
  />
);
