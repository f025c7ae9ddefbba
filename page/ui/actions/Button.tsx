import { LoaderCircle, type LucideIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { cx } from '../look/cx.ts';
import { firstClick } from './first-click.ts';

const looks = {
  primary: 'bg-primary text-on-primary hover:brightness-110',
  plain: 'border border-edge bg-field text-fg hover:bg-hover',
  quiet: 'text-muted hover:bg-hover hover:text-fg aria-pressed:bg-selected aria-pressed:text-fg',
  danger: 'bg-bad/12 text-bad hover:bg-bad/20',
};

const sizes = {
  small: 'h-7 gap-1 px-2 text-caption',
  normal: 'h-8 gap-1.5 px-3 text-body',
};

interface ButtonProps extends Omit<ComponentProps<'button'>, 'className' | 'style'> {
  look?: keyof typeof looks;
  size?: keyof typeof sizes;
  icon?: LucideIcon;
  /** Shows a spinner and takes no presses. The text says what is going on. */
  busy?: boolean;
  /** As wide as its parent. */
  wide?: boolean;
  /** Quick presses all count: for steps such as adding rows. Else the second click of a pair does nothing. */
  repeats?: boolean;
}

export function Button({
  look = 'plain',
  size = 'normal',
  icon,
  busy = false,
  wide = false,
  repeats = false,
  onClick,
  disabled,
  children,
  ...rest
}: ButtonProps) {
  const Icon = busy ? LoaderCircle : icon;
  return (
    <button
      type="button"
      disabled={disabled || busy}
      aria-busy={busy || undefined}
      className={cx(
        'relative inline-flex shrink-0 items-center justify-center rounded-control whitespace-nowrap transition active:brightness-90 disabled:pointer-events-none disabled:opacity-45 aria-disabled:opacity-45 aria-busy:opacity-75',
        looks[look],
        sizes[size],
        wide && 'w-full',
      )}
      {...rest}
      onClick={firstClick(onClick, repeats)}
    >
      {Icon && (
        <Icon aria-hidden className={cx(busy && 'animate-spin', size === 'small' && 'size-3.5')} />
      )}
      {children}
    </button>
  );
}
