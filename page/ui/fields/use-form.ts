import { useState } from 'react';

/** The values of a form, and the props that tie a field to one of them: `<TextField {...field('name')} />`. */
export function useForm<Values extends object>(initial: Values | (() => Values)) {
  const [values, setValues] = useState(initial);
  const field = <Key extends keyof Values>(key: Key) => ({
    value: values[key],
    onChange: (value: Values[Key]) => setValues((old) => ({ ...old, [key]: value })),
  });
  return { values, setValues, field };
}
