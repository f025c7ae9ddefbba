/*
 * The bell in the header and the popover it opens. Two sources meet here: the computer's own
 * notices, and the account's list that comes through a query. Both are drawn by the same row and
 * counted together on the bell. Only the account list sits inside `QueryView`, so the notices stay
 * visible while that list loads or fails. Whether the panel is open lives in
 * `AccountNotificationStore`, outside the component.
 */
import { Bell, Database, X } from 'lucide-react';
import { useStore } from 'zustand';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { UnreadRow } from '#page/ui/layout/UnreadRow.tsx';
import { Popover } from '#page/ui/overlays/Popover.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import {
  AccountNotificationStore,
  useAccountNotifications,
  type AccountNotification,
} from './notification-store.ts';
import {
  notificationAge,
  NOTIFICATION_CHANNEL_ICONS,
  NOTIFICATION_TYPE_LABELS,
} from './notification-texts.ts';

/**
 * A channel without an icon of its own gets the database icon, and a type without a label shows
 * its raw word, so new kinds from the service still make a readable row. An empty title gives way
 * to the message.
 */
function Notification({ item, onRead }: { item: AccountNotification; onRead: () => void }) {
  const Icon = NOTIFICATION_CHANNEL_ICONS[item.channel] ?? Database;
  return (
    <UnreadRow read={item.is_read} onRead={onRead}>
      <Icon aria-hidden className="mt-0.5 text-muted" />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5 text-caption text-muted">
          {!item.is_read && (
            <span role="img" aria-label="未读" className="size-1.5 rounded-full bg-accent" />
          )}
          {NOTIFICATION_TYPE_LABELS[item.type] ?? item.type}
          <span className="ml-auto">{notificationAge(item.created_at)}</span>
        </span>
        <span className="line-clamp-2">{item.title || item.message}</span>
      </span>
    </UnreadRow>
  );
}

export function AccountNotificationCenter() {
  const { panelOpen, togglePanel, closePanel } = useStore(AccountNotificationStore);
  const { query, notices, unreadCount, markAsRead, markAllRead } = useAccountNotifications();
  // Used for both lists. `markAsRead` gets just the id and works out for itself which source the
  // item belongs to.
  const rows = (items: AccountNotification[]) =>
    items.map((item) => (
      <Notification key={item.id} item={item} onRead={() => markAsRead(item.id)} />
    ));

  // The popover is controlled: `togglePanel` opens it because a request to open comes while it is
  // closed. The bell shows no count at 0, the number itself from 1 to 9, and "9+" from 10 on. The
  // empty state needs both lists to be empty; with notices above, an empty account list adds
  // nothing.
  return (
    <Popover
      label="通知中心"
      open={panelOpen}
      onOpenChange={(open) => (open ? togglePanel() : closePanel())}
      button={
        <IconButton
          icon={Bell}
          label="通知"
          count={unreadCount > 9 ? '9+' : unreadCount > 0 ? String(unreadCount) : undefined}
        />
      }
    >
      <header className="flex items-center gap-1 border-b border-line py-2 pr-2 pl-4">
        <h2 className="mr-auto font-strong">通知中心</h2>
        {unreadCount > 0 && (
          <Button look="quiet" size="small" title="全部标为已读" onClick={markAllRead}>
            全部已读
          </Button>
        )}
        <IconButton icon={X} label="关闭" size="small" onClick={closePanel} />
      </header>
      {notices.length > 0 && (
        <ul className="max-h-64 shrink-0 divide-y divide-line overflow-y-auto border-b border-line">
          {rows(notices)}
        </ul>
      )}
      <QueryView
        query={query}
        errorTitle="通知加载失败"
        loading={<p className="p-8 text-center text-muted">加载中...</p>}
      >
        {(items) =>
          items.length > 0 ? (
            <>
              <ul className="min-h-0 flex-1 divide-y divide-line overflow-y-auto">{rows(items)}</ul>
              <footer className="border-t border-line p-2">
                <Button look="quiet" size="small" wide onClick={() => void query.refetch()}>
                  刷新
                </Button>
              </footer>
            </>
          ) : (
            notices.length === 0 && <EmptyState icon={Bell} title="暂无通知" />
          )
        }
      </QueryView>
    </Popover>
  );
}
