/*
 * Turns one field's description into the matching control. The kind decides the control, its width
 * in the form's grid of four columns, and how the value is read; the value itself lives in the
 * form and comes back through `onChange`.
 */
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import type { FieldSpec, FieldValue } from './fields.ts';

interface Props {
  field: FieldSpec;
  value: FieldValue | undefined;
  onChange: (value: FieldValue) => void;
}

export function ServiceField({ field, value, onChange }: Props) {
  const shared = { label: field.label, placeholder: field.hint ?? '', onChange };
  switch (field.kind) {
    // Comparing with `true` keeps the box unchecked for a value that is still undefined.
    case 'check':
      return (
        <div className="col-span-2">
          <Checkbox checked={value === true} onChange={onChange}>
            {field.label}
          </Checkbox>
        </div>
      );
    case 'choice':
      return (
        <SelectField
          label={field.label}
          options={field.options}
          value={String(value)}
          onChange={onChange}
        />
      );
    case 'text':
      return (
        <div className="col-span-2">
          <TextField {...shared} required={field.required ?? false} value={String(value)} />
        </div>
      );
    case 'long-text':
      return (
        <div className="col-span-full">
          <TextField {...shared} value={String(value)} />
        </div>
      );
    case 'lines':
      return (
        <div className="col-span-full">
          <TextArea {...shared} rows={2} value={String(value)} />
        </div>
      );
    // The number kinds share one control below and differ only in how `fields.ts` sends them.
    // Naming each of them here lets TypeScript narrow `field` after the switch, so that `step` and
    // `countsIn` can be read.
    case 'decimal':
    case 'integer':
    case 'year':
    case 'optional':
      break;
  }
  // The spreads leave `step` and `countsIn` out altogether when they aren't set, instead of
  // passing undefined.
  return (
    <NumberField
      {...shared}
      {...(field.step && { step: field.step })}
      {...(field.countsIn && { countsIn: field.countsIn })}
      value={value as NumberValue}
    />
  );
}
