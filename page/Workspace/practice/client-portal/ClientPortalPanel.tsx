/*
 * Lays out the client conversations: the sidebar on the left, and beside it the open channel, the
 * overview or a hint to choose a client. The session store decides which, and an open channel
 * takes precedence over the overview.
 */
import { MessagesSquare } from 'lucide-react';
import { useEffect } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { ChannelView } from './channels/ChannelView.tsx';
import { ClientChannelSidebar } from './channels/ClientChannelSidebar.tsx';
import { invitesQuery } from './data/api.ts';
import { useClientSessionStore } from './data/stores.ts';
import { askToNotify } from './data/unread.ts';
import { ClientServiceOverview } from './statistics/ClientServiceOverview.tsx';

/** The firm's conversations with its clients, who take part from an ordinary browser. */
export function ClientPortalPanel() {
  const channel = useClientSessionStore((session) => session.activeChannel);
  const showOverview = useClientSessionStore((session) => session.showOverview);
  // One query serves both sides. Until it has data, or if the channel isn't in it, ChannelView
  // gets an undefined invite.
  const invites = useQuery(invitesQuery);
  // The empty list of dependencies ties this to mounting, so later drawings don't ask again.
  useEffect(askToNotify, []);

  return (
    <div className="flex min-h-0 flex-1">
      <ClientChannelSidebar invites={invites} />
      <div className="@container flex min-w-0 flex-1 flex-col">
        {channel ? (
          // The key lets nothing on the screen outlast a change of client.
          <ChannelView
            key={channel}
            channel={channel}
            invite={invites.data?.find(({ channel_id }) => channel_id === channel)}
          />
        ) : showOverview ? (
          <ClientServiceOverview />
        ) : (
          <div className="m-auto">
            <EmptyState
              icon={MessagesSquare}
              title="选择客户或创建新对话"
              text="客户打开邀请链接即可在浏览器中与您和团队沟通"
            />
          </div>
        )}
      </div>
    </div>
  );
}
