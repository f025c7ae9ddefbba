import type { CSSProperties, ReactElement } from 'react';

const sizes = {
  normal: 'size-8 rounded-control',
  large: 'size-16 rounded-panel *:size-8',
};

interface SignTileProps {
  /** Any colour of a style sheet; the sign is lightened until it can be read. */
  colour: string;
  size?: keyof typeof sizes;
  /** A line icon. */
  children: ReactElement;
}

/** The sign of a thing that has a colour of its own, on a tint of it. */
export function SignTile({ colour, size = 'normal', children }: SignTileProps) {
  return (
    <span
      style={{ '--hue': colour } as CSSProperties}
      className={`inline-grid shrink-0 place-items-center bg-(--hue)/24 text-[oklch(from_var(--hue)_max(l,0.74)_min(c,0.15)_h)] ${sizes[size]}`}
    >
      {children}
    </span>
  );
}
