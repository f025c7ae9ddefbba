import { useState, type SyntheticEvent } from 'react';
import { cx } from '../look/cx.ts';
import { controlLook, Field, type FieldProps } from './Field.tsx';

/** An empty box is '', which is not 0. */
export type NumberValue = number | '';

interface NumberFieldProps extends FieldProps {
  value: NumberValue;
  onChange: (value: NumberValue) => void;
  /** Puts ¥ in front. */
  money?: boolean;
  /** One sign behind the number: %, 天. */
  unit?: string;
  step?: number;
  min?: number;
  max?: number;
  placeholder?: string;
  disabled?: boolean;
}

interface Typed {
  text: string;
  /** What the owner made of the text. */
  value?: NumberValue;
}

const signLook = 'pointer-events-none absolute inset-y-0 grid place-items-center text-faint';

/** A Chinese keyboard writes "。" for the point, which the browser would drop: 12。5 would become 125. */
function takeChinesePoint(event: SyntheticEvent & { data: string }): void {
  if (!event.data.includes('。')) return;
  event.preventDefault();
  // A number box has no selection to write into but through this command.
  document.execCommand('insertText', false, event.data.replaceAll('。', '.'));
}

export function NumberField({ value, onChange, money = false, unit, ...props }: NumberFieldProps) {
  const { step, min, max, placeholder, disabled, ...frame } = props;
  // What is being typed ("1.0", "-") stays in the box, until the value is changed from outside.
  const [typed, setTyped] = useState<Typed>();
  if (typed && typed.value === undefined) setTyped({ ...typed, value });
  else if (typed && !Object.is(typed.value, value)) setTyped(undefined);
  return (
    <Field {...frame}>
      {(control) => (
        <div className="relative">
          {money && <span className={`left-2.5 ${signLook}`}>¥</span>}
          <input
            {...control}
            type="number"
            step={step ?? 'any'}
            min={min}
            max={max}
            value={typed?.text ?? value}
            placeholder={placeholder}
            disabled={disabled}
            onChange={({ target }) => {
              setTyped({ text: target.value });
              onChange(Number.isFinite(target.valueAsNumber) ? target.valueAsNumber : '');
            }}
            onBeforeInput={takeChinesePoint}
            // Some input methods compose even a single sign, and it is dropped before it can be seen above.
            onCompositionEnd={(event) => event.data === '。' && takeChinesePoint(event)}
            onBlur={() => setTyped(undefined)}
            // Scrolling the page must not change an amount.
            onWheel={(event) => event.currentTarget.blur()}
            className={cx(controlLook, 'text-right tabular-nums', money && 'pl-7', unit && 'pr-7')}
          />
          {unit && <span className={`right-2.5 ${signLook}`}>{unit}</span>}
        </div>
      )}
    </Field>
  );
}
