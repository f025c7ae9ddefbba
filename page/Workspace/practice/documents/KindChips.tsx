import { Chip } from '#page/ui/actions/Chips.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import type { KindStyle } from './styles.ts';

interface KindChipsProps {
  label: string;
  total: number;
  kinds: { kind: string; style: KindStyle; count: number }[];
  /** Undefined for all kinds. */
  value: string | undefined;
  onChange: (kind: string | undefined) => void;
}

/** A chip for each kind that has something. Pressing the chosen one goes back to all. */
export function KindChips({ label, total, kinds, value, onChange }: KindChipsProps) {
  const present = kinds.filter(({ count }) => count > 0);
  // A filter whose last entry was deleted must still have its way back.
  if (present.length === 0 && value === undefined) return null;
  return (
    <div role="group" aria-label={label} className="flex flex-wrap gap-1.5">
      <Chip pressed={value === undefined} onClick={() => onChange(undefined)}>
        全部 ({total})
      </Chip>
      {present.map(({ kind, style, count }) => (
        <Chip
          key={kind}
          pressed={kind === value}
          onClick={() => onChange(kind === value ? undefined : kind)}
        >
          <Emoji>{style.emoji}</Emoji> {style.label} ({count})
        </Chip>
      ))}
    </div>
  );
}
