import type { LucideIcon } from 'lucide-react';
import { CornerDot, type CornerState } from '../data/CornerDot.tsx';
import { cx } from '../look/cx.ts';
import { Tooltip } from '../overlays/Tooltip.tsx';

interface NavItemProps {
  icon: LucideIcon;
  label: string;
  current: boolean;
  /** Only the icon; the label becomes the tooltip. */
  compact?: boolean;
  state?: CornerState | undefined;
  onClick: () => void;
}

/** An entry of the main navigation, at the window's left edge. */
export function NavItem(props: NavItemProps) {
  const { icon: Icon, label, current, compact = false, state, onClick } = props;
  const button = (
    <button
      type="button"
      aria-label={compact ? label : undefined}
      aria-current={current ? 'page' : undefined}
      onClick={onClick}
      className={cx(
        'relative flex h-8 w-full shrink-0 items-center gap-2.5 rounded-control px-2 transition',
        compact && 'justify-center',
        current
          ? 'bg-selected text-fg before:absolute before:inset-y-2 before:-left-2 before:w-0.5 before:bg-accent'
          : 'text-muted hover:bg-hover hover:text-fg',
      )}
    >
      <Icon aria-hidden className={current ? 'text-accent' : undefined} />
      {!compact && <span className="truncate">{label}</span>}
      {state && <CornerDot {...state} />}
    </button>
  );
  return compact ? <Tooltip text={label}>{button}</Tooltip> : button;
}
