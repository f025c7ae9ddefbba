import { useState } from 'react';
import { cx } from '../cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

interface NumberFieldProps extends FieldProps {
  value: number | '';
  /** An empty box counts as 0. */
  onChange: (value: number) => void;
  /** Puts ¥ in front. */
  money?: boolean;
  step?: number;
  min?: number;
  placeholder?: string;
  disabled?: boolean;
}

export function NumberField({ value, onChange, money = false, ...props }: NumberFieldProps) {
  const { step, min, placeholder, disabled, ...frame } = props;
  // What is being typed stays in the box: otherwise emptying it would put a 0 under the caret.
  const [typed, setTyped] = useState<string>();
  return (
    <Field {...frame}>
      {(control) => (
        <div className="relative">
          {money && (
            <span className="absolute inset-y-0 left-2.5 grid place-items-center text-faint">
              ¥
            </span>
          )}
          <input
            {...control}
            type="number"
            step={step ?? 'any'}
            min={min}
            value={typed ?? value}
            placeholder={placeholder}
            disabled={disabled}
            onChange={(event) => {
              setTyped(event.target.value);
              onChange(event.target.valueAsNumber || 0);
            }}
            onBlur={() => setTyped(undefined)}
            // Scrolling the page must not change an amount.
            onWheel={(event) => event.currentTarget.blur()}
            className={cx(controlLook, 'text-right tabular-nums', money && 'pl-7')}
          />
        </div>
      )}
    </Field>
  );
}
