/*
 * Draws one client in the sidebar, with name, badges, adviser and latest message. The invitation
 * and the unread count come from the parent, while the row itself reads from the stores whether it
 * is open and whether something unsent waits there.
 */
import { reload } from '#page/service/queries/query.ts';
import { getSolution } from '#page/solutions/catalogue.ts';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { firstCharacters } from '#page/ui/format/index.ts';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { membersQuery, messagesQuery } from '../data/api.ts';
import type { ClientInvite } from '../data/records.ts';
import { selectChannel, useChannelInput, useClientSessionStore } from '../data/stores.ts';
import { MEMBER_ROLE_BADGES } from '../members/roles.ts';

interface ChannelRowProps {
  invite: ClientInvite;
  unread: number;
  /**
   * Has the type of the invitation's last message, so either can fill the last line.
   */
  preview: ClientInvite['last_message'];
}

/**
 * Taken out once because JSX below needs its icon as a component; the dot in owner.icon makes JSX
 * accept the lower-case name.
 */
const { owner } = MEMBER_ROLE_BADGES;

export function ChannelRow({ invite, unread, preview }: ChannelRowProps) {
  const { channel_id, client_name, member_count, solution_id, link } = invite;
  // Selects a boolean, so a change of channel redraws only the rows whose answer changes.
  const current = useClientSessionStore((session) => session.activeChannel === channel_id);
  const files = useChannelInput(channel_id, 'files');
  // The hook must stay left of "||": on the right it would run only sometimes, which React
  // forbids. A file counts once its upload has failed.
  const unsent =
    useChannelInput(channel_id, 'unsent') || files.some(({ status }) => status === 'error');
  // The preview wins over the invitation's message and is cut to 40 characters.
  const latest = preview
    ? { ...preview, content: firstCharacters(preview.content, 40) }
    : invite.last_message;
  // Pressing the open client again fetches its members and messages anew instead of selecting it.
  const open = () => {
    if (current) void reload(membersQuery(channel_id).queryKey, messagesQuery(channel_id).queryKey);
    else selectChannel(channel_id);
  };
  return (
    <ListRow
      current={current}
      onOpen={open}
      action={link && <CopyButton bare label="复制邀请链接" text={link} />}
    >
      <span className="flex items-center gap-1.5">
        <span title={client_name} className={cx('truncate', unread > 0 && 'font-strong')}>
          {client_name || '未命名客户'}
        </span>
        {unsent && <Badge tone="warn">待核对</Badge>}
        {unread > 0 && <Badge tone="bad">{unread > 99 ? '99+' : unread}</Badge>}
        {member_count > 1 && <Badge>{member_count}人</Badge>}
      </span>
      <span className="flex items-center gap-1.5 text-caption text-muted">
        <span className="truncate">
          {getSolution(solution_id)?.name ?? agentField(invite.agent_id)}
        </span>
        {invite.my_role === 'owner' && (
          <owner.icon aria-label={owner.label} className={`size-3 ${toneText[owner.tone]}`} />
        )}
      </span>
      {latest && (
        <span className={cx('block truncate text-caption', unread > 0 ? 'text-fg' : 'text-muted')}>
          {latest.sender_name}: {latest.content}
        </span>
      )}
    </ListRow>
  );
}
