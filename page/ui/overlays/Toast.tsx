import { CircleAlert, CircleCheck, Info, X } from 'lucide-react';
import { IconButton } from '../actions/IconButton.tsx';
import { toneText } from '../tone.ts';

const icons = { neutral: Info, good: CircleCheck, bad: CircleAlert };

interface ToastProps {
  tone?: keyof typeof icons;
  message: string;
  onClose: () => void;
}

/** One short message. Where toasts stand and how long they stay is up to their list. */
export function Toast({ tone = 'neutral', message, onClose }: ToastProps) {
  const Icon = icons[tone];
  return (
    <div
      role="alert"
      className="flex w-80 animate-appear items-start gap-2 rounded-panel border border-line bg-raised py-2 pr-2 pl-3 shadow-float"
    >
      <Icon aria-hidden className={`mt-1.5 ${toneText[tone]}`} />
      <p className="min-w-0 flex-1 py-1 wrap-anywhere">{message}</p>
      <IconButton icon={X} label="关闭通知" size="small" onClick={onClose} />
    </div>
  );
}
