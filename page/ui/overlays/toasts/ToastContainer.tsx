import { useStore } from 'zustand';
import { ToastStore } from './toasts.ts';
import { ToastItem } from './ToastItem.tsx';

/** The toasts at the lower right. Mounted once, above every screen. */
export function ToastContainer() {
  const { toasts, removeToast } = useStore(ToastStore);
  return (
    <div
      aria-live="polite"
      aria-relevant="additions removals"
      className="pointer-events-none fixed right-4 bottom-(--foot) z-50 flex flex-col gap-2 *:pointer-events-auto"
    >
      {toasts.map((toast) => (
        <ToastItem key={toast.id} toast={toast} onClose={() => removeToast(toast.id)} />
      ))}
    </div>
  );
}
