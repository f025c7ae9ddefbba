/*
 * Draws the side navigation of client channels: a heading with a create button, the form for a new
 * channel when asked for, the list itself and a button to the overall dashboard. The invites query
 * is passed in by the parent, while unread counts and previews come from a separate query and are
 * matched to the rows by channel_id. What is open or selected lives in the client session store.
 */
import { ChartColumn, MessagesSquare, Plus } from 'lucide-react';
import { reload, useQuery, type UseQueryResult } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { dashboardQuery } from '../data/api.ts';
import type { ChannelUnread, ClientInvite } from '../data/records.ts';
import { selectChannel, setSession, useClientSessionStore } from '../data/stores.ts';
import { unreadQuery } from '../data/unread.ts';
import { ChannelRow } from './ChannelRow.tsx';
import { NewChannelForm } from './NewChannelForm.tsx';

/**
 * Both maps default to empty because the sidebar spreads its unread result into the props, and
 * that result is undefined until loaded. Rows then show 0 unread and no preview, so the list
 * doesn't have to wait for them.
 */
function ChannelList({
  invites,
  unread = {},
  previews = {},
}: { invites: ClientInvite[] } & Partial<ChannelUnread>) {
  if (invites.length === 0)
    return <EmptyState icon={MessagesSquare} title="暂无客户对话" text="点击 + 创建新对话" />;
  return (
    <ul className="space-y-0.5">
      <GrowingList items={invites}>
        {(invite) => (
          <ChannelRow
            key={invite.invite_code || invite.channel_id}
            invite={invite}
            unread={lookUp(unread, invite.channel_id) ?? 0}
            preview={lookUp(previews, invite.channel_id)}
          />
        )}
      </GrowingList>
    </ul>
  );
}

/**
 * The reload isn't awaited: the view changes at once and the dashboard figures are refreshed
 * behind it.
 */
function openOverview(): void {
  selectChannel('');
  setSession({ showOverview: true });
  void reload(dashboardQuery.queryKey);
}

export function ClientChannelSidebar({ invites }: { invites: UseQueryResult<ClientInvite[]> }) {
  const showCreate = useClientSessionStore((session) => session.showCreate);
  // Selecting a boolean instead of the id keeps this value the same when the user moves from one
  // channel to another.
  const noChannel = useClientSessionStore((session) => session.activeChannel === null);
  const news = useQuery(unreadQuery).data;
  // The heading's count depends on the array being there, not on its length: an empty list shows
  // (0), an unloaded one shows no number.
  return (
    <nav aria-label="客户对话" className="flex w-56 shrink-0 flex-col border-r border-line xl:w-64">
      <div className="flex h-11 shrink-0 items-center justify-between pr-2 pl-4">
        <h2 className="font-strong">客户对话{invites.data && ` (${invites.data.length})`}</h2>
        <IconButton
          size="small"
          icon={Plus}
          label="创建新对话"
          aria-pressed={showCreate}
          onClick={() => setSession({ showCreate: !showCreate })}
        />
      </div>
      {showCreate && <NewChannelForm />}
      <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-2">
        <QueryView query={invites} errorTitle="获取对话列表失败">
          {(loaded) => <ChannelList invites={loaded} {...news} />}
        </QueryView>
      </div>
      <div className="border-t border-line p-2">
        <Button
          wide
          look="quiet"
          icon={ChartColumn}
          aria-pressed={noChannel}
          onClick={openOverview}
        >
          全局仪表板
        </Button>
      </div>
    </nav>
  );
}
