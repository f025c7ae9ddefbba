import { useId, type CSSProperties, type ReactElement, type ReactNode } from 'react';
import { firstClick } from '../actions/first-click.ts';
import { cx } from '../look/cx.ts';
import { SignTile } from '../data/SignTile.tsx';

const lit =
  'hover:-translate-y-px hover:border-(--hue) hover:shadow-[0_8px_24px_-16px_var(--hue)] hover:before:opacity-100';

interface OfferCardProps {
  title: string;
  /** A line icon. */
  sign: ReactElement;
  colour: string;
  /** A few words at the end of the title's line. */
  aside?: ReactNode;
  /** Makes all of the card one button. */
  onChoose?: () => void;
  /** Can't be had yet. */
  dimmed?: boolean;
  /** Buttons at the foot. */
  actions?: ReactNode;
  /** Lets the cards of a list appear one shortly after the other. */
  delayMs?: number;
  children: ReactNode;
}

/** One of several things on offer, each in its own colour. */
export function OfferCard(props: OfferCardProps) {
  const { title, sign, colour, aside, onChoose, dimmed = false, actions, children } = props;
  const id = useId();
  return (
    <article
      aria-labelledby={id}
      style={{ '--hue': colour, animationDelay: `${props.delayMs ?? 0}ms` } as CSSProperties}
      className={cx(
        'group relative flex min-w-0 animate-appear flex-col overflow-hidden rounded-panel border border-line bg-surface p-4 transition [animation-fill-mode:backwards] before:absolute before:inset-x-0 before:top-0 before:h-0.5 before:bg-(--hue) before:opacity-0 before:transition has-[h3>button:focus-visible]:outline-2 has-[h3>button:focus-visible]:outline-(--focus)',
        dimmed ? 'opacity-60' : lit,
      )}
    >
      <header className="mb-2 flex items-center gap-2.5">
        <span className={cx('inline-grid transition', !dimmed && 'group-hover:scale-110')}>
          <SignTile colour={colour}>{sign}</SignTile>
        </span>
        <h3 id={id} className="line-clamp-2 min-w-0 flex-1 font-strong">
          {onChoose ? (
            <button
              type="button"
              // The second click of a pair was meant for what stood here before.
              onClick={firstClick(onChoose)}
              className="block text-left outline-none after:absolute after:inset-0"
            >
              <span className="line-clamp-2">{title}</span>
            </button>
          ) : (
            title
          )}
        </h3>
        {aside && <span className="shrink-0 text-caption text-muted">{aside}</span>}
      </header>
      {children}
      {actions && <footer className="mt-auto flex items-center gap-1 pt-3">{actions}</footer>}
    </article>
  );
}
