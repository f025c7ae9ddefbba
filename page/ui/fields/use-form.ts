import { useState, type Dispatch, type SetStateAction } from 'react';

/** A form of values that are kept elsewhere. */
export const formOf = <Values extends object>(
  values: Values,
  setValues: Dispatch<SetStateAction<Values>>,
) => ({
  values,
  setValues,
  field: <Key extends keyof Values>(key: Key) => ({
    value: values[key],
    onChange: (value: Values[Key]) => setValues((old) => ({ ...old, [key]: value })),
  }),
});

/** The values of a form, and the props that tie a field to one of them: `<TextField {...field('name')} />`. */
export function useForm<Values extends object>(initial: Values | (() => Values)) {
  const [values, setValues] = useState(initial);
  return formOf(values, setValues);
}
