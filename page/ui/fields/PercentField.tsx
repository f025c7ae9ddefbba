import { unitIn } from '#bridge/rules/typed-number.ts';
import { NumberField, type NumberFieldProps } from './NumberField.tsx';

interface PercentFieldProps extends Omit<NumberFieldProps, 'money' | 'unit' | 'countsIn'> {
  /** The value is a fraction, 0.15 for 15%. Limits and steps are in percent all the same. */
  fraction?: boolean;
}

/** Without the traces of binary fractions: 0.07 × 100 is 7. */
const scaled = (value: number, by: number): number => Number((value * by).toPrecision(15));

/** Every share and rate is entered here: 15 and 15% both mean 15%. */
export function PercentField({ fraction = false, value, onChange, ...props }: PercentFieldProps) {
  const percent = fraction && typeof value === 'number' ? scaled(value, 100) : value;
  // Who has written fractions all his life may have meant 15% by 0.15.
  const isTiny = typeof percent === 'number' && percent !== 0 && Math.abs(percent) < 1;
  const note = isTiny ? `即 ${percent}%，不是 ${scaled(percent, 100)}%` : props.note;
  return (
    <NumberField
      {...props}
      {...(note !== undefined && { note })}
      countsIn="%"
      {...(unitIn(props.label) !== '%' && { unit: '%' })}
      value={percent}
      onChange={(typed, text) =>
        onChange(fraction && typed !== '' ? scaled(typed, 0.01) : typed, text)
      }
    />
  );
}
