import { useId, type ReactNode } from 'react';
import { cx } from '../look/cx.ts';

export interface FieldProps {
  label: string;
  /** For a search box whose placeholder says it all: only screen readers get the label. */
  labelHidden?: boolean;
  required?: boolean;
  /** A line of help below the control. */
  note?: string;
  /** Takes the place of the note. */
  error?: string;
  /** Stands at the end of the label's line, such as a link. */
  aside?: ReactNode;
}

interface ControlProps {
  id: string;
  required: boolean;
  'aria-invalid': boolean;
  'aria-describedby': string | undefined;
}

/** The look of every box that takes input. */
export const controlLook =
  'h-8 w-full min-w-0 rounded-control border border-edge bg-field px-2.5 text-body text-fg transition placeholder:text-fg/55 hover:border-faint focus-visible:outline-offset-0 aria-invalid:border-bad disabled:opacity-45';

/** Label, control and help line; the control takes the props it is given. */
export function Field({
  label,
  labelHidden,
  required = false,
  note,
  error,
  aside,
  children,
}: FieldProps & { children: (control: ControlProps) => ReactNode }) {
  const id = useId();
  const help = error ?? note;
  return (
    <div className="min-w-0">
      <div
        className={
          labelHidden ? 'sr-only' : 'mb-1 flex justify-between gap-2 text-caption text-muted'
        }
      >
        <label htmlFor={id} className="truncate">
          {label}
          {required && <span className="text-bad"> *</span>}
        </label>
        {aside}
      </div>
      {children({
        id,
        required,
        'aria-invalid': error !== undefined,
        'aria-describedby': help ? `${id}-help` : undefined,
      })}
      {help && (
        <p id={`${id}-help`} className={cx('mt-1 text-caption', error ? 'text-bad' : 'text-faint')}>
          {help}
        </p>
      )}
    </div>
  );
}

/** Short fields side by side, as many as fit. */
export function FieldGrid({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-fields gap-3">{children}</div>;
}
