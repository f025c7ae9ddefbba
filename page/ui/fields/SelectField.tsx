import { ChevronDown } from 'lucide-react';
import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

interface SelectFieldProps<Value extends string> extends FieldProps {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; label: string }[];
  disabled?: boolean;
}

export function SelectField<Value extends string>({
  value,
  onChange,
  options,
  disabled,
  ...frame
}: SelectFieldProps<Value>) {
  return (
    <Field {...frame}>
      {(control) => (
        <div className="relative">
          <select
            {...control}
            value={value}
            disabled={disabled}
            onChange={(event) => onChange(event.target.value as Value)}
            // Clipped at the padding, so that a long choice doesn't run under the arrow.
            className={cx(
              controlLook,
              'flex items-center overflow-clip pr-8 whitespace-nowrap [overflow-clip-margin:content-box]',
            )}
          >
            {options.map((option) => (
              <option key={option.value} value={option.value}>
                {option.label}
              </option>
            ))}
          </select>
          <ChevronDown
            aria-hidden
            className="pointer-events-none absolute top-2 right-2 text-faint"
          />
        </div>
      )}
    </Field>
  );
}
