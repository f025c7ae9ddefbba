/**
 * The shapes of the service's answers. A schema is a function that never fails: whatever came, the
 * result has the declared type, so one null or wrong member costs that member and not the screen.
 */
export interface Schema<Value> {
  (value: unknown): Value;
  /** Whether the value is really of this kind. Without it, all but null and undefined are. */
  matches?: (value: unknown) => boolean;
}

export type Infer<Of> = Of extends (value: unknown) => infer Value ? Value : never;

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const matches = (schema: Schema<unknown>, value: unknown): boolean =>
  schema.matches?.(value) ?? (value !== null && value !== undefined);

const scalar = <Value>(read: (value: unknown) => Value | undefined, empty: Value): Schema<Value> =>
  Object.assign((value: unknown) => read(value) ?? empty, {
    matches: (value: unknown) => read(value) !== undefined,
  });

/** A text; a number is written out, so ids may be either. Anything else is ''. */
export const text = scalar<string>((value) => {
  if (typeof value === 'string') return value || undefined;
  return typeof value === 'number' ? String(value) : undefined;
}, '');

/** A finite number, also from "12.5". Anything else is 0: where that would mislead, use `optional`. */
export const number = scalar<number>((value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
}, 0);

/** True for true, "true" and 1. Anything else is false. */
export const flag = scalar<boolean>((value) => {
  if (value === true || value === 'true' || value === 1) return true;
  return value === false || value === 'false' || value === 0 ? false : undefined;
}, false);

/** An http or https address, safe to link to. Anything else is ''. */
export const webAddress = scalar<string>(
  (value) => (typeof value === 'string' && /^https?:\/\/\S/i.test(value) ? value : undefined),
  '',
);

/** One of some words, or of a table's keys. Anything else is the fallback. */
export function oneOf<const Word extends string>(
  words: readonly Word[] | Record<Word, unknown>,
  fallback: NoInfer<Word>,
): Schema<Word> {
  const known = (Array.isArray(words) ? words : Object.keys(words)) as Word[];
  return scalar((value) => known.find((word) => word === value), fallback);
}

/** Unchecked, for what is only passed on or shown member by member. */
export const anything: Schema<unknown> = (value) => value;

/** The fallback in place of what is missing, empty or of another kind. */
export const withDefault =
  <Value, Fallback = Value>(schema: Schema<Value>, fallback: Fallback): Schema<Value | Fallback> =>
  (value) =>
    matches(schema, value) ? schema(value) : fallback;

/** Undefined in place of what is missing, empty or of another kind. */
export const optional = <Value>(schema: Schema<Value>): Schema<Value | undefined> =>
  withDefault(schema, undefined);

type Shape = Record<string, Schema<unknown>>;
type OptionalKeys<Of> = {
  [Key in keyof Of]: undefined extends Infer<Of[Key]> ? Key : never;
}[keyof Of];
type Flat<Value> = { [Key in keyof Value]: Value[Key] };
type RecordOf<Of> = Flat<
  { [Key in Exclude<keyof Of, OptionalKeys<Of>>]: Infer<Of[Key]> } & {
    [Key in OptionalKeys<Of>]?: Infer<Of[Key]>;
  }
>;

const fromRecord = <Value>(read: (members: Record<string, unknown>) => Value): Schema<Value> =>
  Object.assign((value: unknown) => read(isRecord(value) ? value : {}), { matches: isRecord });

/**
 * A record with exactly these members. Those of the second shape are read from the whole record, for
 * fields with several names: `record({ id: text }, { title: member(text, 'title', 'name') })`.
 */
export function record<Of extends Shape>(shape: Of): Schema<RecordOf<Of>>;
export function record<Of extends Shape, Whole extends Shape>(
  shape: Of,
  whole: Whole,
): Schema<RecordOf<Of & Whole>>;
export function record(shape: Shape, whole: Shape = {}): Schema<object> {
  return fromRecord((members) => {
    const read = [
      ...Object.entries(shape).map(([key, schema]) => [key, schema(members[key])]),
      ...Object.entries(whole).map(([key, schema]) => [key, schema(members)]),
    ];
    return Object.fromEntries(read.filter(([, value]) => value !== undefined));
  });
}

/** A record whose keys the service chooses, such as counts by stage. Members of another kind are left out. */
export const dictionary = <Value>(schema: Schema<Value>): Schema<Record<string, Value>> =>
  fromRecord((members) =>
    Object.fromEntries(
      Object.entries(members)
        .filter(([, value]) => matches(schema, value))
        .map(([key, value]) => [key, schema(value)]),
    ),
  );

/** What stands under each key; "data.trackers" goes down a level. */
const valuesAt = (value: unknown, keys: string[]): unknown[] =>
  keys.map((key) =>
    key.split('.').reduce((inner, step) => (isRecord(inner) ? inner[step] : undefined), value),
  );

/** A list, bare or under the first of the keys that holds one. Entries of another kind are left out. */
export function list<Item>(item: Schema<Item>, ...keys: string[]): Schema<Item[]> {
  const find = (value: unknown) =>
    [value, ...valuesAt(value, keys)].find((found): found is unknown[] => Array.isArray(found));
  const read = (value: unknown) =>
    (find(value) ?? []).filter((entry) => matches(item, entry)).map((entry) => item(entry));
  return Object.assign(read, { matches: (value: unknown) => find(value) !== undefined });
}

/** What the first of the keys holds that is of the schema's kind: `member(text, 'answer', 'content')`. */
export function member<Value>(schema: Schema<Value>, ...keys: string[]): Schema<Value> {
  const find = (value: unknown) => valuesAt(value, keys).find((found) => matches(schema, found));
  return Object.assign((value: unknown) => schema(find(value)), {
    matches: (value: unknown) => find(value) !== undefined,
  });
}

/** The payload, whether it comes bare or as `{ data: payload }`. */
export const unwrapped =
  <Value>(schema: Schema<Value>): Schema<Value> =>
  (value) =>
    schema(isRecord(value) && 'data' in value ? value['data'] : value);

/** A schema with a last step, such as choosing among members: `mapped(raw, (r) => r.title || r.name)`. */
export const mapped = <From, To>(schema: Schema<From>, map: (value: From) => To): Schema<To> =>
  Object.assign((value: unknown) => map(schema(value)), {
    matches: (value: unknown) => matches(schema, value),
  });

/** The value of a JSON text; undefined where it is none. */
export function parseJson(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}
