import type { ZodMiniType } from 'zod/mini';

/** The value in the form that the schema gives it; otherwise an error that names the first wrong field. */
export function checked<Value>(schema: ZodMiniType<Value>, value: unknown, what = '参数'): Value {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  const field = result.error.issues[0]?.path.map(String).join('.');
  throw new Error(`${what}格式不正确${field ? `：${field}` : ''}`);
}

export function checkedText(value: unknown, what = '参数'): string {
  if (typeof value !== 'string') throw new Error(`${what}格式不正确`);
  return value;
}

// What the first screen calls can't wait for zod to load: its arguments are checked with these.

export interface Check<Value = unknown> {
  (value: unknown): value is Value;
  /** What the caller is told about a value that fails. */
  readonly message?: string | ((value: unknown) => string);
}

// oxlint-disable-next-line typescript/no-explicit-any -- with `unknown`, none written in place would fit its handler
export type Checks = readonly Check<any>[];
export type ValueOf<Checked> = Checked extends Check<infer Value> ? Value : never;

type Loose<Field> = Field extends string ? string : Field;

/** A record as it comes over the bridge: any text for one of a few, null for a missing field, `Missing` left out too. */
export type Received<Shape, Missing extends keyof Shape = never> = {
  [Name in keyof Shape as Exclude<Name, Missing>]:
    | Loose<Shape[Name]>
    | (undefined extends Shape[Name] ? null : never);
} & { [Name in Missing]?: Loose<Shape[Name]> | null };

/** Tells nothing about a value: it stays `unknown`, and whoever uses it has to check it. */
export const anything = (_value: unknown): _value is unknown => true;
export const isText = (value: unknown): value is string => typeof value === 'string';
export const isNumber = (value: unknown): value is number => Number.isFinite(value);
export const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
export const isBytes = (value: unknown): value is Uint8Array => value instanceof Uint8Array;
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

export const oneOf =
  <const Value>(...values: Value[]): Check<Value> =>
  (value): value is Value =>
    values.some((one) => one === value);

/** Over the bridge an undefined value may arrive as null. */
export const optional =
  <Value>(check: Check<Value>): Check<Value | null | undefined> =>
  (value): value is Value | null | undefined =>
    value === undefined || value === null || check(value);

export const listOf =
  <Value>(check: Check<Value>): Check<Value[]> =>
  (value): value is Value[] =>
    Array.isArray(value) && value.every(check);

/** Fields that may be undefined may be missing. */
type Fields<All> = {
  [Name in keyof All as undefined extends All[Name] ? never : Name]: All[Name];
} & { [Name in keyof All as undefined extends All[Name] ? Name : never]?: All[Name] };

export const recordWith =
  <All>(fields: { [Name in keyof All]: Check<All[Name]> }): Check<Fields<All>> =>
  (value): value is Fields<All> =>
    isRecord(value) && Object.entries<Check>(fields).every(([name, check]) => check(value[name]));

export const withMessage = <Value>(check: Check<Value>, message: Check['message']): Check<Value> =>
  Object.assign((value: unknown): value is Value => check(value), { message });
