import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

interface TextAreaProps extends FieldProps {
  value: string;
  onChange: (value: string) => void;
  rows?: number;
  /** For text whose columns and blanks matter. */
  mono?: boolean;
  placeholder?: string;
  /** For the first field of a screen that is there to be filled in. */
  autoFocus?: boolean;
  disabled?: boolean;
}

export function TextArea({
  value,
  onChange,
  rows = 3,
  mono = false,
  placeholder,
  autoFocus,
  disabled,
  ...frame
}: TextAreaProps) {
  return (
    <Field {...frame}>
      {(control) => (
        <textarea
          {...control}
          rows={rows}
          value={value}
          placeholder={placeholder}
          autoFocus={autoFocus}
          disabled={disabled}
          onChange={(event) => onChange(event.target.value)}
          className={cx(controlLook, 'block h-auto resize-y py-1.5', mono && 'font-mono')}
        />
      )}
    </Field>
  );
}
