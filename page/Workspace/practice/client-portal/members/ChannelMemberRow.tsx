/*
 * Draws one member of a channel: role icon, online dot, name with role label, and an optional
 * title. The remove button appears when the caller passes `onRemove` and the member isn't the
 * owner; a click hands over the member's `user_id`.
 */
import { UserMinus } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import type { ChannelMember } from '../data/records.ts';
import { MEMBER_ROLE_BADGES } from './roles.ts';

interface ChannelMemberRowProps {
  member: ChannelMember;
  /**
   * Leaving this out makes the row read-only.
   */
  onRemove?: ((user: string) => void) | undefined;
}

export function ChannelMemberRow({ member, onRemove }: ChannelMemberRowProps) {
  // The badge table has an entry for each role in the type, so no fallback is needed here.
  const { label, tone, icon: Icon } = MEMBER_ROLE_BADGES[member.role];
  // The remove button is hidden by opacity alone and stays in the tab order, so keyboard focus
  // within the row reveals it just as hovering does.
  return (
    <li className="group flex min-h-10 items-center gap-2">
      <span className="relative grid size-7 shrink-0 place-items-center rounded-full bg-hover">
        <Icon aria-hidden className={toneText[tone]} />
        {member.is_online && (
          <span
            role="img"
            aria-label="在线"
            className="absolute right-0 bottom-0 size-2 rounded-full bg-good"
          />
        )}
      </span>
      <div className="min-w-0 flex-1">
        <p title={member.display_name} className="truncate">
          {member.display_name} <span className="text-caption text-muted">({label})</span>
        </p>
        {member.title && <p className="truncate text-caption text-muted">{member.title}</p>}
      </div>
      {onRemove && member.role !== 'owner' && (
        <span className="flex opacity-0 group-focus-within:opacity-100 group-hover:opacity-100">
          <IconButton
            size="small"
            icon={UserMinus}
            label={`移除 ${member.display_name}`}
            tip="移除"
            onClick={() => onRemove(member.user_id)}
          />
        </span>
      )}
    </li>
  );
}
