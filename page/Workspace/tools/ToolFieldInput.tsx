/*
 * Chooses the input control for one tool field by its type, and passes changes up without keeping
 * state. Figures come back as numbers where they can be read, other controls hand on their own
 * value.
 */
import { unitIn } from '#bridge/rules/typed-number.ts';
import type { ToolField } from '#page/solutions/tool-records.ts';
import { DateField } from '#page/ui/fields/DateField.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';

interface ToolFieldInputProps {
  field: ToolField;
  value: string | number;
  onChange: (value: string | number) => void;
  error?: string;
}

export function ToolFieldInput({ field, value, onChange, error }: ToolFieldInputProps) {
  const { label, placeholder, options = [] } = field;
  // Text controls need a string, so a stored 5 is shown as '5'; the figure controls below get the
  // raw value.
  const text = { label, error, value: `${value}`, onChange };
  switch (field.type) {
    case 'select':
      return <SelectField {...text} options={options} />;
    case 'textarea':
      return <TextArea {...text} placeholder={placeholder} />;
    case 'date':
      return <DateField {...text} />;
    case 'number':
    case 'currency': {
      // Blank input gives 0, while a lone '-' that is no number yet is passed on as '-'.
      const figure = {
        label,
        error,
        value,
        placeholder,
        // An emptied box counts as 0: left out, a calculator would fall back on a default that nobody sees. What is
        // no number yet is kept for when the user comes back.
        onChange: (number: NumberValue, typed: string) =>
          onChange(number === '' ? typed.trim() || 0 : number),
      };
      // The label's unit decides before the type does, so a currency field in percent is no money
      // field either.
      if (unitIn(label) === '%') return <PercentField {...figure} />;
      return (
        <NumberField {...figure} money={field.type === 'currency' && !label.includes('HKD')} />
      );
    }
    case 'text':
    default:
      return <TextField {...text} placeholder={placeholder} />;
  }
}
