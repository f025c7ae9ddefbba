/*
 * Lets the user choose between everybody and single members as readers. It holds no selection
 * itself: each press computes the next target and hands it to onChange. Owners and members without
 * a user_id get no chip.
 */
import { Lock } from 'lucide-react';
import { Chip } from '#page/ui/actions/Chips.tsx';
import type { ChannelMember, SendTarget } from '../data/records.ts';

interface VisibilitySelectorProps {
  members: ChannelMember[];
  target: SendTarget;
  onChange: (target: SendTarget) => void;
}

/** Who may read the next message, file or published draft. */
export function VisibilitySelector({ members, target, onChange }: VisibilitySelectorProps) {
  const chosen = target === 'all' ? [] : target;
  // An emptied selection turns back into 'all': from 'all', pressing u1 gives ['u1'], and pressing
  // u1 again gives 'all'. An empty target therefore doesn't come from here but from chosen members
  // having left or not being loaded, and the hint then asks for a choice.
  const toggle = (id: string) => {
    const next = chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id];
    onChange(next.length > 0 ? next : 'all');
  };
  return (
    <div
      role="group"
      aria-label="可见范围"
      className="flex flex-wrap items-center gap-1.5 [anchor-name:--message-readers]"
    >
      <Chip pressed={target === 'all'} onClick={() => onChange('all')}>
        全员
      </Chip>
      {members
        .filter(({ role, user_id }) => role !== 'owner' && user_id)
        .map(({ user_id, display_name, title }) => (
          <Chip key={user_id} pressed={chosen.includes(user_id)} onClick={() => toggle(user_id)}>
            {display_name || user_id}
            {title && ` (${title})`}
          </Chip>
        ))}
      {target !== 'all' && (
        <span className="flex items-center gap-1 text-caption text-warn">
          <Lock aria-hidden className="size-3" />
          {target.length > 0 ? '仅选中的人可见' : '请选择可见的成员'}
        </span>
      )}
    </div>
  );
}
