import { create } from 'zustand';

export interface Toast {
  id: string;
  message: string;
  type: 'info' | 'success' | 'error';
  /** Set where it stays until the user closes it: the user has seen it then. */
  onClose?: () => void;
}

interface Toasts {
  /** Oldest first. */
  toasts: Toast[];
  /** One that says the same as one on the screen takes its place. */
  addToast: (message: string, type?: Toast['type'], onClose?: () => void) => void;
  removeToast: (id: string) => void;
}

const TOAST_LIFETIME_MS = 4000;
/** More that wait to be closed, as after a weekend, nobody closes one by one. The header's bell has them all. */
const MOST_STAYING = 20;

/** What has to go when there are too many, the oldest being first: a busy folder drives out no reminder. */
export function oldestOfMostTold<Item>(
  items: Item[],
  about: (item: Item) => string,
): Item | undefined {
  const timesTold = (item: Item) => items.filter((one) => about(one) === about(item)).length;
  const most = Math.max(...items.map(timesTold));
  return items.find((one) => timesTold(one) === most);
}

function withinLimit(toasts: Toast[]): Toast[] {
  const staying = toasts.filter(({ onClose }) => onClose);
  if (staying.length <= MOST_STAYING) return toasts;
  const surplus = oldestOfMostTold(staying, ({ message }) => message.replace(/：.*/s, ''));
  return toasts.filter((one) => one !== surplus);
}

let count = 0;

export const ToastStore = create<Toasts>()((set, get) => ({
  toasts: [],
  addToast: (message, type = 'info', onClose) => {
    const isSame = (other: Toast) => other.message === message && other.type === type;
    const stays = onClose ?? get().toasts.find(isSame)?.onClose;
    count += 1;
    const id = `toast_${Date.now()}_${count}`;
    const toast = { id, message, type, ...(stays && { onClose: stays }) };
    set(({ toasts }) => ({
      toasts: withinLimit([...toasts.filter((other) => !isSame(other)), toast]),
    }));
    if (!stays) setTimeout(() => get().removeToast(id), TOAST_LIFETIME_MS);
  },
  removeToast: (id) => set(({ toasts }) => ({ toasts: toasts.filter((toast) => toast.id !== id) })),
}));

/** Says that something is done, or why not: `addToast('已保存', 'success')`. */
export const { addToast, removeToast } = ToastStore.getState();
