import { useState } from 'react';
import type { FieldProps } from './Field.tsx';
import { SelectField } from './SelectField.tsx';
import { TextField } from './TextField.tsx';

interface OpenSelectFieldProps extends FieldProps {
  value: string;
  onChange: (value: string) => void;
  options: readonly { value: string; label: string }[];
  /** Names the choice that lets the user type, such as 其他专家. */
  other: string;
  placeholder?: string;
}

const OTHER = 'other…';

/** A choice that also takes what isn't among its options. */
export function OpenSelectField(props: OpenSelectFieldProps) {
  const { value, onChange, options, other, placeholder, ...frame } = props;
  const [chosen, setChosen] = useState(false);
  const typing = chosen || !options.some((option) => option.value === value);

  function choose(next: string): void {
    setChosen(next === OTHER);
    onChange(next === OTHER ? '' : next);
  }
  return (
    <div className="space-y-2">
      <SelectField
        {...frame}
        options={[...options, { value: OTHER, label: other }]}
        value={typing ? OTHER : value}
        onChange={choose}
      />
      {typing && (
        <TextField
          labelHidden
          mono
          label={other}
          placeholder={placeholder}
          value={value}
          onChange={(typed) => {
            // On the way it may read like one of the options.
            setChosen(true);
            onChange(typed);
          }}
        />
      )}
    </div>
  );
}
