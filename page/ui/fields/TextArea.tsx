import { cx } from '../cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

interface TextAreaProps extends FieldProps {
  value: string;
  onChange: (value: string) => void;
  rows?: number;
  placeholder?: string;
  disabled?: boolean;
}

export function TextArea({
  value,
  onChange,
  rows = 3,
  placeholder,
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
          disabled={disabled}
          onChange={(event) => onChange(event.target.value)}
          className={cx(controlLook, 'block h-auto resize-y py-1.5')}
        />
      )}
    </Field>
  );
}
