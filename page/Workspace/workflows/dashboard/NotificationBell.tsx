/*
 * Shows a bell with the unread count and, in its popover, the notifications that the caller's
 * query delivered. Marking as read goes through one mutation, whose argument is a notification id,
 * or undefined for all of them. Once that request has ended, the cached answer is rewritten in
 * place, so the count, the heading and the rows change without another fetch. For this the agent
 * name and user id must be those the query was made with, or the rewrite misses the entry that is
 * on show.
 */
import {
  Bell,
  CircleCheck,
  CircleX,
  ClipboardList,
  FileText,
  Hourglass,
  KeyRound,
  ThumbsUp,
  type LucideIcon,
} from 'lucide-react';
import { createElement } from 'react';
import { queryClient, useMutation, type UseQueryResult } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { formatClockTime, lookUp } from '#page/ui/format/index.ts';
import { UnreadRow } from '#page/ui/layout/UnreadRow.tsx';
import { Popover } from '#page/ui/overlays/Popover.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { markAllNotificationsRead, markNotificationRead } from '../engine/client.ts';
import type { WorkflowNotification, WorkflowNotifications } from '../engine/records.ts';
import { keyOf } from './api.ts';

/**
 * A type that is not listed here gets the clipboard icon.
 */
const ICONS: Record<string, LucideIcon> = {
  workflow_completed: CircleCheck,
  workflow_failed: CircleX,
  approval_pending: Hourglass,
  approval_resolved: ThumbsUp,
  deliverable_ready: FileText,
  role_changed: KeyRound,
  system_alert: Bell,
};
/**
 * Other priorities find no entry, and so get no ring.
 */
const RINGS: Record<string, string> = { urgent: 'ring-2 ring-bad', high: 'ring-1 ring-orange' };

function NotificationIcon({ type, priority }: { type: string; priority: string }) {
  return (
    <span
      className={cx(
        'grid size-6 shrink-0 place-items-center rounded-full text-muted',
        lookUp(RINGS, priority),
      )}
    >
      {createElement(lookUp(ICONS, type) ?? ClipboardList, { 'aria-hidden': true })}
    </span>
  );
}

function NotificationRow({ item, onRead }: { item: WorkflowNotification; onRead: () => void }) {
  return (
    <UnreadRow read={item.read} onRead={onRead}>
      <NotificationIcon type={item.type} priority={item.priority} />
      <span className="min-w-0 flex-1">
        <span className={cx('block', !item.read && 'font-strong')}>{item.title}</span>
        {item.body && <span className="block truncate text-caption text-muted">{item.body}</span>}
      </span>
      <span className="text-caption text-muted tabular-nums">
        {formatClockTime(item.created_at)}
      </span>
    </UnreadRow>
  );
}

/** With one notification read, or without an id all of them, those beyond the list too. */
function withRead(
  { notifications, unread }: WorkflowNotifications,
  id?: string,
): WorkflowNotifications {
  // Only a row that is still unread turns, so marking the same one twice lowers the count once.
  const turns = (item: WorkflowNotification) =>
    !item.read && (id === undefined || item.notification_id === id);
  // The count is the engine's and may exceed the rows at hand, so it is lowered by the rows that
  // turn and not counted anew: 100 with one row read gives 99. Should the list hold more unread
  // rows than the count admits, it stops at 0. An id that is not in the list changes nothing.
  return {
    notifications: notifications.map((item) => (turns(item) ? { ...item, read: true } : item)),
    unread: id === undefined ? 0 : Math.max(0, unread - notifications.filter(turns).length),
  };
}

interface NotificationBellProps {
  agentName: string;
  userId: string;
  query: UseQueryResult<WorkflowNotifications>;
}

export function NotificationBell({ agentName, userId, query }: NotificationBellProps) {
  // Until the first answer has come this is 0, which hides both the count and the button that
  // marks all as read.
  const unread = query.data?.unread ?? 0;
  const { mutate: markRead } = useMutation({
    mutationFn: (id: string | undefined) =>
      id === undefined
        ? markAllNotificationsRead(agentName, userId)
        : markNotificationRead(agentName, id),
    // The user has read it whether or not the engine took note.
    showsError: true,
    // Runs after success and failure alike, with the id that was passed to markRead. If nothing is
    // cached under the key, the updater returns undefined and the cache stays empty.
    onSettled: (_answer, _error, id) => {
      queryClient.setQueryData<WorkflowNotifications>(
        keyOf('notifications', agentName, userId),
        (before) => before && withRead(before, id),
      );
    },
  });

  // The bell has room for two digits: 100 shows as 99+, 99 as it is, and 0 as no count at all. The
  // heading inside gives the full number.
  return (
    <Popover
      label="工作流通知"
      button={
        <IconButton
          icon={Bell}
          label="通知"
          count={unread > 99 ? '99+' : unread > 0 ? String(unread) : undefined}
        />
      }
    >
      <header className="flex h-11 shrink-0 items-center border-b border-line pr-2 pl-4">
        <h2 className="mr-auto font-strong">通知 {unread > 0 && `(${unread})`}</h2>
        {unread > 0 && (
          <Button look="quiet" size="small" onClick={() => markRead(undefined)}>
            全部已读
          </Button>
        )}
      </header>
      <QueryView query={query} errorTitle="通知加载失败">
        {({ notifications }) =>
          notifications.length === 0 ? (
            <EmptyState icon={Bell} title="暂无通知" />
          ) : (
            <ul className="max-h-80 divide-y divide-line overflow-y-auto">
              <GrowingList items={notifications}>
                {(item) => (
                  <NotificationRow
                    key={item.notification_id}
                    item={item}
                    onRead={() => markRead(item.notification_id)}
                  />
                )}
              </GrowingList>
            </ul>
          )
        }
      </QueryView>
    </Popover>
  );
}
