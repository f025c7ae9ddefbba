import type { ComponentProps, ReactNode } from 'react';
import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';
import { isForInputMethod } from './keys.ts';

interface TextFieldProps extends FieldProps {
  value: string;
  onChange: (value: string) => void;
  /** For a field outside a form. The Enter that ends the composing of a Chinese word doesn't count. */
  onEnter?: () => void;
  type?: 'text' | 'email' | 'password' | 'search' | 'time';
  placeholder?: string;
  autoComplete?: ComponentProps<'input'>['autoComplete'];
  minLength?: number;
  /** For the first field of a screen that is there to be filled in. */
  autoFocus?: boolean;
  disabled?: boolean;
  /** For paths and codes, where every character counts. */
  mono?: boolean;
  /** A sign inside the box, at its start. */
  start?: ReactNode;
  /** A small button inside the box, at its end. */
  end?: ReactNode;
}

export function TextField({ value, onChange, onEnter, type = 'text', ...props }: TextFieldProps) {
  const { placeholder, autoComplete, minLength, autoFocus, disabled, mono, start, end, ...frame } =
    props;
  return (
    <Field {...frame}>
      {(control) => (
        <div className="relative">
          {start && (
            <div className="pointer-events-none absolute inset-y-0 left-2.5 grid place-items-center text-faint">
              {start}
            </div>
          )}
          <input
            {...control}
            type={type}
            value={value}
            placeholder={placeholder}
            autoComplete={autoComplete}
            minLength={minLength}
            autoFocus={autoFocus}
            disabled={disabled}
            onChange={(event) => onChange(event.target.value)}
            onKeyDown={(event) => {
              if (!onEnter || event.key !== 'Enter' || isForInputMethod(event.nativeEvent)) return;
              event.preventDefault();
              onEnter();
            }}
            className={cx(
              controlLook,
              mono && 'font-mono',
              start !== undefined && 'pl-8.5',
              end !== undefined && 'pr-9',
            )}
          />
          {end && <div className="absolute inset-y-0 right-0.5 grid place-items-center">{end}</div>}
        </div>
      )}
    </Field>
  );
}
