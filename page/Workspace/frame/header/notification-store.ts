import { create } from 'zustand';
import { hasZideverBridge } from '#page/service/bridge.ts';
import { useAuthStore } from '#page/service/auth-store.ts';
import { API_BASE, authFetch } from '#page/service/client.ts';
import { askService } from '#page/service/request.ts';
import { onFreshStart } from '#page/app/fresh-start.ts';

/** What happened in the user's account: contracts, sub-accounts, invoices. */
export interface AccountNotification {
  id: string;
  type: string;
  /** The way it also went out: "email", "sms" or, for this list alone, "db". */
  channel: string;
  title?: string;
  message: string;
  is_read: boolean;
  created_at: string;
}

interface AccountNotifications {
  items: AccountNotification[];
  unreadCount: number;
  loading: boolean;
  panelOpen: boolean;
  togglePanel: () => void;
  closePanel: () => void;
  fetchNotifications: () => Promise<void>;
  markAsRead: (id: string) => Promise<void>;
  markAllRead: () => Promise<void>;
}

const PATH = '/api/v1/account/notifications';

const counted = (items: AccountNotification[]) => ({
  items,
  unreadCount: items.filter((item) => !item.is_read).length,
});

export const AccountNotificationStore = create<AccountNotifications>()((set, get) => {
  /** Tells the service, then shows it here; when the service can't be reached, nothing was read. */
  const markRead = async (path: string, isMeant: (item: AccountNotification) => boolean) => {
    try {
      await authFetch(`${API_BASE}${PATH}${path}`, { method: 'POST' });
    } catch {
      return;
    }
    const { items } = get();
    set(counted(items.map((item) => (isMeant(item) ? { ...item, is_read: true } : item))));
  };

  return {
    items: [],
    unreadCount: 0,
    loading: false,
    panelOpen: false,
    togglePanel: () => set({ panelOpen: !get().panelOpen }),
    closePanel: () => set({ panelOpen: false }),
    fetchNotifications: async () => {
      const { token } = useAuthStore.getState();
      if (!token || !hasZideverBridge()) return;
      set({ loading: true });
      try {
        type Answer = { notifications?: AccountNotification[] };
        set(counted((await askService<Answer>(`${PATH}?limit=30`)).notifications ?? []));
      } catch {
        // The old list stays.
      }
      set({ loading: false });
    },
    markAsRead: (id) => markRead(`/${encodeURIComponent(id)}/read`, (item) => item.id === id),
    markAllRead: () => markRead('/mark-all-read', () => true),
  };
});

onFreshStart(() => AccountNotificationStore.setState({ ...counted([]), panelOpen: false }));

let timer: ReturnType<typeof setInterval> | undefined;

const fetchNow = () => void AccountNotificationStore.getState().fetchNotifications();

/** Asks now and then at every interval, until the returned function is called. */
export function startNotificationPolling(intervalMs = 60_000): () => void {
  clearInterval(timer);
  fetchNow();
  const mine = setInterval(fetchNow, intervalMs);
  timer = mine;
  return () => clearInterval(mine);
}
