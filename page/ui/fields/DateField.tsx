import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

interface DateFieldProps extends FieldProps {
  /** YYYY-MM-DD, or YYYY-MM for a month. */
  value: string;
  onChange: (value: string) => void;
  month?: boolean;
  disabled?: boolean;
}

export function DateField({ value, onChange, month = false, disabled, ...frame }: DateFieldProps) {
  return (
    <Field {...frame}>
      {(control) => (
        <input
          {...control}
          type={month ? 'month' : 'date'}
          value={value}
          disabled={disabled}
          onChange={(event) => onChange(event.target.value)}
          className={cx(controlLook, 'tabular-nums', value === '' && 'not-focus:text-fg/55')}
        />
      )}
    </Field>
  );
}
