import { Check } from 'lucide-react';
import { useId, type ReactNode } from 'react';

interface RadioCardsProps<Value extends string> {
  label: string;
  value: Value | undefined;
  onChange: (value: Value) => void;
  options: readonly {
    value: Value;
    label: string;
    note?: string;
    aside?: ReactNode;
    /** Stands below the choice; a press on it chooses nothing. */
    details?: ReactNode;
  }[];
}

/** One of a few choices that need a line of explanation each. */
export function RadioCards<Value extends string>(props: RadioCardsProps<Value>) {
  const { label, value, onChange, options } = props;
  const name = useId();
  return (
    <fieldset className="overflow-hidden rounded-panel border border-line">
      <legend className="sr-only">{label}</legend>
      {options.map((option) => (
        <div key={option.value} className="border-line not-last:border-b">
          <label className="relative flex min-h-9 items-center gap-3 px-3 py-2 hover:bg-hover has-checked:bg-selected has-focus-visible:outline-2 has-focus-visible:-outline-offset-2 has-focus-visible:outline-(--focus)">
            <input
              type="radio"
              name={name}
              checked={option.value === value}
              onChange={() => onChange(option.value)}
              className="peer absolute opacity-0"
            />
            <Check aria-hidden className="invisible text-accent peer-checked:visible" />
            <span className="min-w-0 flex-1">
              {option.label}
              {option.note && <span className="block text-caption text-muted">{option.note}</span>}
            </span>
            {option.aside}
          </label>
          {option.details && <div className="py-2 pr-3 pl-10">{option.details}</div>}
        </div>
      ))}
    </fieldset>
  );
}
