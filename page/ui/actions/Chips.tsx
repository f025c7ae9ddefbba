import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { toneText, toneTint, type Tone } from '../look/tone.ts';
import { firstClick } from './first-click.ts';

interface ChipsProps<Value extends string> {
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string; count?: number }[];
}

/** Narrows a list to one kind, or picks one of a few views. Long lists of choices are a select field. */
export function Chips<Value extends string>({
  label,
  value,
  onChange,
  options,
}: ChipsProps<Value>) {
  return (
    <div role="group" aria-label={label} className="flex flex-wrap gap-1.5">
      {options.map((option) => (
        <Chip
          key={option.value}
          pressed={option.value === value}
          onClick={() => onChange(option.value)}
        >
          {option.label}
          {option.count !== undefined && <span className="tabular-nums"> ({option.count})</span>}
        </Chip>
      ))}
    </div>
  );
}

interface ChipProps {
  pressed: boolean;
  /** Its colour while pressed, where the choice is a state: approve, reject. */
  tone?: Tone;
  onClick: () => void;
  children: ReactNode;
}

/** By itself for rows in which several can be chosen. */
export function Chip({ pressed, tone, onClick, children }: ChipProps) {
  return (
    <button
      type="button"
      aria-pressed={pressed}
      // A double click must not take back what its first click has chosen, such as who may read a note.
      onClick={firstClick(onClick)}
      className={cx(
        'h-7 rounded-control border px-2 text-caption whitespace-nowrap transition',
        pressed
          ? `border-transparent ${tone ? `${toneTint[tone]} ${toneText[tone]}` : 'bg-selected text-fg'}`
          : 'border-line text-muted hover:bg-hover hover:text-fg',
      )}
    >
      {children}
    </button>
  );
}
