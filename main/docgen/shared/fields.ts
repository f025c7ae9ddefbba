import type * as z from 'zod/mini';

interface Field {
  /** As a note names it. */
  label: string;
  schema: z.ZodMiniType;
}

type Read<Fields extends Record<string, Field>> = {
  [Name in keyof Fields]?: z.output<Fields[Name]['schema']>;
};

/** Hears of each detail that was passed over or could not be written, in words for the user. */
export type Note = (text: string) => void;

export const field = <Schema extends z.ZodMiniType>(label: string, schema: Schema) => ({
  label,
  schema,
});

/** What an agent sent, field by field: a wrong one is passed over with a note, and the rest stands. */
export function readFields<Fields extends Record<string, Field>>(
  fields: Fields,
  given: unknown,
  place: string,
  note: Note,
): Read<Fields> {
  const record = typeof given === 'object' && given !== null ? given : {};
  const read: Record<string, unknown> = {};
  for (const [name, { label, schema }] of Object.entries(fields)) {
    const value = Object.hasOwn(record, name) ? record[name as keyof typeof record] : undefined;
    if (value === undefined || value === null) continue;
    const result = schema.safeParse(value);
    if (result.success) read[name] = result.data;
    else note(`${place}的「${label}」无法识别，已略过`);
  }
  return read as Read<Fields>;
}
