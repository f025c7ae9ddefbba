import { cx } from '../look/cx.ts';

const clamps = { 2: 'line-clamp-2', 3: 'line-clamp-3', 4: 'line-clamp-4' };

/** A text that accompanies; nothing where it is empty. Cut to `lines`, it shows whole under the pointer. */
export function Remark({ text, lines }: { text: string; lines?: keyof typeof clamps }) {
  if (!text) return null;
  return (
    <p title={lines && text} className={cx('text-muted', lines && clamps[lines])}>
      {text}
    </p>
  );
}
