/*
 * Supplies the account's notifications and keeps the panel's open state. `useAccountNotifications`
 * joins the polled service list with the desktop notices, brings the latter into the same row
 * shape, and sends each "read" to the source that owns the item. The open state is a separate
 * small store, so it can be changed outside React, as the fresh start at the end does.
 */
import { create } from 'zustand';
import { onFreshStart } from '#page/session/fresh-start.ts';
import { markNoticesRead, useDesktopNotices } from '#page/session/notices.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { hasZideverBridge } from '#page/service/bridge.ts';
import { queryOptions, useMutation, useQuery } from '#page/service/queries/query.ts';
import { path, requestJson, requestOk } from '#page/service/requests/request.ts';
import { flag, list, record, text, type Infer } from '#page/service/requests/schema.ts';

const BASE = '/api/v1/account/notifications';
const POLL_MS = 60_000;

const notification = record({
  id: text,
  type: text,
  /** The way it also went out: "email", "sms" or, for this list alone, "db". */
  channel: text,
  title: text,
  message: text,
  is_read: flag,
  created_at: text,
});

/** What happened in the user's account: contracts, sub-accounts, invoices. */
export type AccountNotification = Infer<typeof notification>;

const notificationsQuery = queryOptions({
  queryKey: ['account', 'notifications'],
  // The token is read at each fetch, not when the module loads. Without a token or the bridge the
  // result is an empty list and no request goes out, so the panel looks empty rather than failed.
  queryFn: async ({ signal }) =>
    useAuthStore.getState().token && hasZideverBridge()
      ? requestJson(BASE, list(notification, 'notifications'), { query: { limit: 30 }, signal })
      : [],
  refetchInterval: POLL_MS,
});

/** The list, polled while it is used. A notification is read only once the service says so. */
export function useAccountNotifications() {
  const query = useQuery(notificationsQuery);
  const { notices } = useDesktopNotices();
  const { mutate } = useMutation({
    // `action` is the part of the address after `BASE`, for one item or for all. The list is named
    // under `reloads` and isn't altered here, so a refused request leaves its items unread.
    mutationFn: (action: string) =>
      requestOk(BASE + action, { method: 'POST', refused: '标记已读失败' }),
    reloads: [notificationsQuery.queryKey],
  });
  const isUnread = (item: { is_read: boolean }) => !item.is_read;
  // Before the first data this is 0. Two unread account items and one unread notice make an
  // `unreadCount` of 3.
  const unread = query.data?.filter(isUnread).length ?? 0;
  return {
    query,
    /** This computer's own, also when the service can't be reached. */
    notices: notices.map(({ body, ...one }) => ({
      ...one,
      type: 'desktop',
      channel: 'desktop',
      message: '',
      title: body ? `${one.title}：${body}` : one.title,
    })),
    unreadCount: unread + notices.filter(isUnread).length,
    // The id is looked up among the notices first; one that isn't found there goes to the service.
    markAsRead: (id: string) =>
      notices.some((one) => one.id === id) ? void markNoticesRead(id) : mutate(path`/${id}/read`),
    markAllRead: () => {
      // Each source is called only if it has something unread, which spares a needless request.
      if (notices.some(isUnread)) void markNoticesRead();
      if (unread > 0) mutate('/mark-all-read');
    },
  };
}

interface NotificationPanel {
  panelOpen: boolean;
  togglePanel: () => void;
  closePanel: () => void;
}

export const AccountNotificationStore = create<NotificationPanel>()((set, get) => ({
  panelOpen: false,
  togglePanel: () => set({ panelOpen: !get().panelOpen }),
  closePanel: () => set({ panelOpen: false }),
}));

// Closes the panel on a fresh start, so it doesn't stay open into the next session.
onFreshStart(() => AccountNotificationStore.getState().closePanel());
