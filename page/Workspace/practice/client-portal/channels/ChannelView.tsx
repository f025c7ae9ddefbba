/*
 * Lays out one open client channel: a header with the client's name, search, link and member
 * buttons, a row of tabs, and below them the body of the active tab. Tab, search and member-panel
 * state is read from the client session store and written back with setSession, so this component
 * holds none of it. Members, digests and tasks are queried by channel here for the counts on the
 * buttons and tabs, and the member result also goes on to the composer, the task board and the
 * members panel. Message list and composer are mounted together, on the chat tab alone.
 */
import { Search, Users } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { ClientComposer } from '../composer/ClientComposer.tsx';
import { ClientMessageList } from '../conversation/ClientMessageList.tsx';
import { MessageSearch } from '../conversation/MessageSearch.tsx';
import { digestsQuery, membersQuery, tasksQuery } from '../data/api.ts';
import type { ClientInvite } from '../data/records.ts';
import { setSession, useClientSessionStore, type ChannelTab } from '../data/stores.ts';
import { ChannelDigestsView } from '../digests/ChannelDigestsView.tsx';
import { ChannelMembersPanel } from '../members/ChannelMembersPanel.tsx';
import { ChannelAnalyticsView } from '../statistics/ChannelAnalyticsView.tsx';
import { ChannelTasksBoard } from '../tasks/ChannelTasksBoard.tsx';

interface ChannelViewProps {
  channel: string;
  invite: ClientInvite | undefined;
}

/** The open channel: its head, the chosen sub-tab and the members beside it. */
export function ChannelView({ channel, invite }: ChannelViewProps) {
  const tab = useClientSessionStore((session) => session.activeTab);
  const showSearch = useClientSessionStore((session) => session.showSearch);
  const showMembers = useClientSessionStore((session) => session.showMembers);
  const members = useQuery(membersQuery(channel));
  const digests = useQuery(digestsQuery(channel)).data;
  const tasks = useQuery(tasksQuery(channel)).data;
  // The task board gets an empty list while members load, whereas the composer is given
  // members.data itself and can tell "not loaded yet" from "nobody there".
  const team = members.data ?? [];
  // With || an empty name falls back as well as a missing invite. The composer receives this same
  // text and names the client with it in its failure toasts.
  const clientName = invite?.client_name || '客户对话';
  // Search counts as open only on the chat tab. If showSearch is still true while the docs tab is
  // active, searching is false, so pressing the button keeps showSearch true and moves to chat,
  // instead of closing a search that isn't on the screen.
  const searching = showSearch && tab === 'chat';
  // A count is undefined, not 0, until its query has data. Finished work is left out of the task
  // count: of four tasks, one done and one cancelled, the tab counts 2.
  const tabs: { id: ChannelTab; label: string; count?: number | undefined }[] = [
    { id: 'chat', label: '对话' },
    { id: 'docs', label: '文档', count: digests?.length },
    {
      id: 'tasks',
      label: '任务',
      count: tasks?.filter(({ status }) => status !== 'done' && status !== 'cancelled').length,
    },
    { id: 'stats', label: '统计' },
  ];

  return (
    <>
      <header className="shrink-0">
        <div className="flex h-11 items-center gap-1 pr-2 pl-4">
          <h1 className="truncate text-title font-strong">{clientName}</h1>
          <span className="mr-auto ml-1 truncate text-caption text-muted">
            {invite?.solution_id !== 'general' && invite?.solution_id}
          </span>
          <IconButton
            size="small"
            icon={Search}
            label="搜索消息"
            aria-pressed={searching}
            onClick={() => setSession({ showSearch: !searching, activeTab: 'chat' })}
          />
          {invite?.link && <CopyButton label="链接" text={invite.link} />}
          <Button
            size="small"
            look="quiet"
            icon={Users}
            aria-pressed={showMembers}
            onClick={() => setSession({ showMembers: !showMembers })}
          >
            {members.data?.length ?? '—'}人
          </Button>
        </div>
        <div className="px-4 shadow-[inset_0_-1px_var(--line)]">
          <Tabs
            label="对话视图"
            tabs={tabs}
            value={tab}
            onChange={(activeTab) => setSession({ activeTab })}
          />
        </div>
      </header>
      <div className="relative flex min-h-0 flex-1">
        <div className="flex min-w-0 flex-1 flex-col">
          {searching && <MessageSearch channel={channel} />}
          {tab === 'chat' && (
            <>
              <ClientMessageList channel={channel} />
              <ClientComposer channel={channel} clientName={clientName} members={members.data} />
            </>
          )}
          {tab === 'docs' && <ChannelDigestsView channel={channel} />}
          {tab === 'tasks' && <ChannelTasksBoard channel={channel} members={team} />}
          {tab === 'stats' && <ChannelAnalyticsView channel={channel} />}
        </div>
        {showMembers && <ChannelMembersPanel channel={channel} members={members} />}
      </div>
    </>
  );
}
