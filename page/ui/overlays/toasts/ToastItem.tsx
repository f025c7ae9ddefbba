import { CircleAlert, CircleCheck, Info, X } from 'lucide-react';
import { IconButton } from '../../actions/IconButton.tsx';
import type { Toast } from './toasts.ts';

const looks = {
  info: { icon: Info, tint: '', sign: 'text-muted' },
  success: { icon: CircleCheck, tint: 'bg-good/8', sign: 'text-good' },
  error: { icon: CircleAlert, tint: 'bg-bad/8', sign: 'text-bad' },
};

interface ToastItemProps {
  toast: Pick<Toast, 'message' | 'type'>;
  onClose: () => void;
}

export function ToastItem({ toast, onClose }: ToastItemProps) {
  const { icon: Icon, tint, sign } = looks[toast.type];
  return (
    <div
      role="alert"
      className="w-80 animate-appear overflow-hidden rounded-panel border border-line bg-raised shadow-float"
    >
      <div className={`flex items-start gap-2 py-2 pr-2 pl-3 ${tint}`}>
        <Icon aria-hidden className={`mt-1.5 ${sign}`} />
        <p className="min-w-0 flex-1 py-1 wrap-anywhere">{toast.message}</p>
        <IconButton icon={X} label="关闭通知" size="small" onClick={onClose} />
      </div>
    </div>
  );
}
