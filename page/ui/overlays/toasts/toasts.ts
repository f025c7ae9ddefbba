import { create } from 'zustand';

export interface Toast {
  id: string;
  message: string;
  type: 'info' | 'success' | 'error';
}

interface Toasts {
  /** Oldest first. */
  toasts: Toast[];
  addToast: (message: string, type?: Toast['type']) => void;
  removeToast: (id: string) => void;
}

const TOAST_LIFETIME_MS = 4000;

let count = 0;

export const ToastStore = create<Toasts>()((set, get) => ({
  toasts: [],
  addToast: (message, type = 'info') => {
    count += 1;
    const toast = { id: `toast_${Date.now()}_${count}`, message, type };
    set(({ toasts }) => ({ toasts: [...toasts, toast] }));
    setTimeout(() => get().removeToast(toast.id), TOAST_LIFETIME_MS);
  },
  removeToast: (id) => set(({ toasts }) => ({ toasts: toasts.filter((toast) => toast.id !== id) })),
}));

/** Says that something is done, or why not: `addToast('已保存', 'success')`. */
export const { addToast, removeToast } = ToastStore.getState();
