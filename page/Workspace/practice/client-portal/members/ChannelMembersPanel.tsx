/*
 * Forms the side panel with a channel's members, split into the professional team and the clients.
 * The parent runs the members query and passes in its result, while this panel owns the removal
 * and shows the add form. Whether that form is open is kept in the channel's input store, which
 * lets AddMemberForm close it from its side after a successful invitation.
 */
import { UserPlus } from 'lucide-react';
import { useMutation, type UseQueryResult } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { invitesQuery, membersQuery, removeMember } from '../data/api.ts';
import type { ChannelMember } from '../data/records.ts';
import { setChannelInput, useChannelInput } from '../data/stores.ts';
import { AddMemberForm } from './AddMemberForm.tsx';
import { ChannelMemberRow } from './ChannelMemberRow.tsx';

interface GroupProps {
  name: string;
  members: ChannelMember[];
  /**
   * Passed for the team but not for clients, so client rows carry no remove button.
   */
  onRemove?: (user: string) => void;
}

function Group({ name, members, onRemove }: GroupProps) {
  // An empty group vanishes with its heading, so no "(0)" is ever shown.
  if (members.length === 0) return null;
  return (
    <section className="mb-3">
      <h3 className="mb-1 text-caption text-muted">
        {name} ({members.length})
      </h3>
      <ul>
        {members.map((member, index) => (
          <ChannelMemberRow key={member.user_id || index} member={member} onRemove={onRemove} />
        ))}
      </ul>
    </section>
  );
}

interface ChannelMembersPanelProps {
  channel: string;
  members: UseQueryResult<ChannelMember[]>;
}

export function ChannelMembersPanel({ channel, members }: ChannelMembersPanelProps) {
  // Shared with AddMemberForm through the store; local state here would not see the form's own
  // request to close.
  const showForm = useChannelInput(channel, 'showAddMember');
  // Removal reloads the same two queries as adding does, the channel's members and the invites, so
  // both stay in step with the change.
  const remove = useMutation({
    mutationFn: (user: string) => removeMember(channel, user),
    reloads: [membersQuery(channel).queryKey, invitesQuery.queryKey],
  });
  // The two filters are exact opposites on the 'client' role, so each member lands in one group
  // and none in both. With an owner, a viewer and two clients, the headings count 2 and 2.
  return (
    <aside
      aria-label="对话成员"
      // Where the conversation would be left no room, it lies on top of it.
      className="inset-y-0 right-0 w-60 shrink-0 overflow-y-auto border-l border-line bg-window px-3 @max-3xl:absolute @max-3xl:shadow-float"
    >
      <div className="flex h-11 items-center justify-between">
        <h2 className="font-strong">对话成员</h2>
        <IconButton
          size="small"
          icon={UserPlus}
          label="邀请专业人员"
          aria-pressed={showForm}
          onClick={() => setChannelInput(channel, { showAddMember: !showForm })}
        />
      </div>
      {showForm && <AddMemberForm channel={channel} />}
      <QueryView query={members} errorTitle="成员加载失败">
        {(all) => (
          <>
            <Group
              name="专业团队"
              members={all.filter(({ role }) => role !== 'client')}
              onRemove={remove.mutate}
            />
            <Group name="客户" members={all.filter(({ role }) => role === 'client')} />
          </>
        )}
      </QueryView>
    </aside>
  );
}
