import { useStore } from 'zustand';
import { ToastStore } from './toasts.ts';
import { ToastItem } from './ToastItem.tsx';

/** More at once would cover the work. Those that stay come back when others have gone. */
const MOST_SHOWN = 4;

/** The toasts at the lower right; at the left while a dialog has its buttons there. Mounted once, above every screen. */
export function ToastContainer() {
  const { toasts, removeToast } = useStore(ToastStore);
  return (
    <div
      aria-live="polite"
      aria-relevant="additions removals"
      className="pointer-events-none fixed right-4 bottom-(--foot) z-50 flex in-[body:has([data-dialog])]:right-auto in-[body:has([data-dialog])]:left-4 flex-col gap-2 *:pointer-events-auto"
    >
      {toasts.slice(-MOST_SHOWN).map((toast) => (
        <ToastItem
          key={toast.id}
          toast={toast}
          onClose={() => {
            removeToast(toast.id);
            toast.onClose?.();
          }}
        />
      ))}
    </div>
  );
}
