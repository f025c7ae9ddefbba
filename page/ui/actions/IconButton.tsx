import { LoaderCircle, type LucideIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { cx } from '../look/cx.ts';
import { firstClick } from './first-click.ts';
import { Tooltip } from '../overlays/Tooltip.tsx';
import { toneText, type Tone } from '../look/tone.ts';

interface IconButtonProps extends Omit<
  ComponentProps<'button'>,
  'className' | 'style' | 'children'
> {
  icon: LucideIcon;
  /** The name for screen readers, and the tooltip unless `tip` says more. */
  label: string;
  tip?: string;
  size?: 'small' | 'normal';
  /** Colours the icon, where it also shows a state. */
  tone?: Tone;
  /** For the one main action of a composer or a search box. */
  primary?: boolean;
  /** Shows a spinner and takes no presses. The label says what is going on. */
  busy?: boolean;
  /** A short count on the corner, such as unread messages. */
  count?: string;
  /** Quick presses all count: for steps such as undoing. Else the second click of a pair does nothing. */
  repeats?: boolean;
}

export function IconButton({
  icon,
  label,
  tip = label,
  size = 'normal',
  tone,
  primary = false,
  busy = false,
  disabled = busy,
  count,
  repeats = false,
  onClick,
  ...rest
}: IconButtonProps) {
  const Icon = busy ? LoaderCircle : icon;
  return (
    <Tooltip text={tip}>
      <button
        type="button"
        aria-label={label}
        aria-busy={busy || undefined}
        disabled={disabled}
        // Disabled buttons get no hover events: there the browser's own tooltip stands in.
        title={disabled ? tip : undefined}
        className={cx(
          'relative inline-grid shrink-0 place-items-center rounded-control transition disabled:opacity-45',
          primary
            ? 'bg-primary text-on-primary enabled:hover:brightness-110'
            : 'text-muted enabled:hover:bg-hover enabled:hover:text-fg aria-pressed:bg-selected aria-pressed:text-fg',
          size === 'small' ? 'size-7' : 'size-8',
        )}
        {...rest}
        onClick={firstClick(onClick, repeats)}
      >
        <Icon aria-hidden className={cx(busy && 'animate-spin', tone && toneText[tone])} />
        {count && (
          <span className="absolute top-0 left-1/2 min-w-4 rounded-full bg-bad px-1 text-center text-caption leading-4 font-strong text-window tabular-nums">
            {count}
          </span>
        )}
      </button>
    </Tooltip>
  );
}
